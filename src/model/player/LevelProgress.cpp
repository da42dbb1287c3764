#include "model/player/LevelProgress.hpp"

#include "common/contracts/Game.hpp"
#include "common/contracts/Q9Error.hpp"
#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/utils/Checks.hpp"
#include "model/player/Balance.hpp"
#include "model/player/GameSpecification.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "runtime/value/Number.hpp"

namespace kelo {

std::string PlayerLevelProgressModel::toString() const {
    return "[PlayerLevelProgress level=" + std::to_string(currentLevel) +
           ", currentXP: " + rt::numberText(currentXp) +
           ", xpRequiredforNextLevel: " + rt::numberText(xpRequiredForNextLevel) + "]";
}

bool LevelProgressProxy::updatePlayerLevelProgress(const Ref<LevelVO>& level, const Ref<LevelVO>& next,
                                                   double xp) {
    PlayerLevelProgressModel progress{.currentLevel = level->Level,
                                      .coinBonus = level->BonusCoins,
                                      .currentXp = xp,
                                      .xpRequiredForCurrentLevel = level->RequiredXp};
    if (next) progress.xpRequiredForNextLevel = next->RequiredXp;
    if (!progress.isValid()) {
        logger<LevelProgressProxy>().warning("Refusing to set invalid PlayerLevelProgressModel: " +
                                             progress.toString());
        return false;
    }
    auto old = std::exchange(_progress, progress);
    if (!old || progress.currentXp > old->currentXp) send(NotesGameState::LEVEL_PROGRESS_UPDATED, progress);
    if (old && progress.currentLevel > old->currentLevel)
        send(NotesGameState::PLAYER_HAS_LEVELLED_UP, {*old, progress});
    return true;
}

void MobileInitPlayerLevelCommand::run() {
    const auto& loaded = core().proxy<PlayerProfileProxy>();
    const auto profile = loaded.playerProfile();
    auto& specification = core().proxy<MobileGameSpecificationProxy>();
    const auto level = specification.getLevelOrNull(profile->Level),
               next = specification.getNextLevelOrNull(level);
    // Levels may need less XP than when the player last played. The next spin then brings the new level.
    double xp = profile->Xp;
    if (next) xp = std::min(xp, next->RequiredXp - 1);
    core().proxy<LevelProgressProxy>().updatePlayerLevelProgress(level, next, xp);
    auto& balance = core().proxy<BalanceProxy>();
    balance.takeLevelBonus();  // shows the bonus of a level that a spin has brought but that wasn't announced
    balance.takeAnswer(loaded.requested, profile->Coins);
}

void ResetLevelProgressCommand::run() {
    core().proxy<LevelProgressProxy>().reset();
    core().proxy<BalanceProxy>().forgetPlayer();
}

namespace {

class UpdatePlayerLevelProgressAfterSpinCommand : public rt::Simple<Ref<GameProgressEventResult>> {
    void run(Ref<GameProgressEventResult> result) override {
        const auto& details = checkNotNull(result, "No SpinEventResult")->LevelUpDetails;
        auto& progress = core().proxy<LevelProgressProxy>();
        unsigned number = details                    ? details->NewLevel
                          : progress.levelProgress() ? progress.levelProgress()->currentLevel
                                                     : 1;
        auto& specification = core().proxy<MobileGameSpecificationProxy>();
        auto level = specification.getLevelOrNull(number);
        if (!progress.updatePlayerLevelProgress(level, specification.getNextLevelOrNull(level),
                                                result->NewXp))
            send(NotesGameState::PLAYER_LEVEL_PROGRESS_OUT_OF_SYNC);
    }
};

}  // namespace

void bindLevelProgress(rt::Core& core) {
    core.bind<UpdatePlayerLevelProgressAfterSpinCommand>(
        NotesGameState::UPDATE_PLAYER_LEVEL_PROGRESS_AFTER_SPIN);
}

}  // namespace kelo
