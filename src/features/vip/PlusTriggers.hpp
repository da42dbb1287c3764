#pragma once
#include "model/player/LevelProgress.hpp"

namespace kelo {

// Steps at the end of the sequence that runs after a new level.
class CheckForVIPWelcomeEligibilityAfterLevelUpCommand : public rt::Simple<LevelUpModel> {
    void run(LevelUpModel levels) override;
};
class CheckLevel10ForPlusOverlayTrigger : public rt::Simple<LevelUpModel> {
    void run(LevelUpModel levels) override;
};

void bindPlusTriggers(rt::Core& core);

}  // namespace kelo
