#include "Client.hpp"
#include "server/CanyonRush.hpp"

using namespace kelo;
using namespace kelo::server;

class GameTest : public testing::Test {
protected:
    GameTest() { ada.signIn(); }
    double coins() { return ada.profile().Coins; }

    kit::World world;
    Ref<Operator> server = rt::make<Operator>(Operator::Options());
    Client ada{*server};
};

TEST_F(GameTest, PaysWhatTheScreenShows) {
    struct Case {
        int seed;
        double gross;
        int freeSpins;
    };
    for (auto [seed, gross, freeSpins] :
         {Case{1, 0, 0}, {3, 0, 0}, {6, 0, 0}, {7, 50000, 0}, {347, 8000, 7}, {3134, 40000, 15}}) {
        auto own = rt::make<Operator>(Operator::Options{.seed = std::uint64_t(seed)});
        Client player{*own};
        player.signIn();
        auto result = player.play("Spin");
        EXPECT_EQ(result->GrossWin, gross) << seed;
        EXPECT_EQ(int(result->FreeSpinsRemaining), freeSpins) << seed;
        EXPECT_EQ(result->NewCoins, 1'000'000 - 4000 + gross + (freeSpins ? 50000 : 0)) << seed;
        EXPECT_EQ(result->IsWinningSpin, result->RawResponse.find("<Win>") != std::string::npos) << seed;
    }
}

TEST_F(GameTest, PlaysARoundOfFreeSpins) {
    server->seed(347);
    ada.play("Spin");
    EXPECT_NE(ada.play<GameEventResult>("Handshake")
                  ->RawResponse.find("<FreeSpinsRemaining>7</FreeSpinsRemaining>"),
              std::string::npos);
    double before = coins();
    EXPECT_EQ(ada.play("Spin")->ErrorCode, 7301);
    EXPECT_EQ(coins(), before);

    for (int i = 0; i < 4; ++i) ada.play("FreeSpin");
    auto fifth = ada.play("FreeSpin");
    EXPECT_EQ(fifth->GrossWin, 15000);
    EXPECT_EQ(fifth->FreeSpinsRemaining, 9u);
    EXPECT_NE(
        fifth->RawResponse.find("<WildMultipliers><WildMultiplier><Multiplier>2</Multiplier><Row>2</Row>"
                                "<Column>3</Column></WildMultiplier></WildMultipliers>"),
        std::string::npos);
    while (ada.play("FreeSpin")->FreeSpinsRemaining) {}
    EXPECT_EQ(ada.play("FreeSpin")->ErrorCode, 7301);
}

TEST_F(GameTest, CountsACallOnce) {
    auto first = ada.play("Spin", 4000, "call-1");
    double after = coins();
    EXPECT_EQ(ada.play("Spin", 4000, "call-1")->RawResponse, first->RawResponse);
    EXPECT_EQ(coins(), after);
    ada.play("Spin", 4000, "call-2");
    EXPECT_NE(coins(), after);
}

TEST_F(GameTest, RefusesWhatChangesNothing) {
    ada.profile().Coins = 7000;
    EXPECT_EQ(ada.play("Spin", 8000)->ErrorCode, 7200);
    EXPECT_EQ(ada.play("Spin", 4001)->ErrorCode, 7301);
    EXPECT_EQ(ada.play("Spin", 4000, "", "elsewhere")->ErrorCode, 7300);
    EXPECT_EQ(coins(), 7000);
}

TEST_F(GameTest, AnnouncesALevelWithItsBonus) {
    ada.profile().Xp = 960;
    ada.profile().Coins = 900'000;
    server->forceScreen({"A K Q J T", "A K Q J T", "A K Q J T", "A K Q J T"});
    auto result = ada.play("Spin");
    EXPECT_EQ(result->NewXp, 1000);
    EXPECT_EQ(result->NewCoins, 916'000);
    EXPECT_EQ(result->LevelUpDetails->NewLevel, 2u);
    EXPECT_EQ(result->LevelUpDetails->BonusCoins, 20000);
}

TEST_F(GameTest, EvaluatesWildsAndScatters) {
    struct Case {
        bool isFree;
        double gross;
        int spins;
        std::vector<std::string> rows;
    };
    const std::vector<std::string> wilds{"A N A K T", "N A W T Q", "P4 Q W J N", "K J T P3 P4"},
        twoScatters{"S J K Q T", "N S T P4 P3", "P4 P3 J N N", "Q K P1 P2 P2"},
        sixScatters{"S S S S S", "S J T N Q", "N K P1 Q P3", "P1 P2 J P4 K"};
    for (const Case& known :
         {Case{false, 8500, 0, wilds}, Case{true, 6 * 8500, 0, wilds}, Case{false, 0, 0, twoScatters},
          Case{true, 0, 5, twoScatters}, Case{false, 80000, 20, sixScatters}}) {
        int multiplier = 1;
        auto spin = canyonrush::evaluate(*canyonrush::screenOf(known.rows), 4000, known.isFree,
                                         [&] { return ++multiplier; });
        EXPECT_EQ(spin.gross, known.gross) << known.rows[0];
        EXPECT_EQ(spin.spinsAdded, known.spins) << known.rows[0];
    }
    EXPECT_FALSE(canyonrush::screenOf(canyonrush::rowsOf("[reels: [[P1,S,Q,N,P1],[P1,S,Q,N,X]]]")));
    EXPECT_TRUE(canyonrush::screenOf(
        canyonrush::rowsOf("[reels: [[P1,S,Q,N,P1],[A,A,A,A,A],[K,K,K,K,K],[N,N,N,N,N]]]")));
}

TEST_F(GameTest, ReturnsWhatItPromises) {
    std::mt19937_64 generator(5);
    auto random = [&](std::uint64_t below) { return generator() % below; };
    auto multiplier = [&] { return int(random(2)) + 2; };
    constexpr int SPINS = 300'000;
    double won = 0;
    for (int i = 0; i < SPINS; ++i) {
        canyonrush::Spin spin = canyonrush::evaluate(canyonrush::drawScreen(random), 40, false, multiplier);
        won += spin.gross;
        for (int left = spin.spinsAdded; left--;) {
            canyonrush::Spin free =
                canyonrush::evaluate(canyonrush::drawScreen(random), 40, true, multiplier);
            won += free.gross;
            left += free.spinsAdded;
        }
    }
    EXPECT_NEAR(won / (40. * SPINS), 0.974, 0.03);
}
