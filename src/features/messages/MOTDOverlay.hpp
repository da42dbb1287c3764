#pragma once
#include "model/offers/MOTD.hpp"
#include "services/console/ConsoleProxy.hpp"
#include "shell/overlay/BaseSlotsOverlay.hpp"
#include "shell/widgets/Pictures.hpp"

// The messages in front of the player: after the greetings, one after the other.

namespace kelo {

// One finished picture. A tap follows it.
class MOTDOverlayView final : public BaseSlotsOverlayView {
public:
    // The next one may be on its way meanwhile.
    MOTDOverlayView(const CompatibleAssetsManager& assets, rt::Ref<Picture> picture, rt::Ref<Picture> next)
        : BaseSlotsOverlayView(assets), _picture(std::move(picture)), _next(std::move(next)) {}
    void init() override;

private:
    rt::Ref<rt::Container> createBackground() override;
    rt::Ref<CompatibleButton> createActionButton() override;
    rt::Size shownSize() const;

    const rt::Ref<Picture> _picture, _next;
};

class MobileLoadMOTDDataCommand : public PlayerStep {  // a failure costs only the messages
    void begin() override;
};

class DisplayMOTDMessagesCommand : public rt::Simple<> {  // once for each visit
    void run() override;
};

}  // namespace kelo
