#include "server/CanyonRush.hpp"

#include <algorithm>
#include <sstream>

#include "runtime/value/Number.hpp"
#include "slots/canyonrush/Strips.hpp"

namespace kelo::server::canyonrush {

namespace {

constexpr std::array NAMES{"P1", "P2", "P3", "P4", "A", "K", "Q", "J", "T", "N", "S", "W"};

// In fortieths of the stake, for two to five reels. The scatter counts anywhere.
constexpr int PAYS[][4] = {
    {50, 200, 250, 300}, {20, 150, 200, 250}, {20, 100, 150, 200}, {0, 50, 100, 150},
    {0, 25, 75, 125},    {0, 15, 50, 100},    {0, 15, 50, 100},    {0, 15, 50, 100},
    {0, 15, 25, 100},    {0, 5, 25, 100},     {0, 80, 400, 800},
};
constexpr int FREE_SPINS[] = {0, 0, 0, 7, 15, 20}, MORE_FREE_SPINS[] = {0, 0, 5, 7, 15, 20};

std::optional<Symbol> symbolOf(std::string_view name) {
    auto found = std::find(NAMES.begin(), NAMES.end(), name);
    if (found == NAMES.end()) return {};
    return Symbol(found - NAMES.begin());
}

std::vector<Symbol> symbolsOf(const std::string& text) {
    std::vector<Symbol> symbols;
    std::istringstream names(text);
    for (std::string name; names >> name;) {
        auto symbol = symbolOf(name);
        if (!symbol) return {};
        symbols.push_back(*symbol);
    }
    return symbols;
}

// The longest run of neighbouring reels, from the first, that show the symbol or a wild.
std::optional<Win> waysOf(const Screen& screen, Symbol symbol, double stake) {
    Win win{symbol, 0, {}};
    int reels = 0, ways = 1;
    for (; reels < 5; ++reels) {
        int matches = 0;
        for (int row = 0; row < 4; ++row) {
            if (screen[reels][row] != symbol && screen[reels][row] != W) continue;
            win.cells.push_back({reels, row});
            ++matches;
        }
        if (!matches) break;
        ways *= matches;
    }
    if (reels < 2 || !PAYS[symbol][reels - 2]) return {};
    win.coins = PAYS[symbol][reels - 2] * ways * stake / 40;
    return win;
}

int countOf(const Screen& screen, Symbol symbol) {
    int count = 0;
    for (const auto& reel : screen) count += int(std::count(reel.begin(), reel.end(), symbol));
    return count;
}

std::string element(const char* name, const std::string& content) {
    return "<" + std::string(name) + ">" + content + "</" + name + ">";
}
std::string element(const char* name, double number) {
    return element(name, rt::numberText(number));
}

std::string reelsElement(const Screen& screen) {
    std::string reels;
    for (const auto& reel : screen) {
        std::string symbols;
        for (Symbol symbol : reel) symbols += element("Symbol", NAMES[symbol]);
        reels += element("Reel", element("Symbols", symbols));
    }
    return element("Reels", reels);
}

std::string winElement(const Win& win, const Spin& spin) {
    std::string amounts = element("Coins", win.coins) + element("Multiplier", spin.multiplier);
    if (win.symbol == S)
        return element("Win", element("WinType", "Scatter") + amounts + element("BonusGame", "true") +
                                  element("Symbol", "S") + element("Count", win.count));
    std::string cells;
    for (auto [reel, row] : win.cells)
        cells += element("ReelSetSymbolVO",
                         element("Symbol", NAMES[spin.screen[reel][row]]) +
                             element("Position", element("ReelIndex", reel) + element("SymbolIndex", row)));
    return element("Win", element("WinType", "AllPays") + amounts + element("Symbol", NAMES[win.symbol]) +
                              element("Symbols", cells));
}

}  // namespace

Screen drawScreen(const Random& random) {
    static const std::array<std::vector<Symbol>, 5> strips = [] {
        std::array<std::vector<Symbol>, 5> all;
        std::ranges::transform(::canyonrush::STRIPS, all.begin(), symbolsOf);
        return all;
    }();
    Screen screen;
    for (int reel = 0; reel < 5; ++reel) {
        std::size_t stop = random(strips[reel].size());
        for (Symbol& symbol : screen[reel]) symbol = strips[reel][stop++ % strips[reel].size()];
    }
    return screen;
}

std::optional<Screen> screenOf(const std::vector<std::string>& rows) {
    if (rows.size() != 4) return {};
    Screen screen;
    for (int row = 0; row < 4; ++row) {
        std::vector<Symbol> symbols = symbolsOf(rows[row]);
        if (symbols.size() != 5) return {};
        for (int reel = 0; reel < 5; ++reel) screen[reel][row] = symbols[reel];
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

Spin evaluate(const Screen& screen, double stake, bool isFree, const std::function<int()>& drawMultiplier) {
    Spin spin{.screen = screen};
    for (int reel = 0; reel < 5 && isFree; ++reel)
        for (int row = 0; row < 4; ++row)
            if (screen[reel][row] == W) spin.wilds.push_back({drawMultiplier(), {reel, row}});
    for (const Wild& wild : spin.wilds) spin.multiplier *= wild.multiplier;

    for (int symbol = P1; symbol <= N; ++symbol)
        if (auto win = waysOf(screen, Symbol(symbol), stake)) spin.wins.push_back(*win);
    // They are shown in turn.
    std::stable_sort(spin.wins.begin(), spin.wins.end(),
                     [](const Win& one, const Win& other) { return one.coins > other.coins; });

    int scatters = std::min(countOf(screen, S), 5);
    spin.spinsAdded = (isFree ? MORE_FREE_SPINS : FREE_SPINS)[scatters];
    // In free spins a paid scatter would be shown without the multiplier, so it pays in spins alone.
    if (spin.spinsAdded)
        spin.wins.push_back({S, isFree ? 0 : PAYS[S][scatters - 2] * stake / 40, {}, scatters});

    for (const Win& win : spin.wins) spin.gross += win.coins * spin.multiplier;
    return spin;
}

std::string spinDocument(const Spin& spin, double stake, const Round& round) {
    std::string wins, wilds;
    for (const Win& win : spin.wins) wins += winElement(win, spin);
    for (auto [multiplier, cell] : spin.wilds)
        wilds += element("WildMultiplier", element("Multiplier", multiplier) + element("Row", cell.row + 1) +
                                               element("Column", cell.reel + 1));
    return element("SpinResult", element("GrossWin", spin.gross) + element("NetWin", spin.gross - stake) +
                                     element("FreeSpinsRemaining", round.remaining) +
                                     element("AccumulativeWin", round.won) +
                                     element("Multiplier", spin.multiplier) + reelsElement(spin.screen) +
                                     element("Wins", wins) + element("WildMultipliers", wilds));
}

std::string handshakeDocument(double stake, const Round& round) {
    std::string stakes;
    for (int size : STAKES) stakes += (stakes.empty() ? "" : ",") + std::to_string(size);
    return element("Handshake", element("CoinSizes", stakes) + element("DefaultCoinSize", stake) +
                                    element("AvailableBets", "1") + element("CurrentBets", "1") +
                                    element("FreeSpinsRemaining", round.remaining) +
                                    element("AccumulativeWin", round.won) + element("Multiplier", 1));
}

}  // namespace kelo::server::canyonrush
