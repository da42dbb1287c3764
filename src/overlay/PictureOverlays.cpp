/*
 * Replaces the usual panel of an overlay with a picture. In the view for the closed app, releasing
 * the pointer dispatches sigAction, and its mediator then opens an address that depends on the
 * payment platform and sends EXIT. The view for the outdated system changes nothing but its
 * background.
 */
#include "overlay/PictureOverlays.hpp"

#include "app/DeviceProxy.hpp"
#include "app/notifications/ApplicationNotes.hpp"
#include "runtime/app/App.hpp"
#include "runtime/file/File.hpp"
#include "runtime/file/Folders.hpp"
#include "service/MobileSessionProxy.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

// ---- The app is closed

void ApplicationClosedOverlayView::init() {
    BaseSlotsOverlayView::init();
    _tap = make<PointerTracker>(*this);
    _tap->sigReleased.add(this, [this] { sigAction.dispatch(); });
}

Ref<Container> ApplicationClosedOverlayView::createBackground() {
    Path file = folders().install / "skin" /
                valueOf(phoneOrTablet(DeviceLayout::PHONE, DeviceLayout::TABLET)) / "application" /
                "applicationClosed.png";
    auto background = make<Container>();
    // The loader captures the path by value, so it does not depend on this method's locals if it
    // runs later.
    auto picture = background->add(make<Image>(Texture::load([file] { return *file::read(file); })));
    // Width and height are set apart, so the picture fills the stage even if its proportions
    // change.
    picture->setWidth(stageDimensions.width);
    picture->setHeight(stageDimensions.height);
    return background;
}

void ApplicationClosedOverlayMediator::onSigAction() {
    bool isGoogle = core().proxy<DeviceProxy>().paymentPlatform == Q9PaymentPlatform::GOOGLE_PLAY;
    std::string address = core().proxy<MobileSessionProxy>().getExternalParam(
        isGoogle ? "sunfableGooglePlayAddress" : "sunfableAmazonAddress");
    // An address that ends in "?id=1" goes on with "&utm_campaign", one without a query with
    // "?utm_campaign".
    address += address.find('?') == address.npos ? "?" : "&";
    app().openAddress(address + "utm_campaign=XS-BC&utm_medium=MOTD");
    send(NotesApplication::EXIT);
}

// ---- The system is too old

Ref<Container> AndroidSdkUpdateRequiredOverlayView::createBackground() {
    auto background = make<Container>();
    background->add(make<Image>(_pictures.texture(TextureId::SDK_REQUIRED_UPDATE_OVERLAY)));
    return background;
}

}  // namespace kelo
