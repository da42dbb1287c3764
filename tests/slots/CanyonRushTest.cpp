#include "kit/LogLines.hpp"
#include "kit/ViewTest.hpp"
#include "kit/Witness.hpp"
#include "runtime/core/Core.hpp"
#include "slots/canyonrush/Multipliers.hpp"
#include "slots/engine/Notes.hpp"
#include "slots/engine/SlotDataProxy.hpp"
#include "slots/engine/SlotStatesProxy.hpp"
#include "slots/engine/wins/CoinShower.hpp"
#include "slots/Table.hpp"

using namespace slots;

namespace {

class CanyonRush : public testing::TestWithParam<kelo::DeviceLayout> {
protected:
    SlotStatesProxy& states() { return rt::Core::get("SlotFacade").proxy<SlotStatesProxy>(); }
    SlotDataProxy& data() { return rt::Core::get("SlotFacade").proxy<SlotDataProxy>(); }

    Table table{GetParam()};
};
INSTANTIATE_TEST_SUITE_P(Layouts, CanyonRush, kit::LAYOUTS, kit::nameOfLayout);

const Table::Screen NOTHING{"A J Q K T", "N T T J Q", "P4 Q K J N", "K J T P3 P4"},
    TWO_HERDS{"A S A K T", "N A S T Q", "P4 Q W S N", "K J T P3 P4"},
    WILD_WIN{"A N A K T", "N A W T Q", "P4 Q W J N", "K J T P3 P4"},
    SMALL_BIG_WIN{"P1 P1 P1 K T", "P1 J T Q A", "A K Q A N", "N Q K J P4"},  // ten stakes
    BIG_WIN{"P1 P1 P1 P1 P1", "P1 P1 P1 P1 P1", "P4 Q W J N", "K J T P3 P4"};

}  // namespace

// Plays from the spin that wins the round of free spins to the last free spin, which wins too.
TEST_P(CanyonRush, PlaysARoundOfFreeSpins) {
    table.spin(TWO_HERDS);
    table.untilRest();
    table.world.run(2.6_s);  // the scatters' win is shown
    EXPECT_EQ(states().currentMode(), SlotGameMode::FREE_SPINS);
    EXPECT_TRUE(table.screen.find("You Won"));
    EXPECT_TRUE(table.screen.find("7"));
    table.save("canyon-dialog-won");
    table.spin();
    EXPECT_EQ(table.heard.back(), "spinComplete") << "a tap on the dialog spins";
    table.world.run(4_s);

    table.spin(TWO_HERDS);  // a retrigger
    table.untilRest();
    table.save("canyon-freespins");
    table.world.run(5_s);
    EXPECT_TRUE(table.screen.find("RETRIGGER"));
    EXPECT_TRUE(table.screen.find("13")) << "they are counted at once";
    table.save("canyon-dialog-retrigger");
    table.world.run(4_s);
    for (int i = 0; i < 8 && !table.screen.find("RETRIGGER"); ++i) table.world.run(1_s);
    EXPECT_FALSE(table.screen.find("RETRIGGER")) << "the win is shown again, but not the dialog";
    EXPECT_EQ(data().freeSpinRemaining(), 6 + 7);
    table.wanted.push_back(WILD_WIN);
    table.screen.tap("free spin");
    table.untilRest();
    const auto cells = table.part<SymbolsLayer>().symbolGrid();
    const auto& badges = table.part<canyonrush::MultiLayer>().children();
    ASSERT_EQ(badges.size(), 2u) << "one on each wild";
    for (const auto& [badge, wild] : {std::pair{badges[0], cells[2][1]}, {badges[1], cells[2][2]}}) {
        const rt::Rect at = badge->bounds();
        EXPECT_EQ(rt::Point(at.x + at.width / 2, at.y + at.height / 2), wild->middle());
    }

    for (int left = 12; left > 1; --left) table.wanted.push_back(left % 2 ? NOTHING : WILD_WIN);
    table.wanted.push_back(WILD_WIN);
    rt::Core::get("SlotFacade").send(NotesComponent::FREE_AUTO_SPIN_PRESSED);
    for (int i = 0; i < 200 && states().isFreeSpins(); ++i) table.world.run(500_ms);
    EXPECT_EQ(states().currentMode(), SlotGameMode::NORMAL_SPINS);
    EXPECT_EQ(table.round.remaining, 0);
    table.world.run(1.7_s);
    EXPECT_TRUE(table.screen.find("Bonus Complete"));
    table.save("canyon-dialog-summary");
    table.world.run(3_s);
    table.spin(NOTHING);
    table.untilRest();
    EXPECT_EQ(table.heard[table.heard.size() - 3], "Spin") << "the next one costs again";
}

TEST_P(CanyonRush, CountsABigWinUpUntilTheNextSpin) {
    const auto& shower = table.part<CoinShower>();
    const auto& message = dynamic_cast<const rt::Container&>(*shower.children().back());
    const auto& amount = dynamic_cast<const rt::Text&>(*message.children().front());
    auto timeUntil = [&](const std::string& whole) {
        rt::Ms time{};
        for (; amount.text() != whole && time < 5_s; time += 100_ms) table.world.run(100_ms);
        return time;
    };
    table.spin(SMALL_BIG_WIN);
    table.untilRest();
    EXPECT_EQ(timeUntil("400"), 1_s);
    table.spin(BIG_WIN);
    table.untilRest();
    EXPECT_EQ(timeUntil("14,400"), 2.5_s);
    EXPECT_GT(amount.width(), 400);
    table.save("canyon-big-win");
    table.screen.tap("spin");
    table.world.run(1_s);
    EXPECT_TRUE(states().isSpinning() && shower.isSoftEnding());
    EXPECT_FALSE(message.visible());
}

TEST_P(CanyonRush, ShowsEachWinOnceOnAutoSpin) {
    auto witness = rt::make<kit::Witness>();
    witness->hear(NotesComponent::SPIN_CLICKED, "spin").hear(NotesComponent::NEXT_WIN_ANIMATION, "win");
    rt::Core::get("SlotFacade").add(witness.as<rt::Mediator>());
    table.round = {.remaining = 3};
    table.reset();
    table.world.run(1_s);
    table.wanted = {BIG_WIN, NOTHING, WILD_WIN};
    table.screen.tap("auto spin");
    for (int i = 0; i < 200 && states().isFreeSpins(); ++i) table.world.run(100_ms);
    EXPECT_EQ(witness->take(), "spin win spin spin win win ");
}

TEST_P(CanyonRush, TakesNoTapOnRollingReels) {
    table.spin(TWO_HERDS);
    table.world.run(300_ms);
    table.screen.tapAgain(kit::middleOf(*table.screen.find("reels")));
    table.world.run(2_s);
    EXPECT_TRUE(states().isSpinning());
    table.untilRest();
    EXPECT_EQ(table.spins, 1);
}

TEST_P(CanyonRush, TellsOfMoreFreeSpinsBeforeTheNextOneStartsByItself) {
    table.round = {.remaining = 3};
    table.reset();
    table.world.run(1_s);
    table.wanted = {{"P1 P1 P1 S T", "P1 J T Q S", "A K Q A N", "N Q K J P4"}, NOTHING};  // a big win, too
    table.screen.tap("auto spin");
    table.untilRest();
    for (int i = 0; i < 100 && !table.screen.find("RETRIGGER") && !states().isSpinning(); ++i)
        table.world.run(100_ms);
    EXPECT_TRUE(table.screen.find("RETRIGGER"));
    table.world.run(6_s);
    EXPECT_EQ(table.spins, 2);
}

// The round goes on or is over, as the server's new handshake says.
TEST_P(CanyonRush, KnowsHowARoundStandsAfterAReset) {
    auto reset = [&](const kelo::server::Round& round) {
        table.round = round;
        table.reset();
        table.world.run(1_s);
    };
    const bool hasMeter = GetParam() == kelo::DeviceLayout::TABLET;
    reset({.remaining = 3, .won = 1100});
    table.spin(TWO_HERDS);
    table.untilRest();
    reset(table.round);  // before the game has told of the new free spins
    EXPECT_TRUE(table.screen.find("9"));
    reset({.remaining = 3, .won = 2300});
    EXPECT_EQ(table.screen.find("23") != nullptr, hasMeter);
    table.spin(NOTHING);
    table.untilRest();
    reset({});
    EXPECT_TRUE(table.screen.find("Bonus Complete"));
    EXPECT_FALSE(table.screen.find("23")) << "it counts up";
    table.world.run(600_ms);
    EXPECT_TRUE(table.screen.find("23"));
}

// The volumes of all sounds that are playing, the longest sound first. In free spins that is the song.
static std::vector<double> volumes() {
    std::multimap<rt::Ms, double, std::greater<>> found;
    rt::Object::each([&](rt::Object& object) {
        auto* channel = dynamic_cast<rt::Channel*>(&object);
        if (channel && !channel->closed()) found.emplace(channel->sound().length(), channel->volume());
    });
    std::vector<double> volumes;
    for (const auto& [length, volume] : found) volumes.push_back(volume);
    return volumes;
}

TEST(CanyonRushAloud, LetsTheSongMakeWayForABigWinUntilTheNextSpin) {
    constexpr double A_THIRD = 1. / 3;
    Table table(kelo::DeviceLayout::PHONE);
    table.world.run(6_s);  // until the start sound has ended
    table.spin(WILD_WIN);
    table.untilRest();
    const std::vector<double> win = volumes();
    EXPECT_EQ(std::count(win.begin(), win.end(), A_THIRD), 1) << "its echo";
    table.world.run(5_s);
    table.spin(TWO_HERDS);
    table.untilRest();
    table.world.run(12_s);
    EXPECT_EQ(volumes(), std::vector{1.}) << "a round has a song";

    table.wanted.push_back(BIG_WIN);
    table.screen.tap("free spin");
    table.untilRest();
    table.world.run(2_s);
    ASSERT_GE(volumes().size(), 2U);
    EXPECT_NEAR(volumes()[0], A_THIRD, 0.01);
    EXPECT_EQ(volumes()[1], 1);
    table.world.run(3_s);
    table.spin(NOTHING);
    table.untilRest();
    EXPECT_EQ(volumes().front(), 1);
}

TEST(CanyonRushStart, LogsHowLongItTakes) {
    std::string labels;
    kit::LogLines log;
    Table table(kelo::DeviceLayout::PHONE);
    std::istringstream lines(log.take());
    for (std::string line; std::getline(lines, line);)  // the times depend on the loading before
        if (line.starts_with("[TIMESTAMP] ")) labels += line.substr(12, line.find(" [", 12) - 12);
    EXPECT_EQ(labels, R"("CreateSlotView""First registerSlotComponentSkins request""Finalising the view.")"
                      R"("ApplicationInitialised")");
}

// The game is reset if the player could not afford the spin, or if the answer was lost.
TEST(CanyonRushOnATablet, WishesNoLuckForASpinThatIsNotPlayed) {
    Table table(kelo::DeviceLayout::TABLET);
    table.latency = 60_s;
    table.spin();
    table.world.run(1_s);
    EXPECT_TRUE(table.screen.find("Good luck!"));
    rt::Core::get("SlotFacade").send(NotesApplication::APPLICATION_RESET_GAME);
    table.world.run(1_s);
    EXPECT_TRUE(table.screen.find("Click SPIN to play!"));
}

// Plays many spins, also automatic free spins, while some answers are late or lost. Each spin that was played must
// end, and the lobby must be told about it once.
TEST(CanyonRushForLong, NeverStandsStill) {
    constexpr int SPINS = 1500;
    Table table(kelo::DeviceLayout::PHONE);
    table.screen.root().setVisible(false);
    table.isUnreliable = true;
    rt::Core& core = rt::Core::get("SlotFacade");
    auto& states = core.proxy<SlotStatesProxy>();
    const auto& data = core.proxy<SlotDataProxy>();
    auto told = [&](const char* what) {
        return int(std::count(table.heard.begin(), table.heard.end(), what));
    };
    int rounds = 0;
    while (table.spins < SPINS && !HasFailure()) {
        const int before = table.spins;
        if (states.isReadyToSpin())
            core.send(states.showingBonusWin ? NotesComponent::SKIP_WIN_ANIMATIONS
                      : data.isSpinFree()    ? NotesComponent::FREE_AUTO_SPIN_PRESSED
                                             : NotesComponent::SPIN_CLICKED);
        rounds += table.round.remaining > 0;
        for (int i = 0; i < 120 && states.isSpinning(); ++i) {
            table.world.run(100_ms);
            if (states.isAutoSpin && table.spins > before) break;
        }
        table.world.run(100_ms);
        ASSERT_TRUE(table.spins > before || !states.isSpinning()) << "after " << before << " spins";
    }
    while (states.isSpinning() || data.isSpinFree()) table.world.run(500_ms);
    EXPECT_GT(rounds, 0);
    EXPECT_EQ(told("spinComplete"), table.spins);
    EXPECT_EQ(told("updateBalance"), table.spins);
}

// No device uses the web layout yet. Its debug tools can be switched on and off while the game runs.
TEST(CanyonRushOnTheWeb, IsPlayedWithItsButtons) {
    Table table(kelo::DeviceLayout::TABLET, true);
    for (int times = 0; times < 2; ++times) {
        table.tell("<Events><DebugMode>1</DebugMode></Events>");
        EXPECT_TRUE(table.screen.find("force spins"));
        table.tell("<Events><DebugMode>0</DebugMode></Events>");
        EXPECT_FALSE(table.screen.find("force spins"));
    }
    table.screen.tap("paytable");
    table.world.run(50_ms);
    EXPECT_TRUE(table.pressBack());
    table.wanted.push_back(WILD_WIN);
    table.screen.tap("spin");
    table.untilRest();
    table.world.run(500_ms);
    table.save("canyon-web");
    EXPECT_TRUE(table.screen.find("75.00"));
}

TEST_P(CanyonRush, BackClosesThePaytableBeforeItLeavesTheGame) {
    table.screen.tap("paytable");
    table.world.run(50_ms);
    table.save("paytable");
    EXPECT_TRUE(table.pressBack());
    EXPECT_FALSE(table.screen.find("close paytable"));
    EXPECT_FALSE(table.pressBack());
}
