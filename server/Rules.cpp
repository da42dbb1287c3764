#include "server/Rules.hpp"

#include <algorithm>

#include "common/utils/Text.hpp"
#include "runtime/value/Number.hpp"
#include "server/SampleData.hpp"

namespace kelo::server {

const Rules& rulesOf(std::string_view slot) {
    for (const Rules* rules : {&CANYON_RUSH})
        if (rules->slot == slot) return *rules;
    const Machine* machine = machineOf(slot);
    return machine && machine->has("highlimit") ? HIGH_LIMIT : CLASSIC;
}

// ---- The reels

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

static bool isOn(std::span<const char* const> strips, const std::string& symbol) {
    return std::ranges::any_of(strips, [&](const std::string& strip) {
        return (' ' + strip + ' ').find(' ' + symbol + ' ') != strip.npos;
    });
}

std::optional<Screen> Rules::screenOf(const std::vector<std::string>& wanted) const {
    if (wanted.size() != rows) return {};
    Screen screen(strips.size());
    for (const std::string& row : wanted) {
        const auto symbols = StringTools::split(row, ' ');
        if (symbols.size() != strips.size()) return {};
        for (const std::string& symbol : symbols)
            if (!isOn(strips, symbol)) return {};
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

// ---- Answers

double Spin::gross() const {
    double sum = 0;
    for (const Win& win : wins) sum += win.coins * multiplier;
    return sum;
}

std::string element(const char* name, const std::string& content) {
    return "<" + std::string(name) + ">" + content + "</" + name + ">";
}
std::string element(const char* name, double number) {
    return element(name, rt::numberText(number));
}

static std::string roundElements(const Round& round, int multiplier) {
    return element("FreeSpinsRemaining", round.remaining) + element("AccumulativeWin", round.won) +
           element("Multiplier", multiplier);
}

std::string spinDocument(const Spin& spin, double stake, const Round& round) {
    std::string reels, wins;
    for (const auto& reel : spin.screen) {
        std::string symbols;
        for (const std::string& symbol : reel) symbols += element("Symbol", symbol);
        reels += element("Reel", element("Symbols", symbols));
    }
    for (const Win& win : spin.wins)
        wins += element("Win", element("WinType", win.type) + element("Coins", win.coins) +
                                   element("Multiplier", spin.multiplier) + win.more);
    return element("SpinResult", element("GrossWin", spin.gross()) + element("NetWin", spin.gross() - stake) +
                                     roundElements(round, spin.multiplier) + element("Reels", reels) +
                                     element("Wins", wins) + spin.more);
}

// A tap on BET MAX spins at once, so high stakes are offered only to players who can afford many of them.
std::string Rules::handshakeDocument(double stake, const Round& round, double purse) const {
    constexpr double ALWAYS_OFFERED = 100'000, SPINS = 50;
    std::string sizes;
    for (double size : stakes)
        if (size <= std::max(ALWAYS_OFFERED, stake) || SPINS * size <= purse)
            sizes += (sizes.empty() ? "" : ",") + rt::numberText(size);
    return element("Handshake", element("CoinSizes", sizes) + element("DefaultCoinSize", stake) +
                                    element("AvailableBets", 1) + element("CurrentBets", 1) +
                                    roundElements(round, 1));
}

}  // namespace kelo::server
