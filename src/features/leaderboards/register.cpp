#include "features/leaderboards/Register.hpp"
#include "features/leaderboards/LeaderboardPanel.hpp"
#include "features/leaderboards/Leaderboards.hpp"
#include "shell/skin/Skinnable.hpp"

namespace kelo {

BOOST_DESCRIBE_STRUCT(CompatibleFacebookLeaderboardView, (),
                      (top, tabX, tabWidth, podiumX, listX, rowHeight, portraitSize, stepWidth, goldHeight,
                       silverHeight, bronzeHeight, panelSize, inviteButtonStyle, allowButtonStyle, tabStyle,
                       tabOffStyle, titleStyle, stepRankStyle, stepScoreStyle, rankStyle, nameStyle,
                       levelStyle, scoreStyle))

void registerLeaderboards(rt::Core& core) {
    bindLeaderboards(core);
    bindLeaderboardPanel(core);
    addSkinnable<CompatibleFacebookLeaderboardView>(
        "com.kelo.mobile.slots.nox.view.leaderboard::CompatibleFacebookLeaderboardView");
}

}  // namespace kelo
