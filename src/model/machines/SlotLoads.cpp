#include "model/machines/SlotLoads.hpp"

#include "common/logger/Log.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "model/app/CachedData.hpp"
#include "runtime/file/File.hpp"
#include "services/native/WebServerInterface.hpp"

namespace kelo {

namespace {

// Deletes a folder with everything in it, such as all versions of a machine.
void clear(const rt::Path& folder) {
    if (!rt::file::exists(folder)) return;
    if (auto failure = rt::file::removeTree(folder))
        logger<SlotLoadManagerProxy>().warning("Failed to delete directory: " + folder.text() + ": " +
                                               failure->what());
}

// Deletes what a folder holds of other versions.
void keepOnly(const rt::Path& folder, const std::vector<std::string>& versions) {
    for (const rt::Path& entry : rt::file::list(folder)) {
        auto belongs = [&](const std::string& version) {
            // The packages of pages and their digests name the version within, also while they are arriving.
            return entry.name() == version || entry.name().find("." + version + ".") != entry.name().npos;
        };
        if (std::ranges::none_of(versions, belongs)) clear(entry);
    }
}

}  // namespace

// If an older version is still under way, arrived() loads the new one after it.
void SlotLoadManagerProxy::loadSlot(const Ref<IMobileSlotModel>& slot) {
    if (containsLoadForSlot(*slot)) return;
    const SlotRelease release = slot->release();
    if (slot->isTessel()) return loadPage(slot);
    if (slot->hasModule() && !rt::file::exists(slot->slotFile()) && !LoadManagerProxy::find(slot->slotUrl()))
        add(slot, 10, slot->slotUrl(), release.slotFile());
    if (!rt::file::exists(slot->assetsFile()) && !LoadManagerProxy::find(slot->assetsUrl()))
        add(slot, 90, slot->assetsUrl(), release.slotAssetsFile());
}

// If only one of the two packages is missing, it fills the whole progress bar.
void SlotLoadManagerProxy::loadPage(const Ref<IMobileSlotModel>& slot) {
    const Ref<WebPackage> game = WebPackage::game(*slot);
    if (slot->wrapperVersion().empty()) return addPackage(slot, 100, game);
    const Ref<WebPackage> wrapper = WebPackage::wrapper(*slot);
    const bool areBothMissing = !rt::file::exists(game->target) && !rt::file::exists(wrapper->target);
    addPackage(slot, areBothMissing ? 70 : 100, game);
    addPackage(slot, areBothMissing ? 30 : 100, wrapper);
}

// If another machine already waits for the same package, this one shares its download.
void SlotLoadManagerProxy::addPackage(const Ref<IMobileSlotModel>& slot, int share,
                                      const Ref<WebPackage>& package) {
    std::vector<Entry> known;
    for (const Entry& entry : _entries)
        if (entry.package && entry.package->target == package->target) {
            if (entry.slot->id() == slot->id()) return;
            if (known.empty() || known.front().slot == entry.slot) known.push_back(entry);
        }
    for (const Entry& entry : known)
        _entries.push_back({slot, entry.share > 0 ? share : 0, entry.load, entry.package, entry.hasArrived});
    if (!known.empty() || rt::file::exists(package->target)) return;
    clear(package->temporary);
    add(slot, 0, package->digestsUrl, package->digests, package);
    add(slot, share, package->archiveUrl, package->archive, package);
}

void SlotLoadManagerProxy::add(const Ref<IMobileSlotModel>& slot, int share, const std::string& address,
                               const rt::Path& file, const Ref<WebPackage>& package) {
    Ref<FileLoad> load = LoadManagerProxy::load(address, file);
    load->sigProgress.add(this, &SlotLoadManagerProxy::progressed);
    load->sigComplete.add(this, &SlotLoadManagerProxy::completed);
    load->sigFailed.add(this, &SlotLoadManagerProxy::failed);
    _entries.push_back({slot, share, load, package});
}

template <class F>
std::vector<SlotLoadManagerProxy::Entry> SlotLoadManagerProxy::take(F isMeant) {
    std::vector<Entry> taken;
    std::erase_if(_entries, [&](const Entry& entry) {
        if (!isMeant(entry)) return false;
        taken.push_back(entry);
        return true;
    });
    return taken;
}

void SlotLoadManagerProxy::progressed(FileLoad& load) {
    const std::vector<Entry> entries = _entries;  // a copy, since a listener may cancel the download
    for (const Entry& entry : entries)
        if (entry.load == &load) send(NotesSlots::DOWNLOAD_SLOT_PROGRESS, entry.slot);
}

void SlotLoadManagerProxy::completed(FileLoad& load) {
    Ref<WebPackage> package;
    for (Entry& entry : _entries)
        if (entry.load == &load) {
            entry.hasArrived = true;
            package = entry.package;
        }
    if (!package) {
        for (const Entry& entry : take([&](const Entry& entry) { return entry.load == &load; }))
            arrived(entry);
        return;
    }
    const bool isWhole = std::ranges::all_of(
        _entries, [&](const Entry& entry) { return entry.package != package || entry.hasArrived; });
    if (isWhole)
        core().proxy<WebPackagesProxy>().unpack(
            package, this, [this, package](bool isWhole) { unpacked(*package, isWhole); });
    progressed(load);
}

void SlotLoadManagerProxy::unpacked(const WebPackage& package, bool isWhole) {
    clear(package.temporary);
    auto belongs = [&](const Entry& entry) { return entry.package == &package; };
    auto isArchive = [&](const Entry& entry) {
        return belongs(entry) && entry.load->address == package.archiveUrl;
    };
    if (!isWhole) {
        clear(package.target);
        rt::file::remove(package.digests);
        if (auto archive = std::ranges::find_if(_entries, isArchive); archive != _entries.end())
            Ref(archive->load)->fail(Q9Error::LOAD_GAME_ERROR, package.complaint);
        return;
    }
    for (const Entry& entry : take(belongs))
        if (isArchive(entry)) arrived(entry);
}

// If the machine has got a newer version during the download, that is loaded next.
void SlotLoadManagerProxy::arrived(const Entry& entry) {
    if (entry.release != entry.slot->release() && !containsLoadForSlot(*entry.slot)) {
        loadSlot(entry.slot);
        if (entry.isAwaited) awaitSlot(*entry.slot);
    }
    if (entry.slot->isDownloaded() && !containsLoadForSlot(*entry.slot)) removeOldVersions(*entry.slot);
    send(NotesSlots::DOWNLOAD_SLOT_COMPLETE, entry.slot);
}

// They stay until the new version is complete, because the operator may take it back.
void SlotLoadManagerProxy::removeOldVersions(const IMobileSlotModel& slot) const {
    const SlotRelease release = slot.release();
    keepOnly(release.slotRootDirectory(), {release.version});
    keepOnly(release.slotAssetsRootDirectory(), {release.assetsVersion});
    keepOnly(release.tesselGameRootDirectory(), {release.assetsVersion});
    // While the web server runs, a machine is being played that may need an old wrapper.
    if (!slot.isTessel() || core().proxy<WebServerExtProxy>().serverInterface->isRunning()) return;
    std::vector<std::string> wrappers;
    for (const auto& each : core().proxy<SlotsProxy>().slots()) wrappers.push_back(each->wrapperVersion());
    keepOnly(tesselWrappersDirectory(), wrappers);
    keepOnly(tesselWrapperTempDirectory(), wrappers);  // what was never unpacked
}

// A machine needs all of its files, so if one fails, its other downloads are cancelled.
void SlotLoadManagerProxy::failed(FileLoad& load) {
    const auto entries = take([&](const Entry& entry) { return entry.load == &load; });
    if (load.error->code())  // not the network: the device may be full
        for (const Entry& entry : entries) removeOldVersions(*entry.slot);
    tellFailure(entries, load.error);
}

void SlotLoadManagerProxy::tellFailure(const std::vector<Entry>& entries, const Ref<Q9Error>& error) {
    std::vector<SlotLoadFailure> failures;
    for (const Entry& entry : entries)
        if (std::ranges::find(failures, entry.slot, &SlotLoadFailure::slot) == failures.end())
            failures.push_back({entry.slot, error, entry.isAwaited});
    for (const auto& failure : failures) {
        cancelSlotLoad(*failure.slot);
        send(NotesSlots::DOWNLOAD_SLOT_ERROR, failure);
    }
}

void SlotLoadManagerProxy::awaitSlot(const IMobileSlotModel& slot) {
    for (Entry& entry : _entries)
        if (entry.slot->id() == slot.id()) entry.isAwaited = entry.load->isUrgent = true;
    hurry();
}

bool SlotLoadManagerProxy::isAwaited(const IMobileSlotModel& slot) const {
    return std::ranges::any_of(
        _entries, [&](const Entry& entry) { return entry.slot->id() == slot.id() && entry.isAwaited; });
}

void SlotLoadManagerProxy::cancelAdvanceLoads() {
    const std::vector<Entry> entries = _entries;
    for (const Entry& entry : entries)
        if (!entry.isAwaited) send(NotesSlots::CANCEL_SLOT_DOWNLOAD, entry.slot);
}

// Files that other machines wait for, too, are still downloaded.
void SlotLoadManagerProxy::cancelSlotLoad(const IMobileSlotModel& slot) {
    for (const Entry& gone : take([&](const Entry& entry) { return entry.slot->id() == slot.id(); })) {
        if (gone.hasArrived) continue;
        if (std::ranges::none_of(_entries, [&](const Entry& entry) { return entry.load == gone.load; }))
            cancel(*gone.load);
    }
}

bool SlotLoadManagerProxy::containsLoadForSlot(const IMobileSlotModel& slot) const {
    return std::any_of(_entries.begin(), _entries.end(),
                       [&](const Entry& entry) { return entry.slot->id() == slot.id(); });
}

bool SlotLoadManagerProxy::isSlotProcessing(const IMobileSlotModel& slot) const {
    return containsLoadForSlot(slot) &&
           std::all_of(_entries.begin(), _entries.end(),
                       [&](const Entry& entry) { return entry.slot->id() != slot.id() || entry.hasArrived; });
}

int SlotLoadManagerProxy::getSlotLoadProgress(const IMobileSlotModel& slot) const {
    double missing = 0;
    bool isBusy = false;
    for (const Entry& entry : _entries) {
        if (entry.slot->id() != slot.id()) continue;
        isBusy = true;
        missing += entry.share * (100 - entry.load->progress) / 100.;
    }
    if (isBusy) return std::clamp(int(100 - missing), 1, 99);
    return slot.isDownloaded() ? 100 : 0;
}

// ---- Commands

namespace {

class DownloadSlotCommand : public rt::Simple<Ref<IMobileSlotModel>> {
    void run(Ref<IMobileSlotModel> slot) override { core().proxy<SlotLoadManagerProxy>().loadSlot(slot); }
};

class AwaitSlotCommand : public rt::Simple<Ref<IMobileSlotModel>> {
    void run(Ref<IMobileSlotModel> slot) override { core().proxy<SlotLoadManagerProxy>().awaitSlot(*slot); }
};

class RebuildTilesCommand : public rt::Simple<> {
    void run() override { send(NotesLobby::REBUILD_LOBBY_ICONS); }
};

class DownloadSlotMacroCommand : public rt::Macro {
    void init() override {
        steps<ResetSlotLastPlayedDateCommand, DownloadSlotCommand, AwaitSlotCommand, RebuildTilesCommand>();
    }
};

class DeleteSlotFromCacheCommand : public rt::Simple<Ref<IMobileSlotModel>> {
    void run(Ref<IMobileSlotModel> slot) override {
        const SlotRelease release = slot->release();
        for (const rt::Path& folder : {release.slotRootDirectory(), release.slotAssetsRootDirectory(),
                                       release.tesselGameRootDirectory()})
            clear(folder);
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
    core.bind<DeleteSlotFromCacheCommand>(NotesSlots::DELETE_SLOT_FROM_CACHE);
}

}  // namespace kelo
