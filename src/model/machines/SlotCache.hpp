#pragma once
#include "model/machines/Slots.hpp"

namespace kelo {

class SlotPlayableStatus;

// Keeps on the device what the player wants: once a day a part of the machines goes that she can't play or hasn't
// played for long; those that she will probably want next come, unless that may cost her money.
class CacheManagementCommand : public rt::Simple<> {
    void run() override;

    struct SlotWithExpiry {
        Ref<IMobileSlotModel> slot;
        rt::Date lastPlayed;
    };
    bool isEligibleToCleanUp(const IMobileSlotModel& slot);
    bool unlocksNext(const IMobileSlotModel& slot) const;
    void removeSlotsFromCache();
    void startAutomaticSlotDownloads();

    std::vector<SlotWithExpiry> _slotsToRemove;
    List<IMobileSlotModel> _slotsToDownload;
    Ref<IMobileSlotModel> _lastUnlocked;
};

}  // namespace kelo
