#include "shell/overlay/Register.hpp"
#include "shell/overlay/MessageOverlays.hpp"
#include "shell/overlay/OverlayCommands.hpp"
#include "shell/overlay/PictureOverlays.hpp"
#include "shell/skin/Skinnable.hpp"

namespace kelo {

BOOST_DESCRIBE_STRUCT(BaseSlotsOverlayView, (),
                      (closeButtonConfig, titleBorderConfig, buttonBottomPadding, actionButtonStyle,
                       headerStyle))
BOOST_DESCRIBE_STRUCT(SimpleMessageOverlay, (BaseSlotsOverlayView),
                      (messageOffsetY, iconOffsetY, closeButtonStyle, forwardButtonStyle, bodyStyle,
                       factStyle))
BOOST_DESCRIBE_STRUCT(ApplicationOutOfDateOverlay, (SimpleMessageOverlay), ())
BOOST_DESCRIBE_STRUCT(ApplicationClosedOverlayView, (BaseSlotsOverlayView), ())
BOOST_DESCRIBE_STRUCT(AndroidSdkUpdateRequiredOverlayView, (BaseSlotsOverlayView), ())

template <class T>
static void addMessageOverlay(const char* name) {
    addSkinnable<T>("com.kelo.mobile.slots.nox.view.overlay.message::" + std::string(name));
}

void registerOverlay(rt::Core& core) {
    bindOverlays(core);
    addSkinnable<BaseSlotsOverlayView>("com.kelo.mobile.slots.nox.view.overlay.base::BaseSlotsOverlayView");
    addMessageOverlay<SimpleMessageOverlay>("SimpleMessageOverlay");
    addMessageOverlay<ApplicationOutOfDateOverlay>("ApplicationOutOfDateOverlay");
    addMessageOverlay<ApplicationClosedOverlayView>("ApplicationClosedOverlayView");
    addMessageOverlay<AndroidSdkUpdateRequiredOverlayView>("AndroidSdkUpdateRequiredOverlayView");
}

}  // namespace kelo
