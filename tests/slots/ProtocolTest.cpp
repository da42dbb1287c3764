#include <cmath>

#include "common/logger/Log.hpp"
#include "kit/LogLines.hpp"
#include "kit/World.hpp"
#include "runtime/value/Json.hpp"
#include "server/Rules.hpp"
#include "slots/canyonrush/Results.hpp"
#include "slots/engine/SlotDataProxy.hpp"
#include "slots/engine/SlotStatesProxy.hpp"

using namespace slots;
using kelo::server::CANYON_RUSH;

namespace {

// A game of three reels and three rows, with three lines: top, middle and diagonally down.
const PayTable LINES{.betLines = {{0, 0, 0}, {1, 1, 1}, {0, 1, 2}}, .payouts = {{"A", {0, 0, 20}}}};

Ref<SpinResponseVO> spin(const std::string& wins, const std::string& amounts = "",
                         const PayTable& table = LINES) {
    auto answer = rt::make<rt::Xml>("<SpinResult>" + amounts + R"(<Reels>
        <Reel><Symbols><Symbol>A</Symbol><Symbol>S</Symbol><Symbol>K</Symbol></Symbols></Reel>
        <Reel><Symbols><Symbol>A</Symbol><Symbol>Q</Symbol><Symbol>S</Symbol></Symbols></Reel>
        <Reel><Symbols><Symbol>A</Symbol><Symbol>Q</Symbol><Symbol>J</Symbol></Symbols></Reel></Reels><Wins>)" +
                                    wins + "</Wins></SpinResult>");
    return ResponseReader(table).readSpin(answer->root());
}

std::string placesOf(const WinVO& win) {
    std::string places;
    for (const SymbolVO& symbol : win.symbols)
        places +=
            symbol.symbolName + std::to_string(symbol.reelIndex) + std::to_string(symbol.symbolIndex) + " ";
    return places;
}

}  // namespace

TEST(SpinProtocol, EveryWinHasItsSymbolsWhateverTheServerSends) {
    kit::World world;
    const std::pair<const char*, const char*> cases[] = {
        {"<WinType>PayLine</WinType><PayLine>1</PayLine><Count>3</Count><Direction>FROM_LEFT</Direction>",
         "A00 A10 A20 "},
        {"<WinType>PayLine</WinType><PayLine>3</PayLine><Count>2</Count>", "A00 Q11 "},
        {"<WinType>PayLine</WinType><PayLine>3</PayLine><Count>2</Count><Direction>FROM_RIGHT</Direction>",
         "J22 Q11 "},
        {"<WinType>PayLine</WinType><PayLine>9</PayLine><Count>3</Count>", ""},
        {"<WinType>PayLine</WinType><PayLine>1</PayLine><Count>9</Count>", "A00 A10 A20 "},
        {"<WinType>Scatter</WinType><Symbol>S</Symbol><Count>1</Count>", "S01 "},
        {"<WinType>Scatter</WinType><Symbol>S</Symbol><Count>5</Count>", "S01 S12 "},
        {"<WinType>AllPays</WinType><Symbols><ReelSetSymbolVO><Symbol>K</Symbol><Position><ReelIndex>0</"
         "ReelIndex>"
         "<SymbolIndex>2</SymbolIndex></Position></ReelSetSymbolVO><ReelSetSymbolVO><Symbol>K</"
         "Symbol><Position>"
         "<ReelIndex>7</ReelIndex><SymbolIndex>0</SymbolIndex></Position></ReelSetSymbolVO></Symbols>",
         "K02 "},
        {"<WinType>Pick</WinType>", ""}};
    for (auto [win, places] : cases) {
        auto result = spin("<Win><Coins>250</Coins>" + std::string(win) + "</Win>");
        ASSERT_EQ(result->wins.size(), 1u) << win;
        EXPECT_EQ(placesOf(*result->wins[0]), places) << win;
        EXPECT_EQ(result->wins[0]->numberOfCoins, 2.5) << win;
    }
}

TEST(SpinProtocol, WhatAnAnswerSaysTwiceIsNoNumber) {
    kit::World world;
    const std::string twice =
        "<GrossWin>500</GrossWin><GrossWin>100</GrossWin><NetWin>50</NetWin>"
        "<FreeSpinsRemaining>3</FreeSpinsRemaining><FreeSpinsRemaining>4</FreeSpinsRemaining>";
    auto result = spin("<Win><Coins>250</Coins><Coins>300</Coins></Win>", twice);
    EXPECT_TRUE(std::isnan(result->grossWin) && std::isnan(result->wins[0]->numberOfCoins));
    EXPECT_EQ(result->netWin, 0.5);
    EXPECT_EQ(result->freeSpins.freeSpinsRemaining, 0);
    EXPECT_FALSE(result->isBigWin);
}

TEST(SpinProtocol, ABigWinPaysTenTimesTheWager) {
    kit::World world;
    const std::string line =
        "<Win><WinType>PayLine</WinType><PayLine>1</PayLine><Count>3</Count><Symbol>A</Symbol>";
    struct Case {
        const char *gross, *net, *coins;
        bool isBig;
    };
    for (auto [gross, net, coins, isBig] : {Case{"500", "450", "500", true},
                                            {"500", "449", "500", false},
                                            {"110", "99", "110", true},
                                            {"600", "0", "2000", false},  // 1 coin a line, on three lines
                                            {"15000", "0", "2000", true},
                                            {"0", "0", "0", false}}) {
        auto result = spin(line + "<Coins>" + coins + "</Coins></Win>",
                           std::string("<GrossWin>") + gross + "</GrossWin><NetWin>" + net + "</NetWin>");
        EXPECT_EQ(result->isBigWin, isBig) << gross << " " << net;
    }
}

TEST(SpinProtocol, UnderstandsTheGameThatTheAppCarries) {
    kit::World world;
    auto handshake = ResponseReader().readHandshake(
        rt::make<rt::Xml>(CANYON_RUSH.handshakeDocument(8000, {.remaining = 3, .won = 1200}))->root());
    ASSERT_TRUE(handshake->coinSizes && handshake->betLines);
    EXPECT_EQ(handshake->coinSizes->selectedCoinSize, 80);
    EXPECT_EQ(handshake->coinSizes->availableCoinSizes.back(), 1000);
    EXPECT_EQ(handshake->betLines->availableBetLines, 1);
    EXPECT_EQ(handshake->freeSpins.freeSpinsRemaining, 3);
    EXPECT_EQ(handshake->freeSpins.accumulativeWin, 12);

    auto screen = CANYON_RUSH.screenOf({"S P1 S S A", "J J J J J", "Q Q Q K K", "N T N T N"});
    ASSERT_TRUE(screen);
    auto won = CANYON_RUSH.play(*screen, {4000});
    auto result = ResponseReader().readSpin(rt::make<rt::Xml>(spinDocument(won, 4000, {}))->root());
    EXPECT_EQ(result->reels.size(), 5u);
    EXPECT_EQ(result->scatters.size(), 3u);
    EXPECT_TRUE(result->isBonusGame);
    EXPECT_EQ(result->grossWin * 100, won.gross());
    EXPECT_EQ(result->wins.size(), won.wins.size());
    for (const auto& win : result->wins) EXPECT_FALSE(win->symbols.empty());
}

TEST(SpinProtocol, MultipliesLinesAndInCanyonRushAllWinsLikeTheFirst) {
    kit::World world;
    for (auto [type, total] : {std::pair{"PayLine", 7.5}, {"AllPays", 2.5}})
        EXPECT_EQ(spin("<Win><Coins>250</Coins><Multiplier>3</Multiplier><WinType>" + std::string(type) +
                       "</WinType></Win>")
                      ->wins[0]
                      ->total(),
                  total);
    for (auto [first, total] : {std::pair{"<Multiplier>3</Multiplier>", 6}, {"", 2}}) {
        auto document = rt::make<rt::Xml>(
            "<SpinResult><AccumulativeWin>500</AccumulativeWin><Wins><Win>" + std::string(first) +
            "</Win><Win><Coins>200</Coins><Multiplier>7</Multiplier></Win></Wins></SpinResult>");
        auto result = canyonrush::ResponseReader_canyonrush().readSpin(document->root());
        EXPECT_EQ(result->wins[1]->total(), total);
        EXPECT_EQ(result->freeSpins.accumulativeWin, 5);
    }
}

TEST(SpinProtocol, AHandshakeOffersWhatCanBePlayed) {
    kit::World world;
    auto sizes = [](const char* body) {
        return ResponseReader()
            .readHandshake(rt::make<rt::Xml>(std::string("<Handshake>") + body + "</Handshake>")->root())
            ->coinSizes;
    };
    EXPECT_FALSE(sizes("<CoinSizes>5,10</CoinSizes>"));
    EXPECT_FALSE(sizes("<CoinSizes/><DefaultCoinSize>5</DefaultCoinSize>"));
    EXPECT_FALSE(sizes("<CoinSizes>0,-5,many,,Infinity</CoinSizes><DefaultCoinSize>0</DefaultCoinSize>"));
    EXPECT_EQ(sizes("<CoinSizes>5,10</CoinSizes><DefaultCoinSize>10</DefaultCoinSize>")->selectedCoinSize,
              0.1);
}

TEST(SpinProtocol, TheStakeOutlastsNewCoinSizesAsLongAsItIsOnOffer) {
    kit::World world;
    rt::Core& core = rt::Core::get("SlotFacade");
    auto service = rt::make<SlotRequestService>("canyonrush");
    auto bridge = rt::make<kelo::ICommsBridge>();
    core.provide(service);
    core.add(rt::make<SlotContextProxy>(rt::make<SlotContext>(*rt::make<kelo::SlotLaunch>())));
    core.add(rt::make<SlotDataProxy>());
    core.add(rt::make<SlotStatesProxy>());
    service->setApplicationInitialized();
    service->setCommsBridge(bridge);
    auto& data = core.proxy<SlotDataProxy>();
    auto& states = core.proxy<SlotStatesProxy>();
    auto offer = [&](const std::string& sizes, const std::string& standard) {
        bridge->responder.dispatch(rt::make<rt::Xml>(
            "<Handshake><CoinSizes>" + sizes + "</CoinSizes><DefaultCoinSize>" + standard +
            "</DefaultCoinSize><AvailableBets>1</AvailableBets><CurrentBets>1</CurrentBets></Handshake>"));
        return data.coinSize();
    };
    EXPECT_THROW(bridge->responder.dispatch(rt::make<rt::Xml>("<Handshake/>")), rt::Error);
    bridge->responder.dispatch(rt::make<rt::Xml>("<Events><UpdateCoinSizes/></Events>"));  // too early
    EXPECT_EQ(offer("100,200", "500"), 1) << "there is no earlier bet yet";
    EXPECT_EQ(states.currentState(), SlotGameState::STANDING_BY);
    data.setCoinSize(2);
    states.setCurrentState(SlotGameState::PLAYING_INTRO_REEL_ANIMATIONS);
    EXPECT_EQ(offer("200,300", "300"), 2);
    EXPECT_EQ(offer("300,400", "400"), 4);
    EXPECT_EQ(states.currentState(), SlotGameState::PLAYING_INTRO_REEL_ANIMATIONS) << "the spin goes on";
    bridge->resetGame.dispatch();
    EXPECT_EQ(offer("300,400", "300"), 3);
    EXPECT_EQ(states.currentState(), SlotGameState::STANDING_BY);
    data.setCoinSize(4);
    bridge->resetGame.dispatch();
    kit::LogLines log;
    EXPECT_EQ(offer("300,400", "500"), 4);
    EXPECT_EQ(log.take(), "Invalid coin size :5, as it is not a member of availableCoinsizes:3,4\n");
    rt::Core::remove("SlotFacade");
}

TEST(SpinProtocol, SpinsGoOutAsTheServerCounts) {
    kit::World world;
    auto text = [](const SpinRequest& spin) { return rt::json::write(spinRequest("canyonrush", spin)); };
    EXPECT_EQ(text({.betLines = 3, .maxBetLines = 5, .coinSize = 0.07}),
              R"({"gameSkin":"canyonrush","event":"Spin","coinSize":7,"numberOfCoins":"1,1,1,0,0"})");
    EXPECT_EQ(text({.isFreeSpin = true, .coinSize = 1.1, .result = "A,K;Q,J"}),
              R"({"gameSkin":"canyonrush","event":"FreeSpin","coinSize":110,"numberOfCoins":"1",)"
              R"("result":"[reels: [[A,K],[Q,J]]]"})");
    EXPECT_EQ(text({.coinSize = 1, .custom = rt::Value::map({{"event", "Bonus"}})}),
              R"({"gameSkin":"canyonrush","event":"Bonus","coinSize":100,"numberOfCoins":"1"})");
    EXPECT_EQ(rt::json::write(featureRequest("canyonrush", "Stampede")),
              R"({"gameSkin":"canyonrush","event":"chooseFeature","featureName":"Stampede"})");
    EXPECT_EQ(rt::json::write(bonusGameRequest("canyonrush", rt::Value::map({{"pick", 3}}))),
              R"({"gameSkin":"canyonrush","pick":3})");
}

TEST(SpinProtocol, WinsAreShownAgainAndAgain) {
    kit::World world;
    auto first = rt::make<WinVO>(), second = rt::make<WinVO>();
    WinVoIterator wins({first, second});
    EXPECT_EQ(wins.current(), first);
    EXPECT_EQ(wins.next(), first);
    EXPECT_EQ(wins.next(), second);
    EXPECT_TRUE(wins.isLast());
    EXPECT_EQ(wins.next(), first);
    wins.reset();
    wins.autoReset = false;
    while (wins.hasNext()) wins.next();
    EXPECT_EQ(wins.current(), second);
    EXPECT_THROW(wins.next(), rt::Error);
    EXPECT_EQ(WinVoIterator().next()->numberOfCoins, 0);

    auto line = rt::make<WinningLineVO>();
    line->betLine = 4;
    EXPECT_EQ(WinVoIterator({first, line}).getAllWinningLines(), std::vector{4});
}
