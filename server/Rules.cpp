#include "server/Rules.hpp"

#include <algorithm>
#include <cmath>
#include <random>
#include <set>

#include "common/utils/Text.hpp"
#include "runtime/object/Error.hpp"
#include "runtime/value/Number.hpp"
#include "server/SampleData.hpp"
#include "slots/engine/Symbols.hpp"

namespace kelo::server {

// CMakeLists.txt defines GAMES, the names of the games' folders in slots/.
const Rules& rulesOf(std::string_view slot) {
    for (const Rules* rules : {&CANYON_RUSH})
        if (rules->slot == slot) return *rules;
    if (const auto games = StringTools::split(GAMES, ' '); std::ranges::find(games, slot) != games.end())
        rt::fail(0, "server/Rules.cpp: rulesOf() lists no rules with the slot " + std::string(slot) +
                        ", which has a game of its own in slots/");
    const Machine* machine = machineOf(slot);
    return machine && machine->has("highlimit") ? HIGH_LIMIT : CLASSIC;
}

// ---- The reels

std::size_t checked(std::size_t index, std::size_t size) {
    if (index >= size)
        rt::fail(0, "it asks for reel or row " + std::to_string(std::ptrdiff_t(index)) +
                        ", counted from 0, but there are only " + std::to_string(size));
    return index;
}

Screen Rules::draw(const Random& random) const {
    Screen screen;
    for (const char* strip : strips) {
        const auto symbols = StringTools::split(strip, ' ');
        std::size_t stop = random(symbols.size());
        auto& reel = screen.emplace_back();
        while (reel.size() < rows) reel.push_back(symbols[stop++ % symbols.size()]);
    }
    return screen;
}

int countOf(const Screen& screen, std::string_view symbol) {
    int count = 0;
    for (const auto& reel : screen) count += int(std::ranges::count(reel, symbol));
    return count;
}

std::optional<Screen> Rules::screenOf(const std::vector<std::string>& wanted) const {
    if (wanted.size() != rows) return {};
    Screen screen(strips.size());
    for (const std::string& row : wanted) {
        const auto symbols = StringTools::split(row, ' ');
        if (symbols.size() != strips.size()) return {};
        for (const std::string& symbol : symbols)
            if (!slots::isOn(strips, symbol)) return {};
        for (std::size_t reel = 0; reel < symbols.size(); ++reel) screen[reel].push_back(symbols[reel]);
    }
    return screen;
}

std::vector<std::string> rowsOf(const std::string& reels) {
    std::vector<std::string> rows;
    std::size_t start = reels.find("[[");
    if (start == reels.npos) return rows;
    while ((start = reels.find('[', start + 1)) != reels.npos) {
        std::string row = reels.substr(start + 1, reels.find(']', start) - start - 1);
        std::replace(row.begin(), row.end(), ',', ' ');
        rows.push_back(row);
    }
    return rows;
}

// ---- A spin

static void checkScreen(const Rules& rules, const Screen& screen) {
    if (screen.size() != rules.strips.size())
        rt::fail(0, "the result has " + std::to_string(screen.size()) + " reels instead of " +
                        std::to_string(rules.strips.size()));
    for (const auto& reel : screen) {
        if (reel.size() != rules.rows)
            rt::fail(0, "a reel shows " + std::to_string(reel.size()) + " rows instead of " +
                            std::to_string(rules.rows));
        for (const std::string& symbol : reel)
            if (!slots::isOn(rules.strips, symbol)) rt::fail(0, "no strip has the symbol '" + symbol + "'");
    }
}

static void checkWin(const Rules& rules, const Screen& screen, const Win& win) {
    auto fail = [&](const std::string& fault) {
        rt::fail(0, "a win of type " + win.type + " with the symbol '" + win.symbol + "' " + fault);
    };
    const int reels = int(screen.size()), shown = countOf(screen, win.symbol);
    const bool isLine = win.type == "PayLine", isScatter = win.type == "Scatter";
    if (!std::isfinite(win.coins) || win.coins < 0) fail("pays " + rt::numberText(win.coins));
    if (!win.symbol.empty() && !slots::isOn(rules.strips, win.symbol)) fail("is impossible: no strip has it");
    if (isLine && (win.line < 1 || win.line > rules.lines))
        fail("is on line " + std::to_string(win.line) + " of " + std::to_string(rules.lines));
    if ((isLine && win.count > reels) || (isScatter && win.count > shown))
        fail("has the count " + std::to_string(win.count) + ", but at most " +
             std::to_string(isLine ? reels : shown) + " are possible");
    for (const auto [reel, row] : win.cells)
        if (reel < 0 || reel >= reels || row < 0 || row >= int(rules.rows))
            fail("has a cell outside of the reels: " + std::to_string(reel) + ", " + std::to_string(row));
}

Spin Rules::spin(const Screen& screen, const Bet& bet) const {
    try {
        Spin spin = play(screen, bet);
        checkScreen(*this, spin.screen);
        for (const Win& win : spin.wins) checkWin(*this, spin.screen, win);
        if (spin.multiplier < 1) rt::fail(0, "the multiplier is " + std::to_string(spin.multiplier));
        if (spin.spinsAdded < 0) rt::fail(0, "it adds " + std::to_string(spin.spinsAdded) + " free spins");
        if (spin.spinsAdded && spin.wins.empty() && !bet.isFree())
            rt::fail(0, "it starts free spins without a win, so the player can't see them begin");
        return spin;
    } catch (const std::exception& error) {
        const std::string file = source.file_name();
        rt::fail(0, file.substr(file.rfind("server/")) + ": " + error.what());
    }
}

Returns measure(const Rules& rules, int spins) {
    std::mt19937_64 generator;
    const Random random = [&](std::uint64_t below) { return generator() % below; };
    const double stake = rules.stakes.front();
    Returns sum{};
    Round round;
    int bets = 0;
    while (spins-- > 0) {
        const bool isFree = round.remaining > 0;
        const Spin spin = rules.spin(rules.draw(random), {stake, isFree ? round : Round(), random});
        round = round.after(spin);
        (isFree ? sum.free : sum.paid) += spin.gross() / stake;
        if (isFree) continue;
        ++bets;
        sum.wins += !spin.wins.empty();
        sum.rounds += spin.spinsAdded > 0;
    }
    return {sum.paid / bets, sum.free / bets, sum.wins / bets, sum.rounds / bets};
}

void tryOut(const Rules& rules) {
    constexpr int SPINS = 500;
    static std::set<const Rules*> s_tried;
    if (s_tried.contains(&rules)) return;
    measure(rules, SPINS);
    s_tried.insert(&rules);
}

// ---- Answers

double Spin::gross() const {
    double sum = 0;
    for (const Win& win : wins) sum += win.coins * multiplier;
    return sum;
}

Round Round::after(const Spin& spin) const {
    if (!remaining) return {.remaining = spin.spinsAdded, .kept = spin.kept};
    return {remaining - 1 + spin.spinsAdded, won + spin.gross(), played + 1, spin.multiplier, spin.kept};
}

std::string element(const char* name, const std::string& content) {
    return "<" + std::string(name) + ">" + content + "</" + name + ">";
}
std::string element(const char* name, double number) {
    return element(name, rt::numberText(number));
}

static std::string roundElements(const Round& round) {
    return element("FreeSpinsRemaining", round.remaining) + element("AccumulativeWin", round.won) +
           element("Multiplier", round.multiplier);
}

static std::string winElement(const Win& win, const Spin& spin) {
    std::string more, cells;
    if (!win.symbol.empty()) more += element("Symbol", win.symbol);
    if (win.line) more += element("PayLine", win.line);
    if (win.count) more += element("Count", win.count);
    for (const auto [reel, row] : win.cells)
        cells += element("ReelSetSymbolVO",
                         element("Symbol", spin.screen[std::size_t(reel)][std::size_t(row)]) +
                             element("Position", element("ReelIndex", reel) + element("SymbolIndex", row)));
    if (!cells.empty()) more += element("Symbols", cells);
    if (spin.spinsAdded) more += element("BonusGame", "true");
    return element("Win", element("WinType", win.type) + element("Coins", win.coins) +
                              element("Multiplier", spin.multiplier) + more + win.more);
}

std::string spinDocument(const Spin& spin, double stake, const Round& round) {
    std::string reels, wins;
    for (const auto& reel : spin.screen) {
        std::string symbols;
        for (const std::string& symbol : reel) symbols += element("Symbol", symbol);
        reels += element("Reel", element("Symbols", symbols));
    }
    for (const Win& win : spin.wins) wins += winElement(win, spin);
    return element("SpinResult", element("GrossWin", spin.gross()) + element("NetWin", spin.gross() - stake) +
                                     roundElements(round) + element("Reels", reels) + element("Wins", wins) +
                                     spin.more);
}

// A tap on BET MAX spins at once, so high stakes are offered only to players who can afford many of them.
std::string Rules::handshakeDocument(double stake, const Round& round, double purse) const {
    constexpr double ALWAYS_OFFERED = 100'000, SPINS = 50;
    const double highest =
        std::max({ALWAYS_OFFERED, stakes.front(), purse / SPINS, round.remaining ? stake : 0});
    std::string sizes;
    double first = stakes.front();
    for (double size : stakes) {
        if (size > highest) continue;
        sizes += (sizes.empty() ? "" : ",") + rt::numberText(size);
        if (size <= stake) first = size;
    }
    return element("Handshake", element("CoinSizes", sizes) + element("DefaultCoinSize", first) +
                                    element("AvailableBets", 1) + element("CurrentBets", 1) +
                                    roundElements(round));
}

}  // namespace kelo::server
