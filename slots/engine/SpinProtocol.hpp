#pragma once
#include <map>

#include "runtime/value/Value.hpp"
#include "runtime/value/Xml.hpp"
#include "slots/engine/SpinResult.hpp"

// The words in which games and the slot server talk: maps of values go out, XML comes back. The server counts in
// hundredths of a coin.
//
//     <Handshake>                                   <SpinResult>
//       <CoinSizes>100,500</CoinSizes>                <GrossWin>500</GrossWin> <NetWin>400</NetWin>
//       <DefaultCoinSize>100</DefaultCoinSize>        <Reels><Reel><Symbols><Symbol>A</Symbol>...</Reels>
//       <AvailableBets>1</AvailableBets>              <Wins><Win><WinType>...</WinType><Coins>500</Coins>
//       <CurrentBets>1</CurrentBets>                        <Multiplier>1</Multiplier>...</Win></Wins>
//     </Handshake>                                  </SpinResult>
//
// Both may tell of free spins: FreeSpinsRemaining, AccumulativeWin and Multiplier. The Multiplier of a win counts for
// lines; a game's own reader may let it count for others. A win is one of these:
//
//     PayLine   PayLine, from 1, Symbol, Count and, if it counts from there, Direction: FROM_RIGHT. The reader's table
//               says where the line runs
//     AllPays   Symbols, each a ReelSetSymbolVO with Symbol and Position: ReelIndex and SymbolIndex, from 0
//     Scatter   Symbol and Count; BonusGame is "true" when it has won free spins

namespace slots {

// What a game's rules say that an answer alone doesn't.
struct PayTable {
    std::vector<std::vector<int>> betLines;              // for each line the row on each reel
    std::map<std::string, std::vector<double>> payouts;  // for 1, 2, 3 ... symbols, in bets of a line
};

// What a child says: 0 when it is absent, and no number (as an integer 0) when it occurs more than once.
double numberIn(const rt::Xml::Node& parent, std::string_view child);
int integerIn(const rt::Xml::Node& parent, std::string_view child);

// Reads the answers. A game derives from it to read more, or to choose the reels that are worth some suspense.
class ResponseReader {
public:
    explicit ResponseReader(PayTable table = {}) : _table(std::move(table)) {}
    virtual ~ResponseReader() = default;

    Ref<HandshakeResponseVO> readHandshake(const rt::Xml::Node& answer) const;
    virtual Ref<SpinResponseVO> readSpin(const rt::Xml::Node& answer) const;

protected:
    virtual Ref<SpinResponseVO> makeSpin(const rt::Xml::Node&) const { return rt::make<SpinResponseVO>(); }
    virtual bool hasFreeSpins(const rt::Xml::Node& answer) const;
    virtual Ref<WinVO> readOtherWin(const rt::Xml::Node& win, const std::vector<ReelVO>& reels) const;
    virtual std::vector<int> anticipationReels(const std::vector<ReelVO>&) const { return {}; }
    virtual std::string scatterSymbol() const { return "S"; }

    static double amount(const rt::Xml::Node& parent, std::string_view name);  // in coins

private:
    Ref<WinVO> readWin(const rt::Xml::Node& win, const std::vector<ReelVO>& reels) const;
    Ref<WinVO> readLine(const rt::Xml::Node& win, const std::vector<ReelVO>& reels) const;
    bool isBig(const SpinResponseVO& spin) const;
    double wagerOf(const SpinResponseVO& spin) const;

    const PayTable _table;
};

struct SpinRequest {
    bool isFreeSpin = false;
    int betLines = 1, maxBetLines = 1;
    double coinSize = 0;
    std::string result = {};  // the screen that a tester wants: its rows, "A,K,Q;J,T,N"
    rt::Value custom = {};    // further fields, which replace those of the same name
};

rt::Value handshakeRequest(const std::string& gameSkin);  // also for new coin sizes
rt::Value spinRequest(const std::string& gameSkin, const SpinRequest& spin);
rt::Value featureRequest(const std::string& gameSkin,
                         const std::string& featureName);  // the player has chosen it
rt::Value bonusGameRequest(const std::string& gameSkin,
                           const rt::Value& fields);  // in the bonus game's words

}  // namespace slots
