#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "common/utils/Dates.hpp"
#include "common/utils/Numbers.hpp"
#include "kit/WholeApp.hpp"
#include "model/player/Balance.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/screen/StartupItems.hpp"

using namespace kelo;

namespace {

struct DailySpinTest : kit::WholeApp {
    void comeBackTheNextDay(const char* login = "guest") {
        reachLogin();
        screen.tap(login);
        awaitScreen(GameState::LOBBY);
        EXPECT_FALSE(screen.find("Daily bonus")) << "a new player has none";
        if (login == std::string("guest"))
            lobby().send(NotesGuest::GUEST_LOGOUT);
        else
            lobby().send(NotesFacebook::FACEBOOK_LOGOUT, true);
        world.run(1_s);
        player().profile->Created.ms -= DateUtils::MILLISECONDS_IN_A_DAY;
        player().vipPoints = vipPoints;
        rules->state.requests.remove();  // gifts would open a pop-up, too
        before = player().profile->Coins;
        screen.tap(login);
        awaitScreen(GameState::LOBBY);
    }
    server::Player& player() { return rules->player(); }  // the newest player
    static double balance() { return lobby().proxy<BalanceProxy>().balance(); }

    double before = 0;
    int vipPoints = 0;
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Layouts, DailySpinTest, kit::LAYOUTS, kit::nameOfLayout);

TEST_P(DailySpinTest, WhoReturnsTheNextDayIsGivenAPrizeOnce) {
    vipPoints = 10'000;
    comeBackTheNextDay();
    awaitSight("Daily bonus");
    world.run(3_s);
    save("daily-prize");
    const double prize = player().profile->Coins - before;
    EXPECT_GT(prize, 0);
    EXPECT_EQ(balance(), before) << "seen when it has been collected";
    EXPECT_TRUE(screen.find(formatCoins(prize)));
    screen.tap("COLLECT");
    world.run(3_s);
    EXPECT_EQ(balance(), before + prize);
    EXPECT_FALSE(screen.find("Daily bonus"));
    EXPECT_EQ(lobby().proxy<StartUpProcedureProxy>().queueLength(), 0u) << "what follows it has come";

    lobby().send(NotesGuest::GUEST_LOGOUT);
    world.run(1_s);
    screen.tap("guest");
    awaitScreen(GameState::LOBBY);
    world.run(3_s);
    EXPECT_FALSE(screen.find("Daily bonus"));
}

TEST_P(DailySpinTest, ThePrizeIsSharedWithFriendsWhoGetSomeToo) {
    comeBackTheNextDay("FACEBOOK");
    awaitSight("Share with your friends");
    world.run(3_s);
    save("daily-prize-shared");
    screen.tap("COLLECT");
    world.run(2_s);
    ASSERT_EQ(rules->state.openGifts.count(), 1);
    EXPECT_EQ(rules->state.openGifts.last()->name, "DailySpin");
}

TEST_P(DailySpinTest, AGuestWhoWantsToShareIsLedToFriends) {
    comeBackTheNextDay();
    awaitSight("Share with your friends");
    screen.tap("Share with your friends");
    screen.tap("COLLECT");
    awaitSight("SAVE YOUR PROGRESS");
    EXPECT_EQ(rules->state.openGifts.count(), 0);
}

TEST_P(DailySpinTest, ADayThatBeginsInAGameBringsItsPrizeAfterwards) {
    comeBackTheNextDay();
    awaitSight("Daily bonus");
    screen.tap("COLLECT");
    world.run(3_s);
    player().dailySpinOn = 0;
    lobby().proxy<PlayerProfileProxy>().playerProfileResult()->DailySpinsRemaining = 1;
    auto& view = lobby().proxy<ViewStateProxy>();
    view.setGameState(GameState::PLAYING_SLOT);
    lobby().send(NotesStartup::SHOW_DAILY_SPIN_OVERLAY);
    world.run(2_s);
    EXPECT_FALSE(screen.find("Daily bonus"));
    view.setGameState(GameState::LOBBY);
    lobby().send(NotesSlots::ACTIVE_SLOT_UNLOADED);
    awaitSight("Daily bonus");
}

TEST_P(DailySpinTest, APrizeWithoutAnAnswerIsAskedForAgain) {
    delayAnswer("MetadataDailySpin");
    comeBackTheNextDay();
    world.run(31_s);
    screen.tap("OK");  // the player reads of the trouble first
    awaitSight("Daily bonus");
    screen.tap("COLLECT");
    world.run(3_s);
    EXPECT_GT(balance(), before);
    EXPECT_EQ(balance(), player().profile->Coins);
}

TEST_P(DailySpinTest, AFailureCostsNothingAndHoldsUpNothing) {
    rules->failNext("MetadataDailySpin", 1);
    comeBackTheNextDay();
    world.run(3_s);
    EXPECT_EQ(balance(), before);
    EXPECT_FALSE(lobby().proxy<OverlayProxy>().isShowingOverlay());
    EXPECT_EQ(lobby().proxy<StartUpProcedureProxy>().queueLength(), 0u);
}
