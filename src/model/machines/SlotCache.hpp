#pragma once
#include "model/machines/Slots.hpp"

namespace kelo {

class SlotPlayableStatus;

// Decides which machines' files are on the device. Once a day it deletes some of those that the player can't play or
// hasn't played for a long time. It downloads those that the player will probably want next, but not over a mobile
// network, which may cost money.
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
