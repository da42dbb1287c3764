#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

#include "Client.hpp"
#include "common/utils/Text.hpp"
#include "runtime/value/Xml.hpp"
#include "server/Rules.hpp"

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
        EXPECT_EQ(result->NewCoins, 1'000'000 - 4000 + gross) << seed;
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
    EXPECT_NE(ada.play<GameEventResult>("Handshake")->RawResponse.find("<Multiplier>2</Multiplier>"),
              std::string::npos)
        << "who comes back sees it again";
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

TEST_F(GameTest, OpensAMachineToWhoMayPlayIt) {
    struct Case {
        const char* machine;
        std::function<void(Player&)> change;
        int code;
    };
    const auto nothing = [](Player&) {};
    for (const auto& [machine, change, code] :
         {Case{"midnightvault", nothing, 7300},
          {"midnightvault", [](Player& player) { player.profile->Level = 3; }, 0},
          {"dragonbakery", nothing, 7300},
          {"dragonbakery", [](Player& player) { player.unlockedSlots = {"dragonbakery"}; }, 0},
          {"pearlreef", nothing, 7300},
          {"pearlreef", [](Player& player) { player.profile->NumberOfGameDeposits = 1; }, 0},
          {"moonharbour", [](Player& player) { player.unlockedSlots = {"moonharbour"}; }, 7300}}) {
        change(server->player());
        EXPECT_EQ(ada.play("Spin", 4000, "", machine)->ErrorCode, code) << machine;
    }
    auto open = rt::make<Operator>(Operator::Options{.isDebug = true});
    Client tester{*open};
    tester.signIn();
    EXPECT_EQ(tester.play("Spin", 4000, "", "champions")->ErrorCode, 0);
}

TEST_F(GameTest, CountsFeatsForTheMachinesBadges) {
    auto reached = [&] {
        server->forceScreen({"P1 P1 P1 P1 N", "A W K W T", "A K Q J T", "A K Q J T"});
        const auto counts = ada.play("Spin")->NewPlayerAchievements;
        std::string awards;
        for (std::size_t i = 0; i < AWARDS.size(); ++i)
            if (counts[i]) awards += std::string(AWARDS[i].id) + " ";
        return awards;
    };
    server->forceScreen({"HERO A 10 J Q", "HERO HERO WILD WILD K", "CHARM CHARM CHARM 10 J"});
    Client ben{*server, "device-2"};
    ben.signIn();
    const auto small = ben.play("Spin", 4000, "", "frostfox")->NewPlayerAchievements;
    for (const Award& award : AWARDS)
        EXPECT_EQ(small[std::size_t(&award - AWARDS.data())] > 0, award.machine == "frostfox") << award.id;
    EXPECT_EQ(reached(), "CanyonBigWins CanyonBulls CanyonHorseshoes CanyonHugeWins ");
    ada.profile().Level = TROPHY_LEVEL;
    EXPECT_NE(reached().find("FirstStep"), std::string::npos) << "trophies come later";
}

TEST(Awards, AreWonOnceAlsoWhenTheirGoalWasLowered) {
    const Award lowered{"ReelFever", "", Count::spins, 5, 100, 10};
    for (const auto& [before, isWon, after] : {std::tuple{3, false, 4},
                                               {4, true, 10},
                                               {7, true, 10},  // below the former goal
                                               {10, false, 10}}) {
        int count = before;
        EXPECT_EQ(wins(lowered, count, 1), isWon) << before;
        EXPECT_EQ(count, after) << before;
    }
}

TEST_F(GameTest, AnnouncesALevelWithItsBonus) {
    ada.profile().Xp = 960;
    ada.profile().Coins = 900'000;
    server->forceScreen({"A K Q J T", "A K Q J T", "A K Q J T", "A K Q J T"});
    auto result = ada.play("Spin");
    EXPECT_EQ(result->NewXp, 1000);
    EXPECT_EQ(result->NewCoins, 1'096'000);
    EXPECT_EQ(result->LevelUpDetails->NewLevel, 2u);
    EXPECT_EQ(result->LevelUpDetails->BonusCoins, 200'000);
}

TEST_F(GameTest, TakesNoLevelAwayWhenLevelsNeedMoreXp) {
    ada.profile().Level = 5;
    ada.profile().Xp = requiredXp(4);
    ada.signIn();
    EXPECT_FALSE(ada.play("Spin")->LevelUpDetails);
    EXPECT_EQ(ada.profile().Level, 5);
    EXPECT_EQ(ada.profile().Xp, requiredXp(4) + 40) << "worth several levels when they need less again";
}

TEST_F(GameTest, PaysTheBonusOfEachLevelWhenLevelsNeedLessXp) {
    ada.profile().Xp = requiredXp(4);
    const auto details = ada.play("Spin")->LevelUpDetails;
    EXPECT_EQ(details->NewLevel, 4u);
    EXPECT_EQ(details->BonusCoins, levelBonus(2) + levelBonus(3) + levelBonus(4));
}

// Otherwise a patient player could gain for ever: the best machine returns 97.4 % of all bets.
TEST(Levels, GiveBackLittleOfWhatTheyTake) {
    for (unsigned level = 20; level <= levelAt(1e12); ++level)
        EXPECT_LT(levelBonus(level) / 100, 0.025 * (requiredXp(level) - requiredXp(level - 1))) << level;
}

TEST_F(GameTest, OffersHighStakesToThosePlayersWhoCanAffordThem) {
    auto answered = [&](const char* slot, const char* element) {
        auto answer = rt::make<rt::Xml>(ada.play<GameEventResult>("Handshake", 0, "", slot)->RawResponse);
        return answer->root().child(element).text();
    };
    auto offered = [&](const char* slot) { return answered(slot, "CoinSizes"); };
    EXPECT_EQ(offered("starowl"), "4000,8000,20000,40000,100000");
    EXPECT_EQ(offered("penguinexpress"), "4000,20000,100000");
    ada.profile().Coins = 25'000'000;
    EXPECT_EQ(offered("penguinexpress"), "4000,20000,100000,500000");
    EXPECT_EQ(ada.play("Spin", 500'000, "", "penguinexpress")->NewXp, 1000)
        << "no more than at a stake of 1,000";
    for (const auto& [purse, stake] :
         {std::pair{25e6, "500000"}, {24e6, "100000"}, {30e3, "20000"}, {5, "4000"}}) {
        ada.profile().Coins = purse;
        EXPECT_EQ(answered("penguinexpress", "DefaultCoinSize"), stake) << purse;
    }
    EXPECT_EQ(answered("starowl", "DefaultCoinSize"), "4000") << "each machine has its own";
    Rules dear = CLASSIC;
    dear.stakes = {500'000, 2'000'000};
    EXPECT_NE(dear.handshakeDocument(0, {}).find("<CoinSizes>500000</CoinSizes>"), std::string::npos)
        << "without any, the game wouldn't start";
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
        std::uint64_t drawn = 0;  // wilds multiply by two, then by three
        const Bet bet{4000, {.remaining = known.isFree}, [&](std::uint64_t) { return drawn++; }};
        const Spin spin = CANYON_RUSH.play(*CANYON_RUSH.screenOf(known.rows), bet);
        EXPECT_EQ(spin.gross(), known.gross) << known.rows[0];
        EXPECT_EQ(spin.spinsAdded, known.spins) << known.rows[0];
    }
    EXPECT_FALSE(CANYON_RUSH.screenOf({"P1 S Q N P1", "A A A A A", "K K K K K", "N N N N X"}));
    EXPECT_FALSE(CANYON_RUSH.screenOf({"P1 S Q N P1", "A A A A A"}));
}

TEST(Rules, NameWhatIsWrongWithASpin) {
    static Spin s_spin;
    Rules rules = CLASSIC;
    rules.play = [](const Screen&, const Bet&) { return s_spin; };
    const Spin sound{.screen = Screen(5, {"A", "K", "BELL"}),
                     .wins = {{.type = "PayLine", .coins = 100, .symbol = "BELL", .count = 5, .line = 20}}};
    s_spin = sound;
    EXPECT_NO_THROW(rules.spin({}, {}));
    const struct {
        void (*change)(Spin& spin);
        const char* words;
    } CASES[] = {
        {[](Spin& spin) { spin.wins[0].coins = std::nan(""); }, "'BELL' pays NaN"},
        {[](Spin& spin) { spin.wins[0].coins = -5; }, "'BELL' pays -5"},
        {[](Spin& spin) { spin.wins[0].line = 21; }, "'BELL' is on line 21 of 20"},
        {[](Spin& spin) { spin.wins[0].count = 7; }, "'BELL' has the count 7, but at most 5 are possible"},
        {[](Spin& spin) { spin.wins[0].symbol = "BEL"; }, "'BEL' is impossible: no strip has it"},
        {[](Spin& spin) {
             spin.wins.push_back({.type = "AllPays", .cells = {{0, 3}}});
         },
         "cell outside of the reels: 0, 3"},
        {[](Spin& spin) { spin.screen[4].pop_back(); }, "a reel shows 2 rows instead of 3"},
        {[](Spin& spin) { spin.screen[0][0] = "B"; }, "no strip has the symbol 'B'"},
        {[](Spin& spin) { spin.screen.pop_back(); }, "the result has 4 reels instead of 5"},
        {[](Spin& spin) { spin.spinsAdded = -1; }, "it adds -1 free spins"},
        {[](Spin& spin) {
             spin.spinsAdded = 7;
             spin.wins.clear();
         },
         "it starts free spins without a win, so the player can't see them begin"},
    };
    for (const auto& [change, words] : CASES) {
        s_spin = sound;
        change(s_spin);
        try {
            rules.spin({}, {});
            ADD_FAILURE() << words;
        } catch (const rt::Error& error) {
            const std::string text = error.what();
            EXPECT_TRUE(text.starts_with("server/Classic.cpp: ") && text.ends_with(words)) << text;
        }
    }
    rules.play = [](const Screen& screen, const Bet&) { return Spin{.more = screen[0][3]}; };
    EXPECT_THROW(rules.spin(sound.screen, {}), rt::Error) << "a row below the last one";
    EXPECT_THROW(rulesOf("classic"), rt::Error) << "a folder in slots/ that no rules are for";
}

TEST(Rules, AreTriedBeforeAnybodyBets) {
    Rules classic = CLASSIC, canyonRush = CANYON_RUSH, lines = CLASSIC;
    for (Rules* rules : {&classic, &canyonRush}) rules->strips = rules->strips.first(4);  // one too few
    lines.lines = 19;
    for (const Rules* rules : {&classic, &canyonRush, &lines})
        for (int times : {1, 2}) EXPECT_THROW(tryOut(*rules), rt::Error) << times;
}

TEST(Rules, KnowTheRoundSoFar) {
    Rules rules = CANYON_RUSH;
    rules.play = [](const Screen& screen, const Bet& bet) {
        return Spin{.screen = screen,
                    .wins = {{.type = "AllPays", .coins = 10}},
                    .multiplier = 1 + bet.round.played,
                    .spinsAdded = bet.isFree() ? 0 : 3,
                    .kept = std::vector<int>(bet.round.kept.size() + 1)};
    };
    const Screen screen = *rules.screenOf({4, "A K Q J T"});
    Round round;
    std::size_t spins = 0;
    for (const auto& [remaining, won, multiplier] :
         {std::tuple{3, 0, 1}, {2, 10, 1}, {1, 30, 2}, {0, 60, 3}, {3, 0, 1}}) {
        round = round.after(rules.spin(screen, {.round = round}));
        EXPECT_EQ(round.remaining, remaining);
        EXPECT_EQ(round.won, won);
        EXPECT_EQ(round.multiplier, multiplier);
        EXPECT_EQ(round.kept.size(), ++spins);
    }
    EXPECT_DOUBLE_EQ(measure(rules, 9).paid, 10 / rules.stakes[0]) << "a paid spin follows no round";
}

TEST_F(GameTest, PaysNoSpinWhoseRulesAreWrong) {
    server->seed(347);
    ada.play("Spin");
    const double before = coins();
    constexpr std::uint64_t BELOW_ZERO(-3);  // no sound random number
    server->forceScreen({"A N A K T", "N A W T Q", "P4 Q K J N", "K J T P3 P4"}, {BELOW_ZERO});
    const auto refused = ada.play("FreeSpin");
    EXPECT_EQ(refused->ErrorCode, 7301);
    EXPECT_EQ(refused->StatusMessage, "canyonrush: server/CanyonRush.cpp: the multiplier is -1");
    EXPECT_EQ(coins(), before);
    EXPECT_EQ(ada.play("FreeSpin")->FreeSpinsRemaining, 6u) << "the refused spin isn't used up";
}

TEST_F(GameTest, TakesAScreenFromPlayersOnlyInDebugRuns) {
    auto show = [](Operator& rules) {
        Client player{rules};
        player.signIn();
        auto asked = player.request<MetadataGameEventRequest>();
        asked->Parameters = {
            keyValue("gameSkin", "canyonrush"), keyValue("event", "Spin"), keyValue("coinSize", "4000"),
            keyValue("numberOfCoins", "1"),
            keyValue("result", "[reels: [[P1,P1,P1,P1,P1],[J,J,J,J,J],[K,K,K,K,K],[N,N,N,N,N]]]")};
        return player.call<SpinEventResult>("MetadataGameEvent", asked)
                   ->RawResponse.find("<Symbol>P1</Symbol><Symbol>J</Symbol><Symbol>K</Symbol>") !=
               std::string::npos;
    };
    EXPECT_FALSE(show(*server));
    EXPECT_TRUE(show(*rt::make<Operator>(Operator::Options{.isDebug = true})));
}

// Few spins are enough to find a new game that pays far too much.
TEST(Rules, PayBackNoMoreThanTheyTake) {
    std::set<const Rules*> games;
    for (const Machine& machine : MACHINES) games.insert(&rulesOf(machine.id));
    for (const Rules* rules : games) {
        const Returns returns = measure(*rules, 3000);
        EXPECT_LT(returns.paid + returns.free, 1.2) << rules->source.file_name();
    }
}

// ---- The exact return to the player. All stops of a reel are equally likely, so mean values of each reel are enough.

namespace {

using Window = Screen::value_type;
using Reel = std::vector<Window>;  // the symbols that are visible at each stop

std::vector<Reel> reelsOf(const Rules& rules) {
    std::vector<Reel> all(rules.strips.size());
    for (std::size_t reel = 0; reel < all.size(); ++reel)
        for (std::uint64_t stop = 0, stops = 1; stop < stops; ++stop) {
            std::size_t drawn = 0;
            const Screen screen = rules.draw([&](std::uint64_t below) {
                if (drawn++ != reel) return std::uint64_t(0);
                stops = below;
                return stop;
            });
            all[reel].push_back(screen[reel]);
        }
    return all;
}

double shareOf(const Window& window, std::string_view symbol) {
    return double(std::ranges::count(window, symbol));
}

// A screen on which only this symbol can win. It is on each of the first `count` reels.
Screen only(const std::string& symbol, int count) {
    Screen screen;
    for (int reel = 0; reel < 5; ++reel) screen.push_back(Window(4, reel % 2 ? "-" : "+"));
    for (int reel = 0; reel < count; ++reel) screen[std::size_t(reel)][0] = symbol;
    return screen;
}

// What all ways pay on average, in stakes, if each wild multiplies the wins of the spin by `wild`.
double waysOf(const std::vector<Reel>& reels, double wild) {
    auto mean = [&](std::size_t reel, auto value) {
        double sum = 0;
        for (const Window& window : reels[reel]) sum += value(window) * std::pow(wild, shareOf(window, "W"));
        return sum / double(reels[reel].size());
    };
    double paid = 0;
    for (const char* symbol : {"P1", "P2", "P3", "P4", "A", "K", "Q", "J", "T", "N"}) {
        auto cells = [&](const Window& window) { return shareOf(window, symbol) + shareOf(window, "W"); };
        double ways = 1;
        for (std::size_t count = 1; count <= 5; ++count) {
            ways *= mean(count - 1, cells);
            double others = count < 5 ? mean(count, [&](auto& window) { return !cells(window); }) : 1;
            for (std::size_t reel = count + 1; reel < 5; ++reel)
                others *= mean(reel, [](auto&) { return 1; });
            paid += CANYON_RUSH.play(only(symbol, int(count)), {1}).gross() * ways * others;
        }
    }
    return paid;
}

std::array<double, 6> scatterChances(const std::vector<Reel>& reels) {  // of 0 to 5 scatters
    std::array<double, 6> chances{1};
    for (const Reel& reel : reels) {
        double shown = 0;
        for (const Window& window : reel) shown += shareOf(window, "S");
        shown /= double(reel.size());
        for (std::size_t count = 5; count > 0; --count)
            chances[count] += shown * (chances[count - 1] - chances[count]);
        chances[0] *= 1 - shown;
    }
    return chances;
}

}  // namespace

TEST(CanyonRush, ReturnsWhatItPromises) {
    const auto reels = reelsOf(CANYON_RUSH);
    const auto chances = scatterChances(reels);
    double scatters = 0, started = 0, added = 0;  // averages of a spin; the last two: free spins
    for (int count = 0; count <= 5; ++count) {
        const double chance = chances[std::size_t(count)];
        const Spin paid = CANYON_RUSH.play(only("S", count), {1});
        scatters += chance * paid.gross();
        started += chance * paid.spinsAdded;
        added += chance * CANYON_RUSH.play(only("S", count), {1, {.remaining = 1}}).spinsAdded;
    }
    const double freeSpins = started / (1 - added);
    EXPECT_NEAR(waysOf(reels, 1), 0.7860, 0.00005);
    EXPECT_NEAR(scatters, 0.0210, 0.00005);
    EXPECT_NEAR(freeSpins * waysOf(reels, 2.5), 0.1668, 0.00005);
    EXPECT_NEAR(1 / (chances[3] + chances[4] + chances[5]), 114, 0.5);
}

// All lines return the same, because on each reel a line meets every symbol as often as the strip has it.
TEST(Classic, ReturnsNinetyFivePercentAndWinsInEveryThirdSpin) {
    const auto reels = reelsOf(CLASSIC);
    auto chance = [&](std::size_t reel, std::string_view symbol) {
        double shown = 0;
        for (const Window& window : reels[reel])
            shown += window[0] == symbol || (reel > 0 && window[0] == "WILD");
        return shown / double(reels[reel].size());
    };
    double paid = 0;
    for (const char* symbol : {"HERO", "BELL", "CHARM", "A", "K", "Q", "J", "10"}) {
        double run = chance(0, symbol);
        for (std::size_t count = 2; count <= 5; ++count) {
            run *= chance(count - 1, symbol);
            const double ends = count < 5 ? 1 - chance(count, symbol) : 1;
            Screen screen(5, Window(3, "-"));
            for (std::size_t reel = 0; reel < count; ++reel)
                screen[reel][1] = symbol;  // only the first line wins
            paid += run * ends * CLASSIC.play(screen, {1}).gross() * 20;
        }
    }
    EXPECT_NEAR(paid, 0.95, 0.0005);

    constexpr int SPINS = 5000;
    std::mt19937_64 random(1);
    int wins = 0;
    for (int i = 0; i < SPINS; ++i) {
        const Screen screen = CLASSIC.draw([&](std::uint64_t below) { return random() % below; });
        const Spin spin = CLASSIC.play(screen, {4000});
        if (spin.wins.empty()) continue;
        ++wins;
        EXPECT_GE(spin.gross(), 4000) << "a win that loses coins";
    }
    EXPECT_NEAR(double(wins) / SPINS, 1 / 3., 0.03);
}

TEST(Classic, HasTheLinesThatItsPaytableShows) {
    std::ifstream file(std::filesystem::path(__FILE__).parent_path() /
                       "../../assets/svg/reels/page-lines.svg");
    const std::string drawing{std::istreambuf_iterator(file), {}};
    const std::regex line(R"re(a="(\d)" b="(\d)" c="(\d)" d="(\d)" e="(\d)")re");
    int number = 0;
    for (std::sregex_iterator found(drawing.begin(), drawing.end(), line), end; found != end; ++found) {
        Screen screen(5, Window(3, "-"));
        for (std::size_t reel = 0; reel < 5; ++reel)
            screen[reel][std::stoul((*found)[reel + 1]) - 1] = "HERO";
        const Spin spin = CLASSIC.play(screen, {20});
        ++number;
        EXPECT_TRUE(std::ranges::any_of(spin.wins,
                                        [&](const Win& win) { return win.line == number && win.count == 5; }))
            << "line " << number;
    }
    EXPECT_EQ(number, 20);
}
