#pragma once
#include "common/contracts/Device.hpp"
#include "shell/screen/ViewState.hpp"
#include "shell/widgets/BaseComponent.hpp"

namespace kelo {

// A full screen. Its mediator fills it once it knows the layout, and leaves the core when it closes.
class AbstractGameScreen : public BaseComponent {
public:
    using BaseComponent::BaseComponent;
    virtual void initScreen(DeviceLayout layout) = 0;

    rt::Signal<> sigDestroyed;
    int applicationWidth = 0, applicationHeight = 0;  // of the design, set before the screen is shown
    std::optional<rt::Rect> splashLogo;  // on the stage, when the screen takes the splash's place

protected:
    const rt::Rect& getStageBounds();  // in the screen's space, measured once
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

// Mediators that are looked up from elsewhere.
struct SlotsMediatorName {
    static constexpr const char *GPU_APPLICATION = "GpuApplication",
                                *PAYMENTS_VIEW = "PaymentOverlayMediator",
                                *HOLLIN_LOGIN_VIEW = "HollinLoginView",
                                *APPLICATION_OUT_OF_DATE_OVERLAY = "APPLICATION_OUT_OF_DATE_OVERLAY",
                                *APPLICATION_OFFLINE_OVERLAY = "APPLICATION_OFFLINE_OVERLAY",
                                *DOWNLOAD_SLOT_OVERLAY = "DOWNLOAD_SLOT_OVERLAY",
                                *COMPING_SLOT_OVERLAY = "COMPING_SLOT_OVERLAY",
                                *UNLOCKED_SLOT_OVERLAY = "UNLOCKED_SLOT_OVERLAY";
};

}  // namespace kelo
