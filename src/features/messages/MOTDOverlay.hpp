#pragma once
#include "model/offers/MOTD.hpp"
#include "services/console/ConsoleProxy.hpp"
#include "shell/overlay/BaseSlotsOverlay.hpp"
#include "shell/widgets/Pictures.hpp"

// Messages of the day: pictures in pop-ups, one after the other, after everything else that greets the player.

namespace kelo {

// Shows one picture that holds the whole message. A tap on it opens what the message leads to.
class MOTDOverlayView final : public BaseSlotsOverlayView {
public:
    // `next` is only held, so that the next message's picture loads while this one is shown. It may be null.
    MOTDOverlayView(const CompatibleAssetsManager& assets, rt::Ref<Picture> picture, rt::Ref<Picture> next)
        : BaseSlotsOverlayView(assets), _picture(std::move(picture)), _next(std::move(next)) {}
    void init() override;

private:
    rt::Ref<rt::Container> createBackground() override;
    rt::Ref<CompatibleButton> createActionButton() override;
    rt::Size shownSize() const;

    const rt::Ref<Picture> _picture, _next;
};

class MobileLoadMOTDDataCommand : public PlayerStep {  // completes without messages if the load fails
    void begin() override;
};

class DisplayMOTDMessagesCommand : public rt::Simple<> {  // shows the messages once after each load
    void run() override;
};

}  // namespace kelo
