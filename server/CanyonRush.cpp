#include <algorithm>

#include "server/Rules.hpp"
#include "server/SampleData.hpp"
#include "slots/canyonrush/Strips.hpp"
#include "slots/engine/Symbols.hpp"

// Five reels of four rows. A symbol pays for each way in which neighbouring reels show it, from the first on. "S" is the
// scatter, which counts anywhere and wins free spins; "W" is the wild, which multiplies all wins of a free spin.

namespace canyonrush {

using namespace kelo::server;

struct Pays {
    slots::PaidSymbol<STRIPS> symbol;
    int pays[4];  // for two to five reels, in fortieths of the stake
    std::optional<Count> feat = {};
};
constexpr Pays PAYS[] = {{"P1", {50, 200, 250, 300}, Count::bulls},
                         {"P2", {20, 150, 200, 250}, Count::eagles},
                         {"P3", {20, 100, 150, 200}, Count::wagons},
                         {"P4", {0, 50, 100, 150}, Count::cactuses},
                         {"A", {0, 25, 75, 125}},
                         {"K", {0, 15, 50, 100}},
                         {"Q", {0, 15, 50, 100}},
                         {"J", {0, 15, 50, 100}},
                         {"T", {0, 15, 25, 100}},
                         {"N", {0, 5, 25, 100}}};
constexpr int SCATTER_PAYS[] = {0, 0, 0, 80, 400, 800};
constexpr int FREE_SPINS[] = {0, 0, 0, 7, 15, 20}, MORE_FREE_SPINS[] = {0, 0, 5, 7, 15, 20};

// Adds the win of one symbol: for the longest run of neighbouring reels, from the first on, that show it or a wild.
static void addWays(Spin& spin, const Pays& paying, double stake) {
    std::vector<Cell> cells;
    int reels = 0, ways = 1;
    for (; reels < 5; ++reels) {
        int matches = 0;
        for (int row = 0; row < ROWS; ++row) {
            const std::string& shown = spin.screen[reels][row];
            if (shown != paying.symbol && shown != "W") continue;
            cells.push_back({reels, row});
            ++matches;
        }
        if (!matches) break;
        ways *= matches;
    }
    if (reels >= 4 && paying.feat) spin.feats.push_back(*paying.feat);
    if (const int pay = reels < 2 ? 0 : paying.pays[reels - 2])
        spin.wins.push_back({.type = "AllPays",
                             .coins = pay * ways * stake / 40,
                             .symbol = std::string(paying.symbol),
                             .cells = std::move(cells)});
}

static Spin play(const Screen& screen, const Bet& bet) {
    Spin spin{.screen = screen};
    std::string wilds;
    for (int reel = 0; reel < 5; ++reel)
        for (int row = 0; row < ROWS; ++row) {
            if (!bet.isFree() || screen[reel][row] != "W") continue;
            const int multiplier = int(bet.random(2)) + 2;
            spin.multiplier *= multiplier;
            wilds += element("WildMultiplier", element("Multiplier", multiplier) + element("Row", row + 1) +
                                                   element("Column", reel + 1));
        }
    spin.more = element("WildMultipliers", wilds);
    if (countOf(screen, "W") >= 2) spin.feats.push_back(Count::twinWilds);

    for (const Pays& paying : PAYS) addWays(spin, paying, bet.stake);
    std::ranges::stable_sort(spin.wins, std::greater(), &Win::coins);

    const int scatters = std::min(countOf(screen, "S"), 5);
    spin.spinsAdded = (bet.isFree() ? MORE_FREE_SPINS : FREE_SPINS)[scatters];
    // During free spins a scatter brings more spins but no coins, because the game would show its win without the
    // multiplier.
    if (spin.spinsAdded)
        spin.wins.push_back({.type = "Scatter",
                             .coins = bet.isFree() ? 0 : SCATTER_PAYS[scatters] * bet.stake / 40,
                             .symbol = "S",
                             .count = scatters});
    return spin;
}

}  // namespace canyonrush

const kelo::server::Rules kelo::server::CANYON_RUSH{
    .slot = "canyonrush", .strips = canyonrush::STRIPS, .rows = canyonrush::ROWS, .play = canyonrush::play};
