#include "features/achievements/Register.hpp"
#include "features/achievements/AchievementsOverlay.hpp"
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

BOOST_DESCRIBE_STRUCT(AchievementsPanel, (),
                      (backgroundLeftColour, backgroundRightColour, badgeTitleStyle, badgeDescStyle,
                       slotProgressFont, totalFont, clickInfoFont))
BOOST_DESCRIBE_STRUCT(NightwhirlBadgesPanelComponent, (AchievementsPanel),
                      (badgeSizes, navButtonStyle, playButtonStyle, slotNumberStyle, lockedLevelFont))
BOOST_DESCRIBE_STRUCT(TrophiesPanelComponent, (AchievementsPanel),
                      (columnWidth, awardBoxHeight, progressFont, awardFont, awardCoinsFont))
BOOST_DESCRIBE_STRUCT(AchievementsAndTrophiesOverlayView, (BaseSlotsOverlayView),
                      (panelArea, tabX, tabWidth, labelStyle, labelOffStyle))

void registerAchievements(rt::Core& core) {
    bindAchievements(core);
    bindBadgeGrowl(core);
    bindTrophyUnlocked(core);
    bindAchievementsOverlay(core);
    addSkinnable<BadgeProgressGrowl>("com.kelo.mobile.slots.nox.view.growl::BadgeProgressGrowl");
    const std::string views = "com.kelo.mobile.slots.nox.view.achievements::";
    addSkinnable<TrophyUnlockedOverlay>(views + "TrophyUnlockedOverlay");
    addSkinnable<AchievementsPanel>(views + "AchievementsPanel");
    addSkinnable<NightwhirlBadgesPanelComponent>(views + "NightwhirlBadgesPanelComponent");
    addSkinnable<TrophiesPanelComponent>(views + "TrophiesPanelComponent");
    addSkinnable<AchievementsAndTrophiesOverlayView>(views + "AchievementsAndTrophiesOverlayView");
}

}  // namespace kelo
