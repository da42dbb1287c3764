#pragma once
#include <limits>
#include <optional>
#include <string>
#include <vector>

#include "runtime/object/Object.hpp"

// The server's responses, as records for the game's views. A ResponseReader makes them. Amounts are in coins. Reels
// and rows count from 0, and row 0 is at the top. A game that reads more than this derives its own records.

namespace slots {

using rt::Ref;

struct SymbolVO {
    int reelIndex = 0, symbolIndex = 0;
    std::string symbolName;
    bool operator==(const SymbolVO&) const = default;
};

struct ReelVO {
    std::vector<SymbolVO> symbols;  // the visible ones, from the top
};

// One win of a spin, and the symbols that form it.
struct WinVO : rt::Object {
    double numberOfCoins = 0;
    double multiplier = 1;
    std::vector<SymbolVO> symbols;

    double total() const { return numberOfCoins * multiplier; }
};

struct WinningLineVO final : WinVO {
    int betLine = 0;
    std::string symbolName;
    bool isFromRight = false;
};

struct AllPaysWinVO final : WinVO {};
struct ScatterWinVO final : WinVO {};

// The next three records are for games that let the player pick a prize. The coins of such a win are shown in the
// control bar's text, not on the reels.
struct PickVO {
    std::string type;
    double numberOfCoins = 0;
};

struct PickBonusRoundVO {
    std::vector<int> pickIndexes;
    std::vector<PickVO> pickOptions;
};

struct PickBonusVO : WinVO {
    std::string type;
    std::vector<PickBonusRoundVO> pickBonusRounds;
};

struct FreeSpinsVO {
    int freeSpinsRemaining = 0;
    double accumulativeWin = 0;  // won in this round so far
    double multiplier = 1;
};

struct CoinSizesVO {
    double selectedCoinSize = 0;
    std::vector<double> availableCoinSizes;  // the last is the largest; never empty
};

struct BetLinesVO {
    int selectedBetLines = 0, availableBetLines = 0;
};

struct HandshakeResponseVO : rt::Object {
    FreeSpinsVO freeSpins;
    std::optional<CoinSizesVO> coinSizes;
    std::optional<BetLinesVO> betLines;
};

struct SpinResponseVO : rt::Object {
    FreeSpinsVO freeSpins;            // the state after this spin
    double grossWin = 0, netWin = 0;  // what was paid, and the same less the wager
    double wager = 0;                 // also of a free spin; 0 if the answer doesn't tell it
    std::vector<ReelVO> reels;
    std::vector<int> anticipationReels;  // reels that stop later, for suspense
    std::vector<Ref<WinVO>> wins;        // in the order in which they are shown
    std::vector<SymbolVO> scatters;
    bool isBigWin = false, isBonusGame = false;

    bool isWinningSpin() const { return !wins.empty(); }
};

// Goes through the wins of a spin. After the last win it starts again, unless `autoReset` is false. For a spin
// without wins, next() and current() return an empty record.
class WinVoIterator {
public:
    explicit WinVoIterator(std::vector<Ref<WinVO>> wins = {}) : _wins(std::move(wins)) {}

    Ref<WinVO> next();
    bool hasNext() const { return autoReset || !isLast(); }
    Ref<WinVO> current() const;
    const Ref<WinVO>& getWinByIndex(std::size_t index) const;
    std::size_t totalWins() const { return _wins.size(); }
    bool isLast() const { return _shown == _wins.size(); }  // every win has been returned
    std::vector<int> getAllWinningLines() const;
    void reset() { _shown = 0; }

    bool autoReset = true;

private:
    std::vector<Ref<WinVO>> _wins;
    std::size_t _shown = 0;  // how many wins this pass has returned
};

}  // namespace slots
