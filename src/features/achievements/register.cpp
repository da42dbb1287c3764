#include "features/achievements/Register.hpp"
#include "features/achievements/BadgeGrowl.hpp"
#include "features/achievements/TrophyUnlockedOverlay.hpp"
#include "shell/skin/Skinnable.hpp"

namespace kelo {

BOOST_DESCRIBE_STRUCT(BadgeProgressGrowl, (BaseSlotsGrowlView),
                      (iconConfig, starGap, sharedStarSize, shareStyle, titleFont, titleY, badgeY, shareY,
                       starContainerY))
BOOST_DESCRIBE_STRUCT(TrophyUnlockedOverlay, (SimpleMessageOverlay),
                      (medalY, medalSize, unlockMessageY, bonusY, shareMessageY, unlockMessageStyle,
                       bonusLabelStyle, bonusAmountStyle, shareMessageStyle))

void registerAchievements(rt::Core& core) {
    bindAchievements(core);
    bindBadgeGrowl(core);
    bindTrophyUnlocked(core);
    addSkinnable<BadgeProgressGrowl>("com.kelo.mobile.slots.nox.view.growl::BadgeProgressGrowl");
    addSkinnable<TrophyUnlockedOverlay>("com.kelo.mobile.slots.nox.view.achievements::TrophyUnlockedOverlay");
}

}  // namespace kelo
