#include "features/slot/PlayingSlotScreen.hpp"

#include "common/logger/Log.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "features/slot/ActiveSlotModuleProxy.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/app/DeviceProxy.hpp"
#include "runtime/display/Stage.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/skin/SkinMap.hpp"

namespace kelo {

// ---- The view

void PlayingSlotScreen::initScreen(DeviceLayout) {
    _cover = add(rt::make<LoadingScreenView>(*_assets.assetPack, applicationWidth, applicationHeight));
}

void PlayingSlotScreen::setLoadProgress(int percent) {
    if (_cover) _cover->setLoadProgress(percent);
}

void PlayingSlotScreen::addSlotView(const rt::Ref<rt::Node>& view, rt::Point at) {
    _slot = view;
    _slot->setPosition(at);
    _slot->setVisible(false);
    addAt(*_slot, 0);
}

void PlayingSlotScreen::showSlot() {
    if (_cover) std::exchange(_cover, nullptr)->close();
    if (_slot) _slot->setVisible(true);
    rt::stage().touches().awaitGlance();
}

// ---- Its mediator

PlayingSlotScreenMediator::PlayingSlotScreenMediator(CompatibleAssetsManager& assets)
    : AbstractGameScreenMediator("PlayingSlotScreenMediator", rt::make<PlayingSlotScreen>(assets)) {
    on(NotesSlots::ACTIVE_SLOT_LOAD_PROGRESS, &PlayingSlotScreenMediator::setProgress);
    on(NotesSlots::ACTIVE_SLOT_LOAD_COMPLETE, &PlayingSlotScreenMediator::initialise);
    on(NotesSlots::ACTIVE_SLOT_INITIALISED, &PlayingSlotScreenMediator::addSlot);
    on(NotesSlots::SLOT_PERFORMED_HANDSHAKE, &PlayingSlotScreenMediator::showSlot);
}

void PlayingSlotScreenMediator::initialise() {
    auto launch = rt::make<SlotLaunch>();
    auto [width, height] = rt::stage().size();
    const DeviceLayout layout = core().proxy<DeviceProxy>().layout();
    launch->layout = valueOf(layout);
    launch->debug = core().proxy<MobileSessionProxy>().debugToolsEnabled();
    launch->applicationActive = core().proxy<ApplicationStatusProxy>().isActive;
    launch->vendor = SkinMap::id();
    launch->viewBounds = {0, 0, width, height - headerHeight(layout)};
    launch->scaledViewBounds = view().stageBounds();
    core().proxy<MobileActiveSlotModuleProxy>().registerSlotLoadComplete(launch);
}

// Places the game below the bar, in the middle of the screen.
void PlayingSlotScreenMediator::addSlot(rt::Ref<rt::Node> slot) {
    const DeviceLayout layout = core().proxy<DeviceProxy>().layout();
    const std::string width =
        core().proxy<MobileSessionProxy>().getExternalParam(std::string(valueOf(layout)) + "SlotWidth");
    view().setLoadProgress(100);
    view().addSlotView(slot, {std::floor((screen->applicationWidth - rt::Value(width).toInt()) / 2.),
                              double(headerHeight(layout))});
}

}  // namespace kelo
