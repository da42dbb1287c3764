/*
 * Registers the player's profile, balance and level progress with the core in one call.
 */
#include "profile/Register.hpp"
#include "profile/Balance.hpp"
#include "profile/LevelProgress.hpp"
#include "profile/PlayerProfileProxy.hpp"

namespace kelo {

void registerProfile(rt::Core& core) {
    bindPlayerProfile(core);
    bindBalance(core);
    bindLevelProgress(core);
}

}  // namespace kelo
