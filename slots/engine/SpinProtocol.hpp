#pragma once
#include <map>

#include "runtime/value/Value.hpp"
#include "runtime/value/Xml.hpp"
#include "slots/engine/SpinResult.hpp"

// The protocol between a game and the slot server. Requests are maps of values, responses are XML. All amounts in
// them are in hundredths of a coin.
//
//     <Handshake>                                   <SpinResult>
//       <CoinSizes>100,500</CoinSizes>                <GrossWin>500</GrossWin> <NetWin>400</NetWin>
//       <DefaultCoinSize>100</DefaultCoinSize>        <Reels><Reel><Symbols><Symbol>A</Symbol>...</Reels>
//       <AvailableBets>1</AvailableBets>              <Wins><Win><WinType>...</WinType><Coins>500</Coins>
//       <CurrentBets>1</CurrentBets>                        <Multiplier>1</Multiplier>...</Win></Wins>
//     </Handshake>                                  </SpinResult>
//
// Both may also have the state of free spins: FreeSpinsRemaining, AccumulativeWin and Multiplier. The Multiplier of a
// single win is only read for lines, unless the game's own reader does more. A win whose BonusGame is "true" tells that
// the spin has won free spins. The engine knows these values of WinType, with the elements that belong to them:
//
//     PayLine   PayLine (the line's number, from 1), Symbol and Count. Direction is FROM_RIGHT when the symbols are
//               counted from the right. The reader's PayTable says where the line runs
//     AllPays   Symbols, with a ReelSetSymbolVO for each: Symbol and Position (ReelIndex and SymbolIndex, from 0)
//     Scatter   Symbol and Count

namespace slots {

// The part of a game's rules that is needed to read a response.
struct PayTable {
    std::vector<std::vector<int>> betLines;  // for each line, its row on each reel
    // By symbol: what 1, 2, 3 ... of them pay, as multiples of a line's bet.
    std::map<std::string, std::vector<double>> payouts;
};

// The number in a child element. A missing child counts as 0. A child that occurs more than once gives NaN, or 0 as
// an integer.
double numberIn(const rt::Xml::Node& parent, std::string_view child);
int integerIn(const rt::Xml::Node& parent, std::string_view child);

// Turns the server's responses into records. A game derives from it to read more elements, or to choose the reels
// that stop later for suspense (`anticipationReels()`).
class ResponseReader {
public:
    explicit ResponseReader(PayTable table = {}) : _table(std::move(table)) {}
    virtual ~ResponseReader() = default;

    virtual Ref<HandshakeResponseVO> readHandshake(const rt::Xml::Node& answer) const;
    virtual Ref<SpinResponseVO> readSpin(const rt::Xml::Node& answer) const;

protected:
    // The records, of the game's own kinds if it reads more into them.
    virtual Ref<HandshakeResponseVO> makeHandshake(const rt::Xml::Node&) const {
        return rt::make<HandshakeResponseVO>();
    }
    virtual Ref<SpinResponseVO> makeSpin(const rt::Xml::Node&) const { return rt::make<SpinResponseVO>(); }
    virtual bool hasFreeSpins(const rt::Xml::Node& answer) const;
    virtual Ref<WinVO> readOtherWin(const rt::Xml::Node& win, const std::vector<ReelVO>& reels) const;
    virtual std::vector<int> anticipationReels(const std::vector<ReelVO>&) const { return {}; }
    virtual std::string scatterSymbol() const { return "S"; }

    static double amount(const rt::Xml::Node& parent, std::string_view name);  // converted to coins

private:
    Ref<WinVO> readWin(const rt::Xml::Node& win, const std::vector<ReelVO>& reels) const;
    Ref<WinVO> readLine(const rt::Xml::Node& win, const std::vector<ReelVO>& reels) const;
    static bool isBig(const SpinResponseVO& spin);
    double wagerOf(const SpinResponseVO& spin) const;

    const PayTable _table;
};

struct SpinRequest {
    bool isFreeSpin = false;
    int betLines = 1, maxBetLines = 1;
    double coinSize = 0;
    std::string result = {};  // for testers: the symbols that the spin must show, row by row: "A,K,Q;J,T,N"
    rt::Value custom = {};    // more fields; they replace fields of the same name
};

rt::Value handshakeRequest(const std::string& gameSkin);  // also asks for new coin sizes
rt::Value spinRequest(const std::string& gameSkin, const SpinRequest& spin);
// Sent when the player has chosen a feature, such as a kind of free spins.
rt::Value featureRequest(const std::string& gameSkin, const std::string& featureName);
// The fields are those that the game's bonus game defines.
rt::Value bonusGameRequest(const std::string& gameSkin, const rt::Value& fields);

}  // namespace slots
