#include "features/lobby/SlotSelection.hpp"

#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "features/lobby/LobbyItems.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/machines/SlotLoads.hpp"
#include "model/machines/SlotStatus.hpp"
#include "services/network/MobileSessionProxy.hpp"

namespace kelo {

namespace {

class HandleLobbyIconSelectedCommand : public rt::Simple<Ref<ILobbyItemModel>> {
    void run(Ref<ILobbyItemModel> item) override {
        send(NotesApplication::CHECK_IMMERSIVE_MODE_STATUS);
        // The item may be an older one that a pop-up has kept.
        auto tile = core().proxy<LobbyIconsProxy>().getSlotItem(item->id());
        if (!tile) return;
        const Ref<IMobileSlotModel>& slot = tile->slot;
        if (!explainLock(tile)) return;
        if (tile->isProcessing) return;  // the download is complete and can't be cancelled any more
        auto& loads = core().proxy<SlotLoadManagerProxy>();
        // Who taps a machine that is loaded in advance wants to have it.
        if (loads.isAwaited(*slot)) return send(NotesSlots::CANCEL_SLOT_DOWNLOAD, slot);
        if (!slot->isDownloaded()) return download(tile);
        send(slot->isTessel() ? NotesTessel::START_PLAYING_SLOT : NotesSlots::START_PLAYING_SLOT, slot);
        slot->isReadyAndNotYetPlayed = false;
    }

    // Returns false if the player can't open the machine. A pop-up then says why, unless the tile does.
    bool explainLock(const Ref<SlotLobbyItemModel>& tile) const {
        const Ref<IMobileSlotModel>& slot = tile->slot;
        const SlotPlayableStatus status(core());
        if (status.isComingSoonLocked(*slot)) return false;
        if (core().proxy<MobileSessionProxy>().appVersion < slot->availableFromAppVersion())
            send(NotesShowSlotsOverlay::SHOW_UPDATE_REQUIRED_FOR_SLOT, slot);
        else if (slot->isTessel() && status.needsNewerAndroid())
            send(NotesShowSlotsOverlay::SHOW_ANDROID_SDK_UPDATE_REQUIRED_FOR_SLOT);
        else if (status.isP2PLocked(*slot))
            send(NotesShowSlotsOverlay::SHOW_SLOT_P2P_LOCKED_OVERLAY, tile);
        else if (status.isLevelLocked(*slot))
            send(NotesShowSlotsOverlay::SHOW_SLOT_LEVEL_LOCKED_OVERLAY, tile);
        else
            return true;
        return false;
    }

    void download(const Ref<SlotLobbyItemModel>& tile) const {
        tile->loadProgress = 0;
        if (core().proxy<ApplicationStatusProxy>().signalStrength.signalType == SignalType::GSM)
            return send(NotesShowSlotsOverlay::SHOW_DOWNLOAD_SLOT_OVERLAY, tile);  // it may cost money
        send(NotesSlots::DOWNLOAD_SLOT_AND_REBUILD_ICONS, tile->slot);
    }
};

}  // namespace

void bindSlotSelection(rt::Core& core) {
    core.bind<HandleLobbyIconSelectedCommand>(NotesLobby::SLOT_ICON_SELECTED);
}

}  // namespace kelo
