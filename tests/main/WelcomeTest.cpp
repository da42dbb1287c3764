#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "features/welcome/NewUserWelcome.hpp"
#include "kit/WholeApp.hpp"
#include "kit/Witness.hpp"
#include "model/player/Balance.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "texture_ids.hpp"

using namespace kelo;

namespace {

struct Welcome : kit::WholeApp {
    static constexpr const char* HINT = "Tap here to play your first slot";
    static double balance() { return lobby().proxy<BalanceProxy>().balance(); }
    static bool isShown() {
        return lobby().proxy<OverlayProxy>().containsOverlay("NewUserWelcomeOverlayMediator");
    }
};

struct WelcomeView : kit::ViewTest {};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Layouts, Welcome, kit::LAYOUTS, kit::nameOfLayout);
INSTANTIATE_TEST_SUITE_P(Layouts, WelcomeView, kit::LAYOUTS, kit::nameOfLayout);

TEST_P(Welcome, GreetsANewPlayerOnceAndBeforeAllElse) {
    rules->options.welcomesPlayers = true;
    auto witness = rt::make<kit::Witness>();
    witness->hear(NotesStartup::CHECK_PENDING_COIN_GIFTS, "gifts");
    reachLogin();
    lobby().add(witness);
    screen.tap("guest");
    while (!isShown()) world.run(FRAME);
    for (int i = 0; i < 3; ++i) screen.tap({20, 20});  // before the amount can be read
    EXPECT_TRUE(isShown());
    world.run(5_s);
    save("welcome");
    EXPECT_EQ(witness->take(), "");
    EXPECT_FALSE(screen.find(HINT));
    EXPECT_EQ(balance(), 0) << "the purse fills before the player's eyes";
    screen.tap({20, 20});
    await("the hint", [&] { return !isShown() && screen.find(HINT); });
    EXPECT_EQ(balance(), 1'000'000);
    EXPECT_EQ(witness->take(), "gifts ");

    lobby().send(NotesGuest::GUEST_LOGOUT);
    awaitScreen(GameState::LOGIN);
    screen.tap("guest");
    awaitScreen(GameState::LOBBY);
    EXPECT_FALSE(isShown());
    EXPECT_EQ(witness->take(), "gifts ");
}

TEST_P(Welcome, GreetsWhoeverCouldNotComeInAtFirst) {
    rules->options.welcomesPlayers = true;
    reachLogin();
    world.server.on("/Lobby/amf", [](auto&) { return kit::FakeServer::Answer{.status = 503}; });
    screen.tap("guest");
    awaitSight("OK");
    world.server.on("/Lobby/amf", [this](auto& request) { return kit::answerBy(*rules, request); });
    screen.tap("OK");
    awaitSight("guest");
    screen.tap("guest");
    await("the welcome", isShown);
}

TEST_P(Welcome, LetsADeveloperPassWhoFollowsALink) {
    settings = rt::Value::map({{"debug", "true"}});
    rules->options.welcomesPlayers = true;
    world.native.tools->launched = rt::Value::map({{"deepLinkPath", "lobby"}});
    start();
    awaitScreen(GameState::LOBBY);
    lobby().send(NotesMetaData::LOAD_METADATA_SERVICE);  // ends the hint for new players
    world.run(2_s);
    screen.tap(TextureId::SB_ICON_TROPHIES);
    awaitSight("BADGES");
}

TEST_P(Welcome, DoesNotCoverToastsWithItsHint) {
    constexpr const char* TOAST = "New badge star!";
    reachLobby();
    awaitSight(HINT);
    lobby().send(NotesAchievements::UPDATE_ACHIEVEMENTS, std::vector{1});
    awaitSight(TOAST);
    save("toast-beside-hint");
    screen.tap(TOAST);
    world.run(1_s);
    EXPECT_FALSE(screen.find(TOAST));
    screen.tap(HINT);
    await("the machine", [] { return lobby().proxy<OverlayProxy>().isShowingOverlay(); });
    EXPECT_FALSE(screen.find(HINT));
}

TEST_P(WelcomeView, EachLineComesOutFromBeneathTheOneAbove) {
    BaseSlotsOverlayView::stageDimensions = size;
    auto pictures = load("newUser");
    auto welcome = screen.root().add(rt::make<NewUserWelcomeOverlayView>(*assets, *pictures, "10,000"));
    welcome->placeWithin({0, 0, size.width, size.height});
    welcome->show();
    auto firstLine = [&] {
        std::string colours;
        for (int x = -150; x < 150; x += 10)
            colours +=
                std::to_string(screen.colourAt({size.width / 2 + x, double(welcome->subBannerYPos)})) + " ";
        return colours;
    };
    world.run(3_s);
    save("welcome-lines");
    const std::string asTheSecondLeaves = firstLine();
    world.run(1_s);
    EXPECT_EQ(asTheSecondLeaves, firstLine());
}
