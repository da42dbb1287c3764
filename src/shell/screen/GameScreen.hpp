#pragma once
#include "common/contracts/Device.hpp"
#include "shell/screen/ViewState.hpp"
#include "shell/widgets/BaseComponent.hpp"

namespace kelo {

// A full screen. Its mediator calls initScreen() with the device's layout, and leaves the core when the screen closes.
class AbstractGameScreen : public BaseComponent {
public:
    using BaseComponent::BaseComponent;
    virtual void initScreen(DeviceLayout layout) = 0;

    rt::Signal<> sigDestroyed;
    int applicationWidth = 0, applicationHeight = 0;  // size of the design, set before the screen is shown
    // Where the splash shows its logo, on the stage. Set only for the screen that follows the splash.
    std::optional<rt::Rect> splashLogo;

protected:
    const rt::Rect& getStageBounds();  // the stage in this screen's coordinates, measured only once
    void onClose() override;

private:
    std::optional<rt::Rect> _stageBounds;
};

class AbstractGameScreenMediator : public rt::Mediator {
public:
    AbstractGameScreenMediator(std::string name, rt::Ref<AbstractGameScreen> screen)
        : Mediator(std::move(name)), screen(std::move(screen)) {}
    void onRegister() override;

    const rt::Ref<AbstractGameScreen> screen;
};

// Names of mediators that other code looks up in the core.
struct SlotsMediatorName {
    static constexpr const char *GPU_APPLICATION = "GpuApplication",
                                *PAYMENTS_VIEW = "PaymentOverlayMediator",
                                *HOLLIN_LOGIN_VIEW = "HollinLoginView",
                                *LEADERBOARD = "CompatibleFacebookLeaderboardViewMediator",
                                *SOCIAL_PANEL = "GetSocialPanelMediator",
                                *NO_SIGNAL_OVERLAY = "NoConnectivity",
                                *APPLICATION_OUT_OF_DATE_OVERLAY = "APPLICATION_OUT_OF_DATE_OVERLAY",
                                *APPLICATION_OFFLINE_OVERLAY = "APPLICATION_OFFLINE_OVERLAY",
                                *DOWNLOAD_SLOT_OVERLAY = "DOWNLOAD_SLOT_OVERLAY",
                                *COMPING_SLOT_OVERLAY = "COMPING_SLOT_OVERLAY",
                                *UNLOCKED_SLOT_OVERLAY = "UNLOCKED_SLOT_OVERLAY";
};

}  // namespace kelo
