#include "features/lobby/TileDownloads.hpp"

#include "common/logger/Log.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "features/lobby/LobbyItems.hpp"
#include "model/machines/SlotLoads.hpp"

namespace kelo {

namespace {

class LoadSlotProgressCommand : public rt::Simple<Ref<IMobileSlotModel>> {
    void run(Ref<IMobileSlotModel> loaded) override {
        auto tile = core().proxy<LobbyIconsProxy>().getSlotItem(loaded->id());
        if (!tile) return;
        IMobileSlotModel& slot = *tile->slot;  // newer, if another player has signed in since
        auto& loads = core().proxy<SlotLoadManagerProxy>();
        tile->loadProgress = loads.getSlotLoadProgress(slot);
        tile->isProcessing = loads.isSlotProcessing(slot);
        tile->loadError = nullptr;
        if (!loads.containsLoadForSlot(slot)) tile->isQueuedToLoad = false;
        if (tile->loadProgress == 100) slot.isReadyAndNotYetPlayed = true;
        send(NotesLobby::REDRAW_LOBBY_ICON, tile);
        if (tile->loadProgress == 100 && std::exchange(slot.opensByItself, false))
            send(NotesLobby::SLOT_ICON_SELECTED, tile);
    }
};

class LoadSlotErrorCommand : public rt::Simple<SlotLoadFailure> {
    void run(SlotLoadFailure failure) override {
        auto tile = core().proxy<LobbyIconsProxy>().getSlotItem(failure.slot->id());
        if (!tile) {
            logger<LoadSlotErrorCommand>().warning("Unable to find lobby icon for '" + failure.slot->id() +
                                                   "'");
            return;
        }
        tile->loadError = failure.error;
        tile->isQueuedToLoad = tile->isProcessing = false;
        tile->loadProgress = 0;
        send(NotesLobby::REDRAW_LOBBY_ICON, tile);
        if (failure.isAwaited) send(NotesShowSlotsOverlay::SHOW_SLOT_DOWNLOAD_ERROR, failure.slot);
    }
};

class CancelSlotLoadCommand : public rt::Simple<Ref<IMobileSlotModel>> {
    void run(Ref<IMobileSlotModel> slot) override {
        auto& loads = core().proxy<SlotLoadManagerProxy>();
        if (loads.isSlotProcessing(*slot)) return;  // the download is complete
        loads.cancelSlotLoad(*slot);
        auto tile = core().proxy<LobbyIconsProxy>().getSlotItem(slot->id());
        if (!tile) return;
        tile->loadProgress = 0;
        tile->isQueuedToLoad = false;
        send(NotesLobby::REDRAW_LOBBY_ICON, tile);
    }
};

}  // namespace

void bindTileDownloads(rt::Core& core) {
    core.bind<CancelSlotLoadCommand>(NotesSlots::CANCEL_SLOT_DOWNLOAD);
    core.bind<LoadSlotProgressCommand>(NotesSlots::DOWNLOAD_SLOT_PROGRESS);
    core.bind<LoadSlotProgressCommand>(NotesSlots::DOWNLOAD_SLOT_COMPLETE);
    core.bind<LoadSlotErrorCommand>(NotesSlots::DOWNLOAD_SLOT_ERROR);
}

}  // namespace kelo
