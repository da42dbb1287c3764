#pragma once
#include "model/machines/LoadManager.hpp"
#include "model/machines/Slots.hpp"
#include "model/machines/WebPackages.hpp"

namespace kelo {

// The machines that are on their way to the device: a module and its assets, or packages of web pages, some of which
// machines share. What belongs to whom is found by the machine's id, since a refresh of the lobby may change its
// version, and with it the addresses, on the way.
class SlotLoadManagerProxy final : public LoadManagerProxy {
public:
    static constexpr std::string_view NAME = "SlotLoadManagerProxy";
    // An interrupted package begins anew, so it is given time.
    SlotLoadManagerProxy() : LoadManagerProxy({.patience = 60_s, .atMost = rt::http::LARGEST_PACKAGE}) {}

    void loadSlot(const Ref<IMobileSlotModel>& slot);  // whatever of it is missing
    void cancelSlotLoad(const IMobileSlotModel& slot);
    bool containsLoadForSlot(const IMobileSlotModel& slot) const;
    int getSlotLoadProgress(const IMobileSlotModel& slot) const;  // percent, of all its files
    bool isSlotProcessing(const IMobileSlotModel& slot) const;    // all of it is here, but still packed

private:
    struct Entry {
        Ref<IMobileSlotModel> slot;
        int share;  // of the slot's bar, in percent
        Ref<FileLoad> load;
        Ref<WebPackage> package = {};  // that the file belongs to
        bool hasArrived = false;
    };
    void loadPage(const Ref<IMobileSlotModel>& slot);
    void add(const Ref<IMobileSlotModel>& slot, int share, const std::string& address, const rt::Path& file,
             const Ref<WebPackage>& package = {});
    void addPackage(const Ref<IMobileSlotModel>& slot, int share, const Ref<WebPackage>& package);
    template <class F>
    std::vector<Entry> take(F isMeant);  // off the list
    void progressed(FileLoad& load);
    void completed(FileLoad& load);
    void failed(FileLoad& load);
    void unpacked(const WebPackage& package, bool isWhole);
    void tellFailure(const std::vector<Entry>& entries, const Ref<Q9Error>& error);

    std::vector<Entry> _entries;
};

// A machine that the player wants counts as played.
class ResetSlotLastPlayedDateCommand : public rt::Simple<Ref<IMobileSlotModel>> {
    void run(Ref<IMobileSlotModel> slot) override;
};

void bindSlotLoads(rt::Core& core);

}  // namespace kelo
