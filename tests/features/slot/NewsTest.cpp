#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "SlotInTheApp.hpp"

using namespace kelo;

namespace {

// Spins with which the player reaches a new level, so that the lobby has news to show.
struct News : SlotInTheApp {
    News() : SlotInTheApp("canyonrush") {}

    void spin(std::vector<std::string> rows) {
        rules->forceScreen(std::move(rows));
        screen.tap("spin");
    }
    void winLevel(std::vector<std::string> rows) {
        player().Xp = rules->specification->Levels[player().Level]->RequiredXp - 1;
        spin(std::move(rows));
        world.run(REELS);
    }
    static bool isTold() { return lobby().proxy<OverlayProxy>().isShowingOverlay(); }
    void close() {
        lobby().proxy<OverlayProxy>().closeAll();
        world.run(3_s);  // the lobby shows newly unlocked machines
    }

    const std::vector<std::string> BIG_WIN{"P1 W W W P1", "A K Q J T", "A K Q J T", "A K Q J T"},
        FREE_SPINS{"S S S A K", "A K Q J T", "A K Q J T", "A K Q J T"}, NOTHING{4, "A K Q J T"};
    static constexpr rt::Ms REELS = 5_s, COINS = 10_s, DIALOG = 6_s;
};

}  // namespace

TEST_P(News, WaitsUntilTheGameHasShownTheSpin) {
    download();
    play();
    winLevel(NOTHING);
    EXPECT_TRUE(isTold()) << "there is nothing to show";
    close();

    winLevel(BIG_WIN);
    save("big-win");
    EXPECT_EQ(lobby().proxy<LevelProgressProxy>().levelProgress()->currentLevel, player().Level);
    world.run(3_s);  // the win has been shown, but coins still fly
    EXPECT_FALSE(isTold());
    lobby().send(NotesPayment::OPEN_PAYMENT_OFFERS, {});
    world.run(1_s);
    EXPECT_TRUE(isTold()) << "what the player opens doesn't wait";
    close();

    winLevel(FREE_SPINS);
    awaitSight("You Won");
    EXPECT_FALSE(isTold());
    world.run(DIALOG);
    EXPECT_TRUE(isTold());
}

// The profile that is loaded when the player comes back already contains the spin.
TEST_P(News, WaitsForASpinDuringWhichThePlayerWasAway) {
    download();
    play();
    player().Xp = rules->specification->Levels[player().Level]->RequiredXp - 1;
    spin(NOTHING);
    world.run(500_ms);
    constexpr double GIFT = 50'000;  // taken on another device
    const double paid = coins();
    app->deactivate();
    world.loop.sleep(121_s);
    player().Coins = player().Coins + GIFT;
    app->activate();
    world.run(500_ms);
    EXPECT_FALSE(isTold());
    EXPECT_EQ(coins(), paid);
    world.run(REELS);
    EXPECT_TRUE(isTold());
    EXPECT_EQ(coins(), paid + GIFT);
    screen.tap("COLLECT");
    world.run(3_s);
    EXPECT_EQ(coins(), player().Coins);
}

TEST_P(News, ComesWithTheEndOfABigWin) {
    download();
    for (const auto& [how, ends] :
         {std::pair<const char*, std::function<void()>>{"the coins have landed", [&] { world.run(COINS); }},
          {"the paytable is closed again",
           [&] {
               screen.tap("paytable");
               world.run(COINS);
               EXPECT_FALSE(isTold());
               app->back();
               world.run(FRAME);
           }},
          {"another spin is over",
           [&] {
               spin(NOTHING);
               world.run(2_s);
               EXPECT_FALSE(isTold());
               world.run(REELS);
           }},
          {"another spin is refused",
           [&] {
               rules->failNext("MetadataGameEvent", 7200, 1);
               screen.tap("spin");
               world.run(FRAME);
           }},
          {"the player leaves", [&] {
               app->back();
               world.run(FRAME);
           }}}) {
        play();
        winLevel(BIG_WIN);
        EXPECT_FALSE(isTold()) << how;
        ends();
        EXPECT_TRUE(isTold()) << how;
        close();
        if (!isIn(GameState::LOBBY)) app->back();
        close();
    }
}

TEST_P(News, FliesToThePurseWhereThePopUpOfALevelIsSwitchedOff) {
    download();
    play();
    lobby().send(NotesGameState::UPDATE_LEVEL_UP_SUPRESSION, true);
    close();
    winLevel(BIG_WIN);
    const double before = coins();
    EXPECT_FALSE(screen.find("+2,000"));
    await("the bonus", [&] { return screen.find("+2,000"); });
    save("level-bonus");
    world.run(2_s);
    EXPECT_EQ(coins(), before + 200'000);
    EXPECT_EQ(coins(), player().Coins);
    EXPECT_FALSE(isTold());
}

INSTANTIATE_TEST_SUITE_P(Layouts, News, testing::Values(DeviceLayout::PHONE), kit::nameOfLayout);
