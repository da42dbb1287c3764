#include "server/Rules.hpp"
#include "server/SampleData.hpp"
#include "slots/classic/Strips.hpp"

// Five reels of three rows. Each of the lines is a bet of its own and pays for equal symbols from the left; the wild, which
// the first two reels don't have, stands in for any. Every win is worth at least the stake.

namespace classic {

using namespace kelo::server;

static int payFor(std::string_view symbol, int count) {
    for (const auto& [paying, pays] : PAYS)
        if (paying == symbol && count >= 3) return pays[count - 3];
    return 0;
}

static Spin play(const Screen& screen, const Bet& bet) {
    Spin spin{.screen = screen};
    int number = 0;
    for (const auto& line : LINES) {
        ++number;
        const std::string& symbol = screen[0][line[0]];
        auto goesOn = [&](int reel) {
            const std::string& shown = screen[reel][line[reel]];
            return shown == symbol || shown == "WILD";
        };
        int count = 1;
        while (count < 5 && goesOn(count)) ++count;
        const int pay = payFor(symbol, count);
        if (!pay) continue;
        spin.wins.push_back({.type = "PayLine",
                             .coins = pay * bet.stake / std::size(LINES),
                             .symbol = symbol,
                             .count = count,
                             .line = number});
        if (symbol == "HERO") spin.feats.push_back(Count::heroes);
        if (symbol == "CHARM") spin.feats.push_back(Count::charms);
    }
    if (countOf(screen, "WILD") >= 2) spin.feats.push_back(Count::twinWilds);
    return spin;
}

}  // namespace classic

const kelo::server::Rules kelo::server::CLASSIC{.slot = "",
                                                .strips = classic::STRIPS,
                                                .rows = classic::ROWS,
                                                .play = classic::play,
                                                .lines = std::size(classic::LINES)};
const kelo::server::Rules kelo::server::HIGH_LIMIT = [] {
    Rules rules = CLASSIC;
    rules.stakes = {4000, 20000, 100'000, 500'000, 2'000'000};
    return rules;
}();
