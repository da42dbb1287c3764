#include "features/achievements/Register.hpp"
#include "features/achievements/AchievementsOverlay.hpp"
#include "features/achievements/BadgeGrowl.hpp"
#include "features/achievements/TrophyUnlockedOverlay.hpp"

namespace kelo {

void registerAchievements(rt::Core& core) {
    bindAchievements(core);
    bindBadgeGrowl(core);
    bindTrophyUnlocked(core);
    bindAchievementsOverlay(core);
}

}  // namespace kelo
