#include "common/notes/LoginNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "features/payments/ProcessedPurchases.hpp"
#include "kit/WholeApp.hpp"
#include "kit/Witness.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/app/CachedData.hpp"
#include "model/app/LaunchInfo.hpp"
#include "model/player/Balance.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/overlay/OverlayProxy.hpp"

using namespace kelo;

namespace {

constexpr const char* PROMPT = "SAVE YOUR PROGRESS";

struct FacebookLoginTest : kit::WholeApp {
    void answerLogin(const char* level, const char* code) {
        world.native.social->on("login", [this, level, code](const Value&) {
            world.native.social->status(std::string("com.hollin.android.ext.fb.") + level,
                                        std::string("com.hollin.android.ext.fb.") + code);
        });
    }
    void leaveFor(rt::Ms time) {  // and come back
        app->deactivate();
        world.loop.sleep(time);
        app->activate();
        world.run(3_s);
    }
    void closePopUps() {  // after the login
        world.run(3_s);
        lobby().proxy<OverlayProxy>().closeAll();
    }
    static auto player() { return lobby().proxy<PlayerProfileProxy>().playerProfile(); }
    static MobileSessionProxy& session() { return lobby().proxy<MobileSessionProxy>(); }
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Layouts, FacebookLoginTest, testing::Values(DeviceLayout::PHONE), kit::nameOfLayout);

// The network has let Ada in, but the device never said so. A guest plays next.
TEST_P(FacebookLoginTest, AsksWhoeverComesAfterAGuest) {
    rt::SocialStandIn& network = *world.native.social;
    std::string inside;
    auto tell = [&network](const std::string& level, const std::string& code) {
        network.status("com.hollin.android.ext.fb." + level, code);
    };
    network.on("state.isLogged", [&](const Value&) { return !inside.empty(); });
    network.on("login", [&](const Value&) { inside = "1001"; });
    network.on("logout", [&](const Value&) {
        inside.clear();
        tell("LEVEL_CLOSED", "com.hollin.android.ext.fb.SESSION_CLOSED");
    });
    reachLogin();
    screen.tap("FACEBOOK");
    world.run(1_s);
    leaveFor(1_s);
    awaitSight("OK");
    network.on("login", [&](const Value&) {
        if (inside.empty()) inside = "1002";  // the network asks only if nobody is signed in
        tell("LEVEL_KEY_ACCESS_TOKEN", "local-token-" + inside);
    });
    screen.tap("OK");
    awaitSight("guest");
    screen.tap("guest");
    awaitScreen(GameState::LOBBY);
    closePopUps();
    lobby().send(NotesFacebook::FACEBOOK_CONNECT_FROM_GUEST);
    awaitScreen(GameState::LOBBY);
    EXPECT_EQ(player()->CorvaneProfileId, "Slots|Facebook|1002");

    inside = "1001";
    lobby().send(NotesGuest::GUEST_LOGOUT);
    awaitSight("guest");
    screen.tap("guest");
    awaitScreen(GameState::LOBBY);
    endApp();
    world.run(1_s);
    reachLogin();
    screen.tap("FACEBOOK");
    awaitScreen(GameState::LOBBY);
    EXPECT_EQ(player()->CorvaneProfileId, "Slots|Facebook|1002") << "also on the login screen";
}

TEST_P(FacebookLoginTest, GreetsThePlayerAndRemembersTheWay) {
    reachLogin();
    screen.tap("FACEBOOK");
    awaitSight("Welcome Ada");
    awaitScreen(GameState::LOBBY);
    EXPECT_EQ(player()->CorvaneProfileId, "Slots|Facebook|1001");
    EXPECT_EQ(rules->player("Slots|Facebook|1001").profile->FirstName, "Ada");

    endApp();
    world.run(1_s);
    start();
    awaitScreen(GameState::LOBBY);
    EXPECT_TRUE(session().isFacebookUser()) << "without a tap";
}

TEST_P(FacebookLoginTest, SignsATesterInAsWhomeverTheSettingsName) {
    settings = rt::Value::map({{"debug", "true"}, {"facebookAccessToken", "local-token-1002"}});
    reachLogin();
    screen.tap("FACEBOOK");
    awaitScreen(GameState::LOBBY);
    EXPECT_EQ(player()->CorvaneProfileId, "Slots|Facebook|1002");

    endApp();
    world.run(1_s);
    settings.set("productionDeployment", "true");
    start();
    awaitScreen(GameState::LOBBY);
    EXPECT_EQ(player()->CorvaneProfileId, "Slots|Facebook|1001");
}

TEST_P(FacebookLoginTest, SaysWhyItFailedAndLetsThePlayerChooseAgain) {
    struct Case {
        const char *level, *code, *message;
    };
    reachLogin();
    for (auto [level, code, message] :
         {Case{"LEVEL_ERROR", "SESSION_CLOSED_LOGIN_FAILED", "_facebookCheckLoggedIn"},
          {"LEVEL_ERROR_AUTHORIZATION", "REFUSED", "_facebookLoginError"},
          {"LEVEL_ERROR", "CODE_ERROR_USER_CANCEL", nullptr}}) {
        answerLogin(level, code);
        screen.tap("FACEBOOK");
        world.run(0.5_s);
        if (message) {
            awaitSight(kelo::gettext(message));
            screen.tap("OK");
        }
        world.run(2_s);
        EXPECT_TRUE(screen.find("FACEBOOK")) << code;
        EXPECT_TRUE(lobby().proxy<ApplicationStatusProxy>().isIdle());
    }
    screen.tap("guest");
    awaitScreen(GameState::LOBBY);
}

TEST_P(FacebookLoginTest, NamesThePlayerWhomTheServerRefuses) {
    reachLogin();
    auto witness = rt::make<kit::Witness>();
    witness->hear(mvcplugins::NotesConsole::ERROR, [](const Ref<Q9Error>& error) { return error->text(); });
    lobby().add(witness);
    rules->failNext("DiscoverFacebookAndroidGoogle", 5);
    screen.tap("FACEBOOK");
    world.run(2_s);
    EXPECT_TRUE(witness->take().ends_with(", PlatformProfileId:1001 "));
}

TEST_P(FacebookLoginTest, IsRepeatedOnceWhenItsTokenHasExpired) {
    reachLogin();
    int logins = 0;
    bool isOpen = false;  // a session that is still open hands out its old token again
    world.native.social->on("state.isLogged", [&](const Value&) { return isOpen; });
    world.native.social->on("logout", [&](const Value&) {
        isOpen = false;
        world.native.social->status("com.hollin.android.ext.fb.LEVEL_CLOSED", "SESSION_CLOSED");
    });
    world.native.social->on("login", [&](const Value&) {
        world.native.social->status("com.hollin.android.ext.fb.LEVEL_KEY_ACCESS_TOKEN",
                                    ++logins == 4 && !isOpen ? "local-token-1001" : "an old one");
        isOpen = true;
    });
    screen.tap("FACEBOOK");
    awaitSight("OK");
    EXPECT_EQ(logins, 2);
    screen.tap("OK");
    world.run(1_s);
    screen.tap("FACEBOOK");
    awaitScreen(GameState::LOBBY);
    EXPECT_EQ(logins, 4);
}

TEST_P(FacebookLoginTest, StaysTheSamePlayerAfterFollowingALink) {
    reachLogin();
    screen.tap("FACEBOOK");
    awaitScreen(GameState::LOBBY);
    lobby().proxy<LaunchInfoProxy>().utm.source = "a friend";
    leaveFor(1_s);
    EXPECT_EQ(player()->CorvaneProfileId, "Slots|Facebook|1001");
    EXPECT_FALSE(lobby().proxy<LaunchInfoProxy>().hasUtmData()) << "or the next return would sign in again";
    EXPECT_TRUE(isIn(GameState::LOBBY));
}

TEST_P(FacebookLoginTest, GoesOnWithTheOldSessionIfALinkCannotOpenAnother) {
    reachLogin();
    screen.tap("FACEBOOK");
    awaitScreen(GameState::LOBBY);
    const auto witness = rt::make<kit::Witness>();
    witness->hear(NotesShowSlotsOverlay::SHOW_NON_FATAL_ERROR_OVERLAY, "message");
    lobby().add(witness);
    for (const char* service : {"/graph/", "/Discovery/amf"}) {
        lobby().proxy<LaunchInfoProxy>().utm.source = "a friend";
        world.server.refuse(service, kit::FakeServer::ALWAYS);
        for (int returns = 0; returns < 3; ++returns) {
            leaveFor(1_s);
            world.run(10_s);
        }
        EXPECT_EQ(witness->take(), "message ") << service << ": once is enough";
        EXPECT_TRUE(lobby().proxy<ApplicationStatusProxy>().isIdle()) << service;
        EXPECT_TRUE(isIn(GameState::LOBBY)) << service;
        world.server.mend();
    }
}

TEST_P(FacebookLoginTest, IsOfferedToGuestsWhoHaveBoughtSomething) {
    reachLobby();
    closePopUps();
    for (const Ref<IPurchaseResponse>& bought : {Ref<IPurchaseResponse>(), rt::make<IPurchaseResponse>()}) {
        lobby().send(NotesPayment::PAYMENT_OFFERS_CLOSED,
                     rt::make<PaymentsClosedModel>(PaymentsOpener::DEFAULT, bought));
        world.run(1_s);
        EXPECT_EQ(bool(screen.find(PROMPT)), bool(bought));
    }
}

TEST_P(FacebookLoginTest, KeepsWhatAGuestHas) {
    reachLobby();
    closePopUps();
    leaveFor(1_s);
    EXPECT_FALSE(screen.find(PROMPT)) << "there is not much to lose yet";
    rules->player().profile->Coins = 10'000'000;
    rules->player().profile->Level = 3;
    leaveFor(121_s);
    closePopUps();
    leaveFor(1_s);
    awaitSight(PROMPT);
    screen.tap("Why should I log in?");
    world.run(1_s);
    EXPECT_TRUE(screen.find("Keep your chips"));
    screen.tap("FACEBOOK");
    screen.tap("ENTER EMAIL");  // ignored: the player has already chosen
    awaitSight("Welcome Ada");
    awaitScreen(GameState::LOBBY);
    EXPECT_GE(lobby().proxy<BalanceProxy>().balance(), 10'000'000);
    EXPECT_EQ(player()->Level, 3u);

    EXPECT_EQ(lobby().proxy<MobileCachedDataProxy>().retrieve(CachedSetting::MERGE_PROMPT), "false");
    leaveFor(1_s);
    EXPECT_FALSE(screen.find(PROMPT));
}

TEST_P(FacebookLoginTest, ALogoutAlsoEndsALoginThatWaitsForTheNetwork) {
    reachLogin();
    world.native.social->answer("login");  // says nothing yet
    screen.tap("FACEBOOK");
    lobby().send(NotesFacebook::FACEBOOK_LOGOUT, true);
    world.native.social->status("com.hollin.android.ext.fb.LEVEL_KEY_ACCESS_TOKEN", "local-token-1001");
    world.run(5_s);
    EXPECT_TRUE(isIn(GameState::LOGIN));
}

TEST_P(FacebookLoginTest, ASlowLogoutLeavesTheNextLoginAlone) {
    reachLogin();
    screen.tap("FACEBOOK");
    awaitScreen(GameState::LOBBY);
    world.native.social->answer("logout");
    lobby().send(NotesFacebook::FACEBOOK_LOGOUT, true);
    awaitScreen(GameState::LOGIN);
    screen.tap("guest");
    world.run(0.5_s);
    world.native.social->status("com.hollin.android.ext.fb.LEVEL_CLOSED", "SESSION_CLOSED");
    awaitScreen(GameState::LOBBY);
    EXPECT_TRUE(session().isGuestUser());
}
