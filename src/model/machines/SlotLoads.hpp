#pragma once
#include "model/machines/LoadManager.hpp"
#include "model/machines/Slots.hpp"
#include "model/machines/WebPackages.hpp"

namespace kelo {

// Downloads machines. A machine is a module and its assets, or a web page with a wrapper that several machines
// share. The entries are looked up by the machine's id, not by address: a refresh of the lobby may change the
// machine's version, and with it the addresses, during the download.
class SlotLoadManagerProxy final : public LoadManagerProxy {
public:
    static constexpr std::string_view NAME = "SlotLoadManagerProxy";
    // An interrupted download starts again from its beginning, so a slow one isn't given up soon.
    SlotLoadManagerProxy() : LoadManagerProxy({.patience = 60_s, .atMost = rt::http::LARGEST_PACKAGE}) {}

    void loadSlot(const Ref<IMobileSlotModel>& slot);  // downloads only the files that are missing
    // The player waits for this machine: it comes before those that are loaded in advance, and a failure is told.
    void awaitSlot(const IMobileSlotModel& slot);
    bool isAwaited(const IMobileSlotModel& slot) const;
    void cancelAdvanceLoads();
    void cancelSlotLoad(const IMobileSlotModel& slot);
    bool containsLoadForSlot(const IMobileSlotModel& slot) const;
    int getSlotLoadProgress(const IMobileSlotModel& slot) const;  // of all its files together, in percent
    bool isSlotProcessing(const IMobileSlotModel& slot) const;  // the files have arrived but are still packed

private:
    struct Entry {
        Ref<IMobileSlotModel> slot;
        int share;  // how much of the slot's progress bar this file fills, in percent
        Ref<FileLoad> load;
        Ref<WebPackage> package = {};  // the package that the file belongs to; null for a module's files
        bool hasArrived = false, isAwaited = false;
        SlotRelease release = slot->release();  // when the download began
    };
    void loadPage(const Ref<IMobileSlotModel>& slot);
    void add(const Ref<IMobileSlotModel>& slot, int share, const std::string& address, const rt::Path& file,
             const Ref<WebPackage>& package = {});
    void addPackage(const Ref<IMobileSlotModel>& slot, int share, const Ref<WebPackage>& package);
    template <class F>
    std::vector<Entry> take(F isMeant);  // removes these entries from the list and returns them
    void progressed(FileLoad& load);
    void completed(FileLoad& load);
    void failed(FileLoad& load);
    void unpacked(const WebPackage& package, bool isWhole);
    void arrived(const Entry& entry);
    void removeOldVersions(const IMobileSlotModel& slot) const;
    void tellFailure(const std::vector<Entry>& entries, const Ref<Q9Error>& error);

    std::vector<Entry> _entries;
};

// Stores that the player has played this machine now. Downloads do so, too, so that new files aren't deleted soon.
class ResetSlotLastPlayedDateCommand : public rt::Simple<Ref<IMobileSlotModel>> {
    void run(Ref<IMobileSlotModel> slot) override;
};

void bindSlotLoads(rt::Core& core);

}  // namespace kelo
