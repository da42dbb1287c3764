#include "slots/engine/SpinProtocol.hpp"

#include <cmath>

#include "common/logger/Log.hpp"
#include "common/utils/Text.hpp"
#include "features/slot/CommsBridge.hpp"
#include "runtime/value/Number.hpp"

namespace slots {

namespace {

using Keys = kelo::SlotRequestKeys;
constexpr double HUNDREDTHS = 100;

struct SpinProtocol {};  // gives the logger its name

FreeSpinsVO freeSpinsIn(const rt::Xml::Node& answer) {
    double multiplier = numberIn(answer, "Multiplier"), won = numberIn(answer, "AccumulativeWin");
    return {.freeSpinsRemaining = std::max(integerIn(answer, "FreeSpinsRemaining"), 0),
            .accumulativeWin = std::isnan(won) ? 0 : won / HUNDREDTHS,
            .multiplier = multiplier > 1 ? multiplier : 1};
}

std::vector<ReelVO> readReels(const rt::Xml::Node& reels) {
    std::vector<ReelVO> all;
    for (const rt::Xml::Node& reel : reels.children("Reel")) {
        ReelVO& read = all.emplace_back();
        for (const rt::Xml::Node& symbol : reel.child("Symbols").children("Symbol"))
            read.symbols.push_back({int(all.size()) - 1, int(read.symbols.size()), symbol.text()});
    }
    return all;
}

const SymbolVO* symbolAt(const std::vector<ReelVO>& reels, int reel, int row) {
    if (reel < 0 || reel >= int(reels.size()) || row < 0) return nullptr;
    const auto& symbols = reels[std::size_t(reel)].symbols;
    return row < int(symbols.size()) ? &symbols[std::size_t(row)] : nullptr;
}

std::vector<SymbolVO> symbolsNamed(const std::string& name, const std::vector<ReelVO>& reels) {
    std::vector<SymbolVO> found;
    for (const ReelVO& reel : reels)
        for (const SymbolVO& symbol : reel.symbols)
            if (symbol.symbolName == name) found.push_back(symbol);
    return found;
}

Ref<WinVO> readAllPays(const rt::Xml::Node& win, const std::vector<ReelVO>& reels) {
    auto read = rt::make<AllPaysWinVO>();
    for (const rt::Xml::Node& symbol : win.child("Symbols").children("ReelSetSymbolVO")) {
        rt::Xml::Node place = symbol.child("Position");
        int reel = integerIn(place, "ReelIndex"), row = integerIn(place, "SymbolIndex");
        if (symbolAt(reels, reel, row)) read->symbols.push_back({reel, row, symbol.child("Symbol").text()});
    }
    return read;
}

Ref<WinVO> readScatter(const rt::Xml::Node& win, const std::vector<ReelVO>& reels) {
    auto read = rt::make<ScatterWinVO>();
    read->symbols = symbolsNamed(win.child("Symbol").text(), reels);
    auto count = std::size_t(std::max(0, integerIn(win, "Count")));
    if (count > read->symbols.size())
        kelo::logger<SpinProtocol>().warning("Number of symbols was expected to be " + std::to_string(count) +
                                             ", but got " + std::to_string(read->symbols.size()));
    else
        read->symbols.resize(count);
    return read;
}

}  // namespace

double numberIn(const rt::Xml::Node& parent, std::string_view child) {
    const auto found = parent.children(child);
    if (found.size() > 1) return std::nan("");
    return found.empty() ? 0 : rt::toNumber(found[0].text());
}

int integerIn(const rt::Xml::Node& parent, std::string_view child) {
    return rt::wrapped(numberIn(parent, child));
}

double ResponseReader::amount(const rt::Xml::Node& parent, std::string_view name) {
    return numberIn(parent, name) / HUNDREDTHS;
}

bool ResponseReader::hasFreeSpins(const rt::Xml::Node& answer) const {
    return bool(answer.child("FreeSpinsRemaining"));
}

// ---- Handshakes

Ref<HandshakeResponseVO> ResponseReader::readHandshake(const rt::Xml::Node& answer) const {
    auto handshake = makeHandshake(answer);
    if (hasFreeSpins(answer)) handshake->freeSpins = freeSpinsIn(answer);
    CoinSizesVO read;
    for (const std::string& text : kelo::StringTools::split(answer.child("CoinSizes").text(), ','))
        // Skips sizes that can't be bet.
        if (const double size = rt::toNumber(text); size > 0 && std::isfinite(size))
            read.availableCoinSizes.push_back(size / HUNDREDTHS);
    if (answer.child("DefaultCoinSize") && !read.availableCoinSizes.empty()) {
        read.selectedCoinSize = amount(answer, "DefaultCoinSize");
        handshake->coinSizes = read;
    }
    if (answer.child("AvailableBets") && answer.child("CurrentBets"))
        handshake->betLines = BetLinesVO{.selectedBetLines = integerIn(answer, "CurrentBets"),
                                         .availableBetLines = integerIn(answer, "AvailableBets")};
    return handshake;
}

// ---- Spins

Ref<SpinResponseVO> ResponseReader::readSpin(const rt::Xml::Node& answer) const {
    auto spin = makeSpin(answer);
    if (hasFreeSpins(answer)) spin->freeSpins = freeSpinsIn(answer);
    spin->grossWin = amount(answer, "GrossWin");
    spin->netWin = amount(answer, "NetWin");
    spin->reels = readReels(answer.child("Reels"));
    spin->anticipationReels = anticipationReels(spin->reels);
    for (const rt::Xml::Node& win : answer.child("Wins").children("Win")) {
        spin->isBonusGame = spin->isBonusGame || win.child("BonusGame").text() == "true";
        auto read = readWin(win, spin->reels);
        read->numberOfCoins = amount(win, "Coins");
        spin->wins.push_back(read);
    }
    spin->wager = wagerOf(*spin);
    spin->isBigWin = isBig(*spin);
    spin->scatters = symbolsNamed(scatterSymbol(), spin->reels);
    return spin;
}

Ref<WinVO> ResponseReader::readWin(const rt::Xml::Node& win, const std::vector<ReelVO>& reels) const {
    const std::string type = win.child("WinType").text();
    if (type == "PayLine") return readLine(win, reels);
    if (type == "AllPays") return readAllPays(win, reels);
    if (type == "Scatter") return readScatter(win, reels);
    return readOtherWin(win, reels);
}

// A win of an unknown type still counts as a win, because the player has been paid for it.
Ref<WinVO> ResponseReader::readOtherWin(const rt::Xml::Node&, const std::vector<ReelVO>&) const {
    return rt::make<WinVO>();
}

Ref<WinVO> ResponseReader::readLine(const rt::Xml::Node& win, const std::vector<ReelVO>& reels) const {
    auto line = rt::make<WinningLineVO>();
    line->betLine = std::max(integerIn(win, "PayLine"), 0) - 1;
    line->symbolName = win.child("Symbol").text();
    if (double multiplier = numberIn(win, "Multiplier"); multiplier > 0) line->multiplier = multiplier;
    line->isFromRight = win.child("Direction").text() == "FROM_RIGHT";
    if (line->betLine < 0 || line->betLine >= int(_table.betLines.size())) {
        kelo::logger<SpinProtocol>().warning("A win has no frames: the game's PayTable has no line " +
                                             std::to_string(line->betLine + 1));
        return line;
    }
    const std::vector<int>& rows = _table.betLines[std::size_t(line->betLine)];
    const int count = std::min({integerIn(win, "Count"), int(rows.size()), int(reels.size())});
    for (int i = 0; i < count; ++i) {
        int reel = line->isFromRight ? int(reels.size()) - 1 - i : i;
        if (const SymbolVO* symbol = symbolAt(reels, reel, rows[std::size_t(reel) % rows.size()]))
            line->symbols.push_back(*symbol);
    }
    return line;
}

// Compares whole hundredths of a coin: with floating-point coins, 10 * 0.07 is more than 0.7.
bool ResponseReader::isBig(const SpinResponseVO& spin) {
    constexpr double TIMES = 10;
    const double gross = std::round(spin.grossWin * HUNDREDTHS), wager = std::round(spin.wager * HUNDREDTHS);
    return wager > 0 && gross > 0 && gross >= TIMES * wager;
}

double ResponseReader::wagerOf(const SpinResponseVO& spin) const {
    if (spin.grossWin != 0 && spin.netWin != 0 && spin.grossWin > spin.netWin)
        return spin.grossWin - spin.netWin;
    for (const auto& win : spin.wins) {  // a win's payout tells how much was bet
        if (win->symbols.empty()) continue;
        auto line = win.as<WinningLineVO>();
        auto pays = _table.payouts.find(line ? line->symbolName : win->symbols[0].symbolName);
        std::size_t count = win->symbols.size();
        if (pays == _table.payouts.end() || count > pays->second.size() || pays->second[count - 1] == 0)
            continue;
        if (double bet = win->numberOfCoins / pays->second[count - 1]; bet > 0)
            return bet * double(_table.betLines.size());
    }
    return 0;
}

// ---- Requests

static rt::Value request(const std::string& gameSkin, const char* event) {
    return rt::Value::map({{Keys::GAME_SKIN, gameSkin}, {Keys::EVENT, event}});
}

static rt::Value with(rt::Value request, const rt::Value& fields) {
    for (const rt::Value::Member& field : fields.members()) request.set(field.key, field.value);
    return request;
}

rt::Value handshakeRequest(const std::string& gameSkin) {
    return request(gameSkin, kelo::SlotEventTypes::HANDSHAKE);
}

rt::Value featureRequest(const std::string& gameSkin, const std::string& featureName) {
    return with(request(gameSkin, "chooseFeature"), rt::Value::map({{"featureName", featureName}}));
}

rt::Value bonusGameRequest(const std::string& gameSkin, const rt::Value& fields) {
    return with(rt::Value::map({{Keys::GAME_SKIN, gameSkin}}), fields);
}

static std::string lineFlags(int betLines, int maxBetLines) {
    std::string flags;
    for (int line = 0; line < maxBetLines; ++line)
        flags += std::string(line ? "," : "") + (line < betLines ? "1" : "0");
    return flags;
}

static std::string forcedScreen(const std::string& rows) {
    std::string screen = "[reels: [[";
    for (char letter : rows) letter == ';' ? screen += "],[" : screen += letter;
    return screen + "]]]";
}

rt::Value spinRequest(const std::string& gameSkin, const SpinRequest& spin) {
    constexpr double MILLION = 1e6;  // without rounding, 1.1 coins would be sent as 110.00000000000001
    rt::Value asked = request(gameSkin, spin.isFreeSpin ? "FreeSpin" : kelo::SlotEventTypes::SPIN);
    asked.set(Keys::COIN_SIZE, std::round(spin.coinSize * HUNDREDTHS * MILLION) / MILLION);
    asked.set(Keys::WAGER_LINE, lineFlags(spin.betLines, spin.maxBetLines));
    if (!spin.result.empty()) asked.set(Keys::SPIN_FORCER_RESULT, forcedScreen(spin.result));
    return with(asked, spin.custom);
}

}  // namespace slots
