#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/utils/Dates.hpp"
#include "features/lobby/LobbyItems.hpp"
#include "kit/WholeApp.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/screen/StartupItems.hpp"

using namespace kelo;

namespace {

struct Logout : kit::WholeApp {
    void logOut() {
        lobby().send(NotesGuest::GUEST_LOGOUT);
        awaitScreen(GameState::LOGIN);
    }
    void expectFreeLogin() {
        EXPECT_FALSE(lobby().proxy<OverlayProxy>().isShowingOverlay());
        screen.tap("guest");
        awaitScreen(GameState::LOBBY);
    }
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Phone, Logout, testing::Values(DeviceLayout::PHONE));

TEST_P(Logout, TakesThePlayersPopUpAlong) {
    reachLobby();
    logOut();
    rules->player().profile->Created.ms -= DateUtils::MILLISECONDS_IN_A_DAY;
    screen.tap("guest");
    awaitSight("Daily bonus");
    logOut();
    save("logout-with-prize");
    expectFreeLogin();
}

// Meanwhile the toast of a badge waits for the end of the pop-up.
TEST_P(Logout, ClosesThePopUpThatAsksForIt) {
    constexpr const char* TOAST = "New badge star!";
    reachLogin();
    screen.tap("FACEBOOK");
    awaitSight("ACCEPT");
    lobby().proxy<OverlayProxy>().closeAll();
    lobby().send(NotesShowSlotsOverlay::SHOW_SETTINGS_OVERLAY);
    awaitSight("Log out");
    lobby().send(NotesAchievements::UPDATE_ACHIEVEMENTS, std::vector{1});
    world.run(1_s);
    const rt::Point logout = kit::middleOf(*screen.find("Log out"));
    screen.tap(logout);
    while (!isIn(GameState::LOGIN)) world.run(FRAME);
    screen.tapAgain(logout);
    world.run(1_s);
    EXPECT_TRUE(screen.find("FACEBOOK"));
    EXPECT_FALSE(screen.find(TOAST)) << "it was for the player who has left";
    expectFreeLogin();
    lobby().send(NotesAchievements::UPDATE_ACHIEVEMENTS, std::vector{1});
    awaitSight(TOAST);
}

TEST_P(Logout, LeavesNothingForTheNextPlayer) {
    reachLogin();
    screen.tap("FACEBOOK");
    awaitSight("ACCEPT");
    lobby().send(NotesShowSlotsOverlay::SHOW_SETTINGS_OVERLAY);  // waits behind the gifts
    auto& greeting = lobby().proxy<StartUpProcedureProxy>();
    greeting.addItem(StartupItem::COIN_COMPS);
    lobby().send(NotesFacebook::FACEBOOK_LOGOUT, true);
    awaitScreen(GameState::LOGIN);
    EXPECT_FALSE(greeting.isGreeting());
    expectFreeLogin();
    EXPECT_FALSE(lobby().proxy<OverlayProxy>().isShowingOverlay());
}

TEST_P(Logout, LeavesTheMachinesWhenTheirDataCannotBeLoadedAgain) {
    constexpr const char* LOCKED = "dragonbakery";
    reachLobby();
    auto& tiles = lobby().proxy<LobbyIconsProxy>();
    const std::size_t count = tiles.slotLobbyItems().size();
    lobby().proxy<SlotsProxy>().giftedSlotIds = {LOCKED};
    lobby().send(NotesLobby::REBUILD_LOBBY_ICONS);
    EXPECT_FALSE(tiles.getSlotItem(LOCKED)->isLocked());
    logOut();
    world.server.refuse("/metadata/", kit::FakeServer::ALWAYS);
    expectFreeLogin();
    const auto& next = lobby().proxy<LobbyIconsProxy>();
    ASSERT_EQ(next.slotLobbyItems().size(), count);
    EXPECT_TRUE(next.getSlotItem(LOCKED)->isLocked()) << "only the player who has left could open it";
}

TEST_P(Logout, KeepsTheMessageThatTellsWhy) {
    reachLobby();
    lobby().proxy<OverlayProxy>().closeAll();
    lobby().send(NotesShowSlotsOverlay::SHOW_NO_SIGNAL_OVERLAY);
    logOut();
    EXPECT_TRUE(screen.find("OK"));
}

// The player has just left a machine, and the list of gifts is still being loaded.
TEST_P(Logout, EndsWhatIsLoadedForThePlayer) {
    reachLogin();
    screen.tap("FACEBOOK");
    awaitScreen(GameState::LOBBY);
    lobby().proxy<OverlayProxy>().closeAll();
    world.server.delay("apprequests", 8_s, kit::FakeServer::ALWAYS);
    lobby().send(NotesSlots::ACTIVE_SLOT_UNLOADED);
    world.run(FRAME);
    lobby().send(NotesFacebook::FACEBOOK_LOGOUT, true);
    awaitScreen(GameState::LOGIN);
    world.run(10_s);
    expectFreeLogin();
}
