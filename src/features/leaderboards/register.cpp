#include "features/leaderboards/Register.hpp"
#include "features/leaderboards/LeaderboardPanel.hpp"
#include "features/leaderboards/Leaderboards.hpp"

namespace kelo {

void registerLeaderboards(rt::Core& core) {
    bindLeaderboards(core);
    bindLeaderboardPanel(core);
}

}  // namespace kelo
