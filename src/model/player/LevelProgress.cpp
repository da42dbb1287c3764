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

void LevelProgressProxy::updatePlayerLevelProgress(const PlayerLevelProgressModel& progress) {
    auto old = std::exchange(_progress, progress);
    if (!old || progress.currentXp > old->currentXp) send(NotesGameState::LEVEL_PROGRESS_UPDATED, progress);
    if (old && progress.currentLevel > old->currentLevel)
        send(NotesGameState::PLAYER_HAS_LEVELLED_UP, {*old, progress});
}

static PlayerLevelProgressModel progressOf(const rt::Core& core, unsigned number, double xp) {
    const auto& specification = core.proxy<MobileGameSpecificationProxy>();
    const auto level = specification.getLevel(number), next = specification.getNextLevelOrNull(level);
    PlayerLevelProgressModel progress{.currentLevel = level->Level,
                                      .coinBonus = level->BonusCoins,
                                      .currentXp = xp,
                                      .xpRequiredForCurrentLevel = level->RequiredXp};
    if (next) progress.xpRequiredForNextLevel = next->RequiredXp;
    return progress;
}

void MobileInitPlayerLevelCommand::run() {
    const auto& loaded = core().proxy<PlayerProfileProxy>();
    const auto profile = loaded.playerProfile();
    core().proxy<LevelProgressProxy>().updatePlayerLevelProgress(
        progressOf(core(), profile->Level, profile->Xp));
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
        auto& proxy = core().proxy<LevelProgressProxy>();
        const auto known = proxy.levelProgress().value_or(PlayerLevelProgressModel{.currentLevel = 1});
        const auto progress =
            progressOf(core(), details ? details->NewLevel : known.currentLevel, result->NewXp);
        // If the spin has brought the XP for the next level but not the level, an answer has been lost.
        if (progress.isValid() || !known.isValid()) return proxy.updatePlayerLevelProgress(progress);
        logger<LevelProgressProxy>().warning("Refusing to set invalid PlayerLevelProgressModel: " +
                                             progress.toString());
        send(NotesGameState::PLAYER_LEVEL_PROGRESS_OUT_OF_SYNC);
    }
};

}  // namespace

void bindLevelProgress(rt::Core& core) {
    core.bind<UpdatePlayerLevelProgressAfterSpinCommand>(
        NotesGameState::UPDATE_PLAYER_LEVEL_PROGRESS_AFTER_SPIN);
}

}  // namespace kelo
