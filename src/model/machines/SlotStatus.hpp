#pragma once
#include "model/machines/Slots.hpp"

namespace kelo {

struct PlayerLevelProgressModel;

// What the player may do with a machine at the moment. Nothing is cached.
class SlotPlayableStatus {
public:
    explicit SlotPlayableStatus(const rt::Core& core) : _core(core) {}

    bool isLevelLocked(const IMobileSlotModel& slot) const;
    bool isLevelLocked(const IMobileSlotModel& slot, const PlayerLevelProgressModel& level) const;
    bool isP2PLocked(const IMobileSlotModel& slot) const;  // only open to players who have bought something
    bool isComingSoonLocked(const IMobileSlotModel& slot) const { return slot.isComingSoon(); }
    // The player's level is too low, but the player can unlock the machine with money.
    bool isPurchasable(const IMobileSlotModel& slot) const;
    // The same, and the lobby shows the price. It doesn't for offers of game control.
    bool hasPrice(const IMobileSlotModel& slot) const;
    bool needsNewerAndroid() const;  // the device can't run web-view slots
    bool hasSlotBeenGifted(const IMobileSlotModel& slot) const;

private:
    bool isOpenToAll(const IMobileSlotModel& slot) const;
    const rt::Core& _core;
};

}  // namespace kelo
