#pragma once
#include "model/machines/Slots.hpp"

namespace kelo {

struct PlayerLevelProgressModel;

// What this player may do with a machine now. Each answer is computed anew.
class SlotPlayableStatus {
public:
    explicit SlotPlayableStatus(const rt::Core& core) : _core(core) {}

    bool isLevelLocked(const IMobileSlotModel& slot) const;
    bool isLevelLocked(const IMobileSlotModel& slot, const PlayerLevelProgressModel& level) const;
    bool isP2PLocked(const IMobileSlotModel& slot) const;  // open to whoever has bought something once
    bool isComingSoonLocked(const IMobileSlotModel& slot) const { return slot.isComingSoon(); }
    bool isPurchasable(const IMobileSlotModel& slot) const;  // the lock of its level can be bought off
    bool hasPrice(
        const IMobileSlotModel& slot) const;  // and the lobby says so, but not for game control's offers
    bool needsNewerAndroid() const;           // for any web-view slot
    bool hasSlotBeenGifted(const IMobileSlotModel& slot) const;

private:
    bool isOpenToAll(const IMobileSlotModel& slot) const;
    const rt::Core& _core;
};

}  // namespace kelo
