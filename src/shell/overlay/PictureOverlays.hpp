#pragma once
#include "shell/overlay/BaseSlotsOverlay.hpp"

// Pop-ups that consist of one finished picture, which contains most of their text, too.

namespace kelo {

// Shown when the service has taken the app off line, with the operator's message. It covers the screen; a tap opens the
// store page of the brand's other app and ends this one.
class ApplicationClosedOverlayView final : public BaseSlotsOverlayView {
public:
    ApplicationClosedOverlayView(const CompatibleAssetsManager& assets, std::string message)
        : BaseSlotsOverlayView(assets), _message(std::move(message)) {}
    void init() override;
    void show() override {}
    rt::Tween* hide() override { return nullptr; }

    FontStyle messageStyle;

private:
    rt::Ref<rt::Container> createBackground() override;
    rt::Ref<CompatibleButton> createCloseButton() override { return {}; }
    rt::Ref<CompatibleButton> createActionButton() override { return {}; }

    const std::string _message;
};

class ApplicationClosedOverlayMediator final : public BaseSlotsOverlayMediator {
public:
    using BaseSlotsOverlayMediator::BaseSlotsOverlayMediator;

private:
    void onSigAction() override;
};

// Shown when a slot needs a newer system than the device has.
class AndroidSdkUpdateRequiredOverlayView final : public BaseSlotsOverlayView {
public:
    AndroidSdkUpdateRequiredOverlayView(const CompatibleAssetsManager& assets, const rt::Assets& pictures)
        : BaseSlotsOverlayView(assets), _pictures(pictures) {}

private:
    rt::Ref<rt::Container> createBackground() override;
    rt::Ref<CompatibleButton> createActionButton() override { return {}; }

    const rt::Assets& _pictures;  // the set "overlaysV2"
};

}  // namespace kelo
