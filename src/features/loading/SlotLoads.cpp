#include "features/loading/SlotLoads.hpp"

#include "common/logger/Log.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "features/lobby/data/LobbyItems.hpp"
#include "runtime/file/File.hpp"
#include "shell/app/CachedData.hpp"

namespace kelo {

void SlotLoadManagerProxy::loadSlot(const Ref<IMobileSlotModel>& slot) {
    const SlotRelease release = slot->release();
    const MobileAssetURLResolver& files = slot->files();
    if (!rt::file::exists(slot->slotFile()))
        add(slot, Part::module, slot->slotUrl(), files.slotFile(release),
            files.slotRootDirectory(slot->id()));
    if (!rt::file::exists(slot->assetsFile()))
        add(slot, Part::assets, slot->assetsUrl(), files.slotAssetsFile(release),
            files.slotAssetsRootDirectory(slot->id()));
}

// The folder holds a folder for each version: older ones have served their time.
void SlotLoadManagerProxy::add(const Ref<IMobileSlotModel>& slot, Part part, const std::string& address,
                               const rt::Path& file, const rt::Path& folder) {
    if (LoadManagerProxy::find(address)) return;
    if (rt::file::exists(folder))
        if (auto failure = rt::file::removeTree(folder))
            logger<SlotLoadManagerProxy>().warning("Failed to delete directory: " + folder.text() + ": " +
                                                   failure->what());
    Ref<FileLoad> load = LoadManagerProxy::load(address, file);
    load->sigProgress.add(this, &SlotLoadManagerProxy::progressed);
    load->sigComplete.add(this, &SlotLoadManagerProxy::completed);
    load->sigFailed.add(this, &SlotLoadManagerProxy::failed);
    _entries.push_back({slot, part, load});
}

const SlotLoadManagerProxy::Entry* SlotLoadManagerProxy::find(const FileLoad& load) const {
    for (const Entry& entry : _entries)
        if (entry.load == &load) return &entry;
    return nullptr;
}

Ref<IMobileSlotModel> SlotLoadManagerProxy::remove(const FileLoad& load) {
    Ref<IMobileSlotModel> slot = find(load)->slot;
    std::erase_if(_entries, [&](const Entry& entry) { return entry.load == &load; });
    return slot;
}

void SlotLoadManagerProxy::progressed(FileLoad& load) {
    send(NotesSlots::DOWNLOAD_SLOT_PROGRESS, find(load)->slot);
}

void SlotLoadManagerProxy::completed(FileLoad& load) {
    send(NotesSlots::DOWNLOAD_SLOT_COMPLETE, remove(load));
}

// One file is worth nothing without the other.
void SlotLoadManagerProxy::failed(FileLoad& load) {
    Ref<IMobileSlotModel> slot = remove(load);
    cancelSlotLoad(*slot);
    send(NotesSlots::DOWNLOAD_SLOT_ERROR, {slot, load.error});
}

void SlotLoadManagerProxy::cancelSlotLoad(const IMobileSlotModel& slot) {
    std::vector<Ref<FileLoad>> cancelled;
    std::erase_if(_entries, [&](const Entry& entry) {
        if (entry.slot->id() != slot.id()) return false;
        cancelled.push_back(entry.load);
        return true;
    });
    for (const auto& load : cancelled) cancel(*load);
}

bool SlotLoadManagerProxy::containsLoadForSlot(const IMobileSlotModel& slot) const {
    return std::any_of(_entries.begin(), _entries.end(),
                       [&](const Entry& entry) { return entry.slot->id() == slot.id(); });
}

int SlotLoadManagerProxy::getSlotLoadProgress(const IMobileSlotModel& slot) const {
    constexpr int PERCENT_OF[] = {10, 90};
    int missing = 0;
    bool isBusy = false;
    for (const Entry& entry : _entries) {
        if (entry.slot->id() != slot.id()) continue;
        isBusy = true;
        missing += PERCENT_OF[int(entry.part)] * (100 - entry.load->progress) / 100;
    }
    if (isBusy) return std::clamp(100 - missing, 1, 99);
    return slot.isDownloaded() ? 100 : 0;
}

// ---- Commands

namespace {

class DownloadSlotCommand : public rt::Simple<Ref<IMobileSlotModel>> {
    void run(Ref<IMobileSlotModel> slot) override { core().proxy<SlotLoadManagerProxy>().loadSlot(slot); }
};

class RebuildTilesCommand : public rt::Simple<> {
    void run() override { send(NotesLobby::REBUILD_LOBBY_ICONS); }
};

class DownloadSlotMacroCommand : public rt::Macro {
    void init() override {
        steps<ResetSlotLastPlayedDateCommand, DownloadSlotCommand, RebuildTilesCommand>();
    }
};

class LoadSlotProgressCommand : public rt::Simple<Ref<IMobileSlotModel>> {
    void run(Ref<IMobileSlotModel> slot) override {
        auto tile = core().proxy<LobbyIconsProxy>().getSlotItem(slot->id());
        if (!tile) return;
        auto& loads = core().proxy<SlotLoadManagerProxy>();
        tile->loadProgress = loads.getSlotLoadProgress(*slot);
        tile->loadError = nullptr;
        if (!loads.containsLoadForSlot(*slot)) tile->isQueuedToLoad = false;
        if (tile->loadProgress == 100) slot->isReadyAndNotYetPlayed = true;
        send(NotesLobby::REDRAW_LOBBY_ICON, tile);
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
        send(NotesShowSlotsOverlay::SHOW_SLOT_DOWNLOAD_ERROR, failure.slot);
    }
};

class CancelSlotLoadCommand : public rt::Simple<Ref<IMobileSlotModel>> {
    void run(Ref<IMobileSlotModel> slot) override {
        core().proxy<SlotLoadManagerProxy>().cancelSlotLoad(*slot);
        auto tile = core().proxy<LobbyIconsProxy>().getSlotItem(slot->id());
        if (!tile) return;
        tile->loadProgress = 0;
        tile->isQueuedToLoad = false;
        send(NotesLobby::REDRAW_LOBBY_ICON, tile);
    }
};

class DeleteSlotFromCacheCommand : public rt::Simple<Ref<IMobileSlotModel>> {
    void run(Ref<IMobileSlotModel> slot) override {
        const MobileAssetURLResolver& files = slot->files();
        for (const rt::Path& folder :
             {files.slotRootDirectory(slot->id()), files.slotAssetsRootDirectory(slot->id())})
            if (rt::file::exists(folder)) rt::file::removeTree(folder);
    }
};

}  // namespace

void ResetSlotLastPlayedDateCommand::run(Ref<IMobileSlotModel> slot) {
    auto& data = core().proxy<MobileCachedDataProxy>();
    data.resetSlotLastPlayed(slot->id());
    data.flush();
}

void bindSlotLoads(rt::Core& core) {
    core.bind<DownloadSlotCommand>(NotesSlots::DOWNLOAD_SLOT);
    core.bind<DownloadSlotMacroCommand>(NotesSlots::DOWNLOAD_SLOT_AND_REBUILD_ICONS);
    core.bind<DownloadSlotMacroCommand>(NotesLobby::RESTART_FAILED_SLOT_LOAD);
    core.bind<CancelSlotLoadCommand>(NotesSlots::CANCEL_SLOT_DOWNLOAD);
    core.bind<DeleteSlotFromCacheCommand>(NotesSlots::DELETE_SLOT_FROM_CACHE);
    core.bind<LoadSlotProgressCommand>(NotesSlots::DOWNLOAD_SLOT_PROGRESS);
    core.bind<LoadSlotProgressCommand>(NotesSlots::DOWNLOAD_SLOT_COMPLETE);
    core.bind<LoadSlotErrorCommand>(NotesSlots::DOWNLOAD_SLOT_ERROR);
}

}  // namespace kelo
