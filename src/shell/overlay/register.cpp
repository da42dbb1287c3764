#include "shell/overlay/Register.hpp"
#include "shell/overlay/MessageOverlays.hpp"
#include "shell/overlay/OverlayCommands.hpp"
#include "shell/overlay/PictureOverlays.hpp"
#include "shell/skin/Skinnable.hpp"

namespace kelo {

BOOST_DESCRIBE_STRUCT(BaseSlotsOverlayView, (), (closeButtonConfig, titleBorderConfig, actionButtonStyle))
BOOST_DESCRIBE_STRUCT(SimpleMessageOverlay, (BaseSlotsOverlayView),
                      (messageOffsetY, buttonBottomPadding, headerStyle, bodyStyle))
BOOST_DESCRIBE_STRUCT(EmphasisedSimpleMessageOverlay, (SimpleMessageOverlay), ())
BOOST_DESCRIBE_STRUCT(DisabledConfirmationOverlay, (SimpleMessageOverlay), ())
BOOST_DESCRIBE_STRUCT(InformativeMessageOverlay, (SimpleMessageOverlay), ())
BOOST_DESCRIBE_STRUCT(ErrorMessageOverlay, (InformativeMessageOverlay), ())
BOOST_DESCRIBE_STRUCT(ApplicationOutOfDateOverlay, (InformativeMessageOverlay), ())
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
    addMessageOverlay<EmphasisedSimpleMessageOverlay>("EmphasisedSimpleMessageOverlay");
    addMessageOverlay<DisabledConfirmationOverlay>("DisabledConfirmationOverlay");
    addMessageOverlay<InformativeMessageOverlay>("InformativeMessageOverlay");
    addMessageOverlay<ErrorMessageOverlay>("ErrorMessageOverlay");
    addMessageOverlay<ApplicationOutOfDateOverlay>("ApplicationOutOfDateOverlay");
    addMessageOverlay<ApplicationClosedOverlayView>("ApplicationClosedOverlayView");
    addMessageOverlay<AndroidSdkUpdateRequiredOverlayView>("AndroidSdkUpdateRequiredOverlayView");
}

}  // namespace kelo
