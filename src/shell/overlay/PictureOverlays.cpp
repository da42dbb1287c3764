#include "shell/overlay/PictureOverlays.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "model/app/DeviceProxy.hpp"
#include "runtime/app/App.hpp"
#include "runtime/file/Folders.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/skin/Skinnable.hpp"
#include "shell/widgets/Pictures.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

// ---- The app is closed

SKINNABLE(ApplicationClosedOverlayView, BaseSlotsOverlayView,
          "com.kelo.mobile.slots.nox.view.overlay.message::ApplicationClosedOverlayView", messageStyle);

void ApplicationClosedOverlayView::init() {
    constexpr double TOP = 0.54, HEIGHT = 0.1;  // in the picture, below the heading; parts of its height
    BaseSlotsOverlayView::init();
    const Size size{0.8 * skinWidth(), HEIGHT * panel().height};
    auto message = add(make<Text>(size, messageStyle, _message));
    message->setAutoScale(true);
    message->setY(TOP * panel().height);
    centreX(*message, panel());
    onTap(*this, this, [this] { sigAction.dispatch(); });
}

// A dark screen until the picture is loaded. Its sides are only seen on wide screens.
Ref<Container> ApplicationClosedOverlayView::createBackground() {
    const Size drawn = phoneOrTablet(Size{1500, 640}, Size{1300, 768});
    const double scale = std::max(1., stageDimensions.height / drawn.height);
    const Size size{scale * drawn.width, scale * drawn.height};
    auto background = make<LatePicture>(size, make<Image>(size, 0));
    background->show(folders().install / "skin" /
                     valueOf(phoneOrTablet(DeviceLayout::PHONE, DeviceLayout::TABLET)) / "application" /
                     "applicationClosed.png");
    return background;
}

void ApplicationClosedOverlayMediator::onSigAction() {
    bool isGoogle = core().proxy<DeviceProxy>().paymentPlatform == Q9PaymentPlatform::GOOGLE_PLAY;
    std::string address = core().proxy<MobileSessionProxy>().getExternalParam(
        isGoogle ? "sunfableGooglePlayAddress" : "sunfableAmazonAddress");
    address += address.find('?') == address.npos ? "?" : "&";
    app().openAddress(address + "utm_campaign=XS-BC&utm_medium=MOTD");
    send(NotesApplication::EXIT);
}

// ---- The system is too old

SKINNABLE(AndroidSdkUpdateRequiredOverlayView, BaseSlotsOverlayView,
          "com.kelo.mobile.slots.nox.view.overlay.message::AndroidSdkUpdateRequiredOverlayView");

Ref<Container> AndroidSdkUpdateRequiredOverlayView::createBackground() {
    auto background = make<Container>();
    background->add(make<Image>(_pictures.texture(TextureId::SDK_REQUIRED_UPDATE_OVERLAY)));
    return background;
}

}  // namespace kelo
