#include "common/notes/LoginNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "kit/Search.hpp"
#include "kit/WholeApp.hpp"
#include "model/locale/Locale.hpp"
#include "services/network/AMFServiceProxy.hpp"
#include "shell/overlay/OverlayProxy.hpp"

using namespace kelo;

namespace {

constexpr int ALWAYS = kit::FakeServer::ALWAYS;

struct WhatGoesWrong : kit::WholeApp {
    std::size_t asked(std::string_view address) const {
        return std::size_t(
            std::count_if(world.server.log.begin(), world.server.log.end(),
                          [&](auto& request) { return request.find(address) != std::string::npos; }));
    }
    void setSignal(const char* strength) {
        world.native.tools->status("com.hollin.android.ext.tools.LEVEL_SIGNAL_STRENGTH_WIFI", strength);
    }
};

}  // namespace

// Whatever interrupts a login, one message says so. Its button leads back to the login screen, where the next login
// succeeds.
TEST_P(WhatGoesWrong, AnInterruptedLoginCanBeginAgain) {
    struct Case {
        const char* what;
        std::function<void()> happens;
    };
    reachLogin();
    const auto specification = rules->specification;
    for (const auto& [what, happens] :
         {Case{"no-server", [&] { world.server.refuse("/Discovery/amf", ALWAYS); }},
          {"server-lost", [&] { world.server.refuse("/Lobby/amf", ALWAYS); }},
          {"no-cookies", [&] { rules->failNext("GetAllCookies", 1); }},
          {"damaged-game", [&] { rules->specification = nullptr; }},
          {"game-without-levels", [&] {
               rules->specification = rt::make<GameSpecificationVO>();
               rules->specification->Levels = {nullptr};
           }}}) {
        happens();
        screen.tap("guest");
        awaitSight("OK");
        save(what);
        world.run(5_s);  // other requests fail while the player reads
        world.server.mend();
        rules->specification = specification;
        screen.tap("OK");
        awaitSight("guest");
        EXPECT_FALSE(screen.find("OK")) << what;
        EXPECT_TRUE(isIn(GameState::LOGIN)) << what;
    }
    EXPECT_EQ(asked("/gamespec/"), 8u) << "a damaged one is loaded again a few times";
    screen.tap("guest");
    awaitScreen(GameState::LOBBY);
}

TEST_P(WhatGoesWrong, AGapOfTenSecondsEndsNoLogin) {
    for (const char* step :
         {"DiscoverGuestAndroidGoogle", "GetPlayerProfile", "GetAllCookies", "/gamespec/"}) {
        world.server.on("", [=, this, end = rt::Ms()](auto& request) mutable {
            const bool isCall = request.address.ends_with("/amf");
            const std::string asked = isCall ? rt::amf::readMessage(request.body).target : request.address;
            if (end == 0_s && asked.find(step) != asked.npos) end = world.loop.runMs() + 10_s;
            if (world.loop.runMs() < end) world.server.refuse("");
            return kit::answerBy(*rules, request);
        });
        reachLobby();
        endApp();
        world.run(1_s);
    }
}

TEST_P(WhatGoesWrong, AGapAfterAReturnEndsNoLogin) {
    reachLogin();
    world.server.refuse("/Discovery/amf", kit::FakeServer::ALWAYS);
    screen.tap("guest");
    world.run(500_ms);
    app->deactivate();
    world.loop.sleep(60_s);
    app->activate();
    world.run(8_s);
    world.server.mend();
    awaitScreen(GameState::LOBBY);
}

TEST_P(WhatGoesWrong, ALogoutDuringTheBootstrapEndsItInSilence) {
    reachLogin();
    for (const char* step : {"/Discovery/amf", "/Lobby/amf", "/gamespec/"}) {
        world.server.delay(step, 2_s, ALWAYS);
        screen.tap("guest");
        world.run(1_s);
        world.server.mend();
        lobby().send(NotesGuest::GUEST_LOGOUT);
        world.run(5_s);
        EXPECT_TRUE(isIn(GameState::LOGIN)) << step;
        EXPECT_FALSE(screen.find("OK")) << step;
    }
}

TEST_P(WhatGoesWrong, ASecondTapStartsNoSecondLogin) {
    reachLogin();
    rt::Point guest = kit::middleOf(*screen.find("guest"));
    for (int i = 0; i < 3; ++i) screen.tap(guest);
    awaitScreen(GameState::LOBBY);
    EXPECT_EQ(asked("/Discovery/amf"), 1u);
    EXPECT_EQ(asked("/gamespec/"), 1u);
}

TEST_P(WhatGoesWrong, ALostNetworkLeadsBackToTheLogin) {
    reachLobby();
    setSignal("0");
    awaitSight("OK");
    save("no-signal");
    screen.tap("OK");
    awaitSight("guest");

    screen.tap("guest");
    awaitSight("OK");
    save("still-no-signal");
    EXPECT_EQ(asked("/Discovery/amf"), 1u);
    screen.tap("OK");
    awaitSight("guest");

    setSignal("3");
    screen.tap("guest");
    awaitScreen(GameState::LOBBY);
}

TEST_P(WhatGoesWrong, ANetworkThatIsBackIsNoNews) {
    reachLobby();
    lobby().send(NotesShowSlotsOverlay::SHOW_SETTINGS_OVERLAY);
    for (const char* strength : {"0", "3"}) {
        setSignal(strength);
        world.run(10_s);
    }
    app->back();
    world.run(1_s);
    EXPECT_FALSE(lobby().proxy<OverlayProxy>().isShowingOverlay());
}

// Nobody waits for these answers, but the apps of all players ask for them.
TEST_P(WhatGoesWrong, ServersThatRefuseForGoodAreSeldomAsked) {
    constexpr const char* REFUSED[] = {"/tier/v1/", "me/invitable_friends"};
    for (const char* address : REFUSED)
        world.server.on(address, [](auto&) { return kit::FakeServer::Answer{.status = 404}; });
    reachLogin();
    screen.tap("FACEBOOK");
    awaitScreen(GameState::LOBBY);
    world.run(3600_s);
    for (const char* address : REFUSED) {
        EXPECT_GT(asked(address), 4u) << address;
        EXPECT_LE(asked(address), 4 * 12u) << address << ": a load tries four times";
    }
}

TEST_P(WhatGoesWrong, ANewGameSpecificationStartsTheLoginAgain) {
    reachLobby();
    for (int i = 0; i < 2; ++i) lobby().send(NotesAMFService::INVALID_GAME_SPECIFICATION);
    awaitSight("OK");
    save("new-game");
    screen.tap("OK");
    awaitScreen(GameState::LOGIN);
    awaitScreen(GameState::LOBBY);
    EXPECT_EQ(asked("/gamespec/"), 2u);
    EXPECT_FALSE(screen.find("OK"));
}

// For example, the player has changed the password on another device.
TEST_P(WhatGoesWrong, ASessionThatTheServersRefuseToRenewStartsTheLoginAgain) {
    reachLobby();
    rules->expireSessions();
    rules->failNext("DiscoverGuestAndroidGoogle", 1);
    lobby().send(NotesBalance::GET_BALANCE_FROM_SERVER);
    awaitSight("OK");
    screen.tap("OK");
    awaitScreen(GameState::LOGIN);
    awaitScreen(GameState::LOBBY);
    EXPECT_FALSE(screen.find("OK"));
}

TEST_P(WhatGoesWrong, AnOldAppLeadsToItsStorePage) {
    rules->setStatus(true, "", "99.0.0");
    reachLogin();
    awaitSight("OK");
    save("too-old");
    screen.tap("OK");
    screen.tap({20, 20});
    world.run(1_s);
    ASSERT_EQ(app->opened.size(), 2u);
    EXPECT_TRUE(app->opened[1].starts_with("market://details?id=")) << app->opened[1];
    EXPECT_TRUE(screen.find("OK")) << "it stays";
    lobby().send(NotesShowSlotsOverlay::SHOW_APPLICATION_OUT_OF_DATE);
    lobby().proxy<OverlayProxy>().removeActiveOverlay();
    EXPECT_FALSE(screen.find("OK")) << "none waits behind it";
}

TEST_P(WhatGoesWrong, AClosedServiceSignsThePlayerOut) {
    reachLobby();
    rules->setStatus(false, "Back at noon.");
    world.loop.sleep(300_s);  // until the app asks for the status again
    world.run(1_s);
    save("offline");
    EXPECT_TRUE(isIn(GameState::LOGIN));
    screen.tap({200, 200});
    world.run(1_s);
    EXPECT_EQ(app->opened.size(), 1u);
}

TEST_P(WhatGoesWrong, ADamagedInstallationIsToldAndEndsTheApp) {
    for (const std::string& file : {"skin/" + std::string(valueOf(GetParam())) + "/skin.json",
                                    std::string("locale/EN/translations.xml")}) {
        Locale::getInstance().clear();
        damage(file);
        app = rt::make<kit::FakeApp>(app->device);
        start();
        world.run(1_s);
        ASSERT_EQ(app->alerts.size(), 1u) << file;
        EXPECT_TRUE(app->alerts[0].starts_with("The app could not start. Please install it again.  [#"));
        EXPECT_TRUE(app->hasFailed());
        endApp();
    }
}

INSTANTIATE_TEST_SUITE_P(Layouts, WhatGoesWrong, kit::LAYOUTS, kit::nameOfLayout);
