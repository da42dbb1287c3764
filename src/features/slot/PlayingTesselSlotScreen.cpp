#include "features/slot/PlayingTesselSlotScreen.hpp"

#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/utils/Timeout.hpp"
#include "features/slot/ActiveSlotModuleProxy.hpp"
#include "model/app/DeviceProxy.hpp"
#include "runtime/app/Window.hpp"
#include "runtime/display/Stage.hpp"
#include "runtime/value/Number.hpp"
#include "services/native/ToolsExtProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/growl/GrowlProxy.hpp"
#include "shell/overlay/OverlayProxy.hpp"

namespace kelo {

namespace {
constexpr double FRAMES_UNDER_PAGE = 1;  // per second, to leave the device's power to the page
}

void PlayingTesselSlotScreen::initScreen(DeviceLayout) {
    _cover = add(rt::make<LoadingScreenView>(*_assets.assetPack, applicationWidth, applicationHeight));
}

void PlayingTesselSlotScreen::removeLoadingView() {
    if (_cover) std::exchange(_cover, nullptr)->close();
}

// ---- Its mediator

PlayingTesselSlotScreenMediator::PlayingTesselSlotScreenMediator(CompatibleAssetsManager& assets)
    : AbstractGameScreenMediator(NAME, rt::make<PlayingTesselSlotScreen>(assets)) {
    using Self = PlayingTesselSlotScreenMediator;
    on(NotesSlots::ACTIVE_SLOT_LOAD_STARTED, &Self::open);
    on(NotesTessel::GAME_READY, &Self::ready);
    on(NotesOverlay::SEQUENCE_STARTED, &Self::hideFor<OVERLAYS>);
    on(NotesOverlay::SEQUENCE_COMPLETED, &Self::showAfter<OVERLAYS>);
    on(NotesGrowl::ADD_TO_DISPLAYLIST, &Self::hideFor<GROWLS>);
    on(NotesGrowl::ALL_GROWLS_REMOVED, &Self::showAfter<GROWLS>);
    on(NotesGlass::ENABLE_PAYMENTS_GLASS, &Self::hideFor<PAYMENTS>);
    on(NotesGlass::DISABLE_PAYMENTS_GLASS, &Self::showAfter<PAYMENTS>);
    on(NotesApplication::APPLICATION_ACTIVATED, &Self::focus);
    on(NotesApplication::APPLICATION_DEACTIVATED, &Self::blur);
    rt::stage().window().sigPointer.add(this, &Self::touched);
}

void PlayingTesselSlotScreenMediator::open() {
    constexpr rt::Ms BOOT_TIMEOUT = 45_s;
    auto& slots = core().proxy<MobileActiveSlotModuleProxy>();
    auto& session = core().proxy<MobileSessionProxy>();
    auto slot = slots.activeSlot().as<MobileTesselActiveSlot>();
    const auto [width, height] = rt::stage().size();
    const double header = headerHeight(core().proxy<DeviceProxy>().layout()),
                 top = std::floor(screen->toStage({0, header}).y);
    _dimensions = {0, top, width, height - top};
    if (core().proxy<OverlayProxy>().isSequenceOpen()) _reasonsToHide |= OVERLAYS;
    if (core().proxy<GrowlProxy>().isShowingGrowl()) _reasonsToHide |= GROWLS;
    _page = core().proxy<ToolsExtProxy>().tools->webOpenTesselView(
        session.assetUrlResolver->getTesselGameUrl(slot->slotModel->release(), session.loadRemoteTessel()),
        MobileTesselBridge::SCHEME, placeOfPage(), session.debugToolsEnabled());
    if (!_page) return;
    _bridge = slot->bridge = rt::make<MobileTesselBridge>(_page);
    _page->events.add(NativeWebViewEvent::ON_PAGE_ERROR, this, &PlayingTesselSlotScreenMediator::failed);
    _patience = Timeout::after(this, BOOT_TIMEOUT, [this, &slots] {
        if (!(_reasonsToHide & BOOTING)) return;
        logger<PlayingTesselSlotScreen>().error("Slot [" + slots.activeSlot()->id() +
                                                "] never got its page ready");
        slots.giveUp("_errorTesselBootstrapMessage", "_errorTesselBootstrapTitle");
    });
}

void PlayingTesselSlotScreenMediator::failed(NativeWebViewEvent& event) {
    logger<PlayingTesselSlotScreen>().warning("Error from NativeWebView: " + event.data);
}

void PlayingTesselSlotScreenMediator::ready() {
    dynamic_cast<PlayingTesselSlotScreen&>(*screen).removeLoadingView();
    showAfter<BOOTING>();
}

void PlayingTesselSlotScreenMediator::setReasons(int reasons) {
    const bool wasHidden = std::exchange(_reasonsToHide, reasons), isHidden = reasons;
    if (!_page || wasHidden == isHidden) return;
    _page->setViewPort(placeOfPage());
    setFrameRate(isHidden ? rt::Loop::FRAMES_PER_SECOND : FRAMES_UNDER_PAGE);
    isHidden ? blur() : focus();
}

void PlayingTesselSlotScreenMediator::setFrameRate(double perSecond) {
    logger<PlayingTesselSlotScreen>().info("Setting frame rate to " + rt::numberText(perSecond));
    rt::loop().setFrameRate(perSecond);
    end(std::exchange(_untilCalm, 0));
}

// Draws at the full frame rate for a second after each touch, so that the app's own buttons react smoothly.
void PlayingTesselSlotScreenMediator::touched() {
    if (!_page || _reasonsToHide) return;
    rt::loop().setFrameRate(rt::Loop::FRAMES_PER_SECOND);
    end(_untilCalm);
    _untilCalm = rt::loop().after(this, 1_s, [] { rt::loop().setFrameRate(FRAMES_UNDER_PAGE); });
}

rt::Rect PlayingTesselSlotScreenMediator::placeOfPage() const {
    constexpr double GAP = 200;
    rt::Rect place = _dimensions;
    if (_reasonsToHide) place.y -= place.height + GAP;
    return place;
}

void PlayingTesselSlotScreenMediator::onRemove() {
    setFrameRate(rt::Loop::FRAMES_PER_SECOND);
    if (_page) core().proxy<ToolsExtProxy>().tools->webCloseView(std::exchange(_page, nullptr));
    send(NotesWebServer::STOP_WEB_SERVER);
}

}  // namespace kelo
