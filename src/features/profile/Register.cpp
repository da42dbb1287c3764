#include "features/Register.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "features/payments/ProcessedPurchases.hpp"
#include "features/profile/RewardFlights.hpp"
#include "model/player/LevelProgress.hpp"
#include "model/player/PlayerProfileProxy.hpp"

namespace kelo {

namespace {

// The app's level progress differs from the server's, which is right: loads the profile again.
class HandlePlayerLevelProgressOutOfSyncCommand : public rt::AsyncMacro {
    void init() override {
        steps<BaseLoadPlayerProfileCommand, MobileInitPlayerLevelCommand,
              MobileProcessPurchasesDelayedCommand>();
    }
};

}  // namespace

void registerProfile(rt::Core& core) {
    core.bind<HandlePlayerLevelProgressOutOfSyncCommand>(NotesGameState::PLAYER_LEVEL_PROGRESS_OUT_OF_SYNC);
    bindRewardFlights(core);
}

}  // namespace kelo
