#pragma once
#include "runtime/object/Object.hpp"

namespace kelo {

// The pages of the VIP overlay. The first three have tabs.
enum class VipOverlayState {
    OVERVIEW_STATE,
    BENEFITS_STATE,
    FAQ_STATE,
    NEW_TIER_STATE,
    WELCOME_STATE,
    VIP_DATA_MISSING_STATE
};

// Opens the overlay with one page alone:
//     send(NotesVip::SHOW_VIP_OVERLAY, make<VipOverlayVO>(VipOverlayState::BENEFITS_STATE));
class VipOverlayVO final : public rt::Object {
public:
    explicit VipOverlayVO(VipOverlayState overlayState) : overlayState(overlayState) {}
    const VipOverlayState overlayState;
};

}  // namespace kelo
