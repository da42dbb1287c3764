#pragma once
#include "features/loading/LoadManager.hpp"
#include "features/lobby/data/Slots.hpp"

namespace kelo {

// The machines that are on their way to the device: a module and its assets. What belongs to whom is found by the
// machine's id, since a refresh of the lobby may change its version, and with it the addresses, on the way.
class SlotLoadManagerProxy final : public LoadManagerProxy {
public:
    static constexpr std::string_view NAME = "SlotLoadManagerProxy";

    void loadSlot(const Ref<IMobileSlotModel>& slot);  // whatever of it is missing
    void cancelSlotLoad(const IMobileSlotModel& slot);
    bool containsLoadForSlot(const IMobileSlotModel& slot) const;
    int getSlotLoadProgress(const IMobileSlotModel& slot) const;  // percent, of all its files

private:
    enum class Part { module, assets };
    struct Entry {
        Ref<IMobileSlotModel> slot;
        Part part;
        Ref<FileLoad> load;
    };
    void add(const Ref<IMobileSlotModel>& slot, Part part, const std::string& address, const rt::Path& file,
             const rt::Path& folder);
    Ref<IMobileSlotModel> remove(const FileLoad& load);
    void progressed(FileLoad& load);
    void completed(FileLoad& load);
    void failed(FileLoad& load);
    const Entry* find(const FileLoad& load) const;

    std::vector<Entry> _entries;
};

// A machine that the player wants counts as played.
class ResetSlotLastPlayedDateCommand : public rt::Simple<Ref<IMobileSlotModel>> {
    void run(Ref<IMobileSlotModel> slot) override;
};

void bindSlotLoads(rt::Core& core);

}  // namespace kelo
