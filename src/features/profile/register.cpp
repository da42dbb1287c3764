/*
 * Sets up the profile feature on a core by calling the bind functions of its parts: player
 * profile, balance, level progress and reward flights.
 */
#include "features/profile/Register.hpp"
#include "features/profile/Balance.hpp"
#include "features/profile/LevelProgress.hpp"
#include "features/profile/PlayerProfileProxy.hpp"
#include "features/profile/RewardFlights.hpp"

namespace kelo {

void registerProfile(rt::Core& core) {
    bindPlayerProfile(core);
    bindBalance(core);
    bindLevelProgress(core);
    bindRewardFlights(core);
}

}  // namespace kelo
