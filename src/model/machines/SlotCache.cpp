#include "model/machines/SlotCache.hpp"

#include "common/logger/Log.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/utils/Dates.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/app/CachedData.hpp"
#include "model/app/DeviceProxy.hpp"
#include "model/machines/SlotStatus.hpp"
#include "model/player/GameSpecification.hpp"
#include "model/player/LevelProgress.hpp"
#include "runtime/file/File.hpp"

namespace kelo {

namespace {

bool hasCachedFiles(const IMobileSlotModel& slot) {
    const SlotRelease release = slot.release();
    if (slot.isTessel()) return rt::file::exists(release.tesselGameRootDirectory());
    return rt::file::exists(release.slotRootDirectory()) ||
           rt::file::exists(release.slotAssetsRootDirectory());
}

std::string idsOf(const List<IMobileSlotModel>& slots) {
    std::string ids;
    for (const auto& slot : slots) ids += (ids.empty() ? "" : ", ") + slot->id();
    return ids;
}

}  // namespace

void CacheManagementCommand::run() {
    const SlotPlayableStatus status(core());
    auto& data = core().proxy<MobileCachedDataProxy>();
    for (const auto& slot : core().proxy<SlotsProxy>().slots()) {
        if (isEligibleToCleanUp(*slot)) {
            if (hasCachedFiles(*slot))
                _slotsToRemove.push_back({slot, data.getSlotLastPlayedOrNull(slot->id())});
            continue;
        }
        if (slot->isTessel()) continue;
        if (!status.isLevelLocked(*slot)) _lastUnlocked = slot;
        if (slot->isFeatured() || slot->isNew() || unlocksNext(*slot)) _slotsToDownload.push_back(slot);
    }
    removeSlotsFromCache();
    data.flush();
    if (core().proxy<ApplicationStatusProxy>().signalStrength.signalType != SignalType::GSM)
        startAutomaticSlotDownloads();
}

bool CacheManagementCommand::unlocksNext(const IMobileSlotModel& slot) const {
    const auto& progress = core().proxy<LevelProgressProxy>().levelProgress();
    return progress && SlotPlayableStatus(core()).isLevelLocked(slot) &&
           slot.requiredLevel() == progress->currentLevel + 1;
}

bool CacheManagementCommand::isEligibleToCleanUp(const IMobileSlotModel& slot) {
    const SlotPlayableStatus status(core());
    auto& data = core().proxy<MobileCachedDataProxy>();
    if (status.isComingSoonLocked(slot) || status.isP2PLocked(slot)) return true;
    if (unlocksNext(slot)) {
        data.clearSlotLastPlayedData(slot.id());
        return false;
    }
    if (status.isLevelLocked(slot)) return true;
    rt::Date played = data.getSlotLastPlayedOrNull(slot.id());
    if (played.isNone()) played = data.resetSlotLastPlayed(slot.id());  // its days are counted from now on
    const int days =
        core().proxy<MobileGameSpecificationProxy>().getSlotMaxDaysToCache(core().proxy<DeviceProxy>().os);
    return DateUtils::now() - played > days * DateUtils::MILLISECONDS_IN_A_DAY;
}

// Deletes machines without a date first, then those that were played last.
void CacheManagementCommand::removeSlotsFromCache() {
    constexpr std::size_t PERCENTAGE_TO_DELETE_PER_DAY = 20;
    auto& data = core().proxy<MobileCachedDataProxy>();
    const rt::Date now = DateUtils::now(), last = data.retrieveDate(CachedSetting::LAST_CACHE_CLEAN_DATE);
    if (!last.isNone() && now - last <= DateUtils::MILLISECONDS_IN_A_DAY) return;
    data.storeDate(CachedSetting::LAST_CACHE_CLEAN_DATE, now);

    std::ranges::stable_sort(_slotsToRemove, [](const SlotWithExpiry& one, const SlotWithExpiry& other) {
        if (one.lastPlayed.isNone() || other.lastPlayed.isNone())
            return one.lastPlayed.isNone() && !other.lastPlayed.isNone();
        return one.lastPlayed > other.lastPlayed;
    });
    _slotsToRemove.resize((_slotsToRemove.size() * PERCENTAGE_TO_DELETE_PER_DAY + 99) / 100);
    List<IMobileSlotModel> removed;
    for (const SlotWithExpiry& entry : _slotsToRemove) {
        data.clearSlotLastPlayedData(entry.slot->id());
        send(NotesSlots::DELETE_SLOT_FROM_CACHE, entry.slot);
        removed.push_back(entry.slot);
    }
    if (!removed.empty()) logger<CacheManagementCommand>().info("DELETING from cache: " + idsOf(removed));
}

void CacheManagementCommand::startAutomaticSlotDownloads() {
    if (_lastUnlocked && std::ranges::find(_slotsToDownload, _lastUnlocked) == _slotsToDownload.end())
        _slotsToDownload.insert(_slotsToDownload.begin(), _lastUnlocked);
    std::erase_if(_slotsToDownload, [](const auto& slot) { return slot->isDownloaded(); });
    if (_slotsToDownload.empty()) return;
    logger<CacheManagementCommand>().info("Downloading what will be wanted: " + idsOf(_slotsToDownload));
    for (const auto& slot : _slotsToDownload) send(NotesSlots::DOWNLOAD_SLOT, slot);
}

}  // namespace kelo
