#include "features/profile/Register.hpp"
#include "features/profile/Balance.hpp"
#include "features/profile/LevelProgress.hpp"
#include "features/profile/PlayerProfileProxy.hpp"
#include "features/profile/ProfileBar.hpp"
#include "features/profile/RewardFlights.hpp"
#include "shell/skin/Skinnable.hpp"

namespace kelo {

BOOST_DESCRIBE_STRUCT(BalanceView, (),
                      (balanceStyle, bgToCoinGap, tfOffset, coinScale, buyButtonStyle, plusButtonStyle,
                       bgToButtonGap))
BOOST_DESCRIBE_STRUCT(TotalXPComponent, (), (font))
BOOST_DESCRIBE_STRUCT(ExtendedLevelProgressView, (),
                      (extraPadding, progressBarFillOffsetX, levelLabelOffsetX, tfOffsetY, glowOffset,
                       levelFont, starOffset))
BOOST_DESCRIBE_STRUCT(ProfileBar, (), (spacerX, vipTabOffset))

void registerProfile(rt::Core& core) {
    bindPlayerProfile(core);
    bindBalance(core);
    bindLevelProgress(core);
    bindRewardFlights(core);

    addSkinnable<BalanceView>("com.kelo.mobile.slots.nox.view.profile::BalanceView");
    addSkinnable<TotalXPComponent>("com.kelo.mobile.slots.nox.view.profile::TotalXPComponent");
    addSkinnable<ExtendedLevelProgressView>(
        "com.kelo.mobile.slots.nox.view.profile::ExtendedLevelProgressView");
    addSkinnable<ProfileBar>("com.kelo.mobile.slots.nox.view.profile::ProfileBar");
}

}  // namespace kelo
