#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "features/account/AccountProxy.hpp"
#include "kit/WholeApp.hpp"
#include "kit/Witness.hpp"
#include "model/app/CachedData.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "services/platform/PlatformRecords.hpp"
#include "shell/overlay/OverlayProxy.hpp"

using namespace kelo;

namespace {

struct AccountOfTheApp : kit::WholeApp {
    void tap(const char* nameOrText) {
        screen.tap(nameOrText);
        world.run(500_ms);
    }
    void openOverlay() {
        tap("EMAIL");
        awaitSight("SIGN UP");
    }
    void type(const char* field, const std::string& text) {
        constexpr int LONGEST = 30;
        tap(field);
        screen.window->sigKey.dispatch(rt::Key::end);
        for (int i = 0; i < LONGEST; ++i) screen.window->sigKey.dispatch(rt::Key::backspace);
        screen.window->sigText.dispatch(text);
        world.run(500_ms);
    }
    void signUp() {
        openOverlay();
        fillIn();
    }
    void signUpAndReturn(const char* password) {  // types it, but doesn't send it
        signUp();
        awaitScreen(GameState::LOBBY);
        lobby().send(NotesHollin::HOLLIN_LOGOUT, true);
        awaitSight("EMAIL");
        openOverlay();
        tap("SIGN IN");
        type("password", password);
    }
    void fillIn() {
        tap("SIGN UP");
        type("e-mail", "ana@example.com");
        type("password", "sesame1");
        type("repetition", "sesame1");
        tap("send");
        awaitSight("SEND AGAIN");
    }
    // A guest is the last player. The next login to the network first tries to end its old session, in vain here.
    void leaveNetworkOpen() {
        reachLogin();
        world.native.social->answer("logout");
        tap("FACEBOOK");
        awaitScreen(GameState::LOBBY);
        lobby().send(NotesFacebook::FACEBOOK_LOGOUT, true);
        awaitSight("guest");
        tap("guest");
        awaitScreen(GameState::LOBBY);
        lobby().send(NotesGuest::GUEST_LOGOUT);
        awaitSight("EMAIL");
    }
    void restart() {
        endApp();
        world.run(1_s);
        start();
    }
    static const HollinLoginCredentials& credentials() {
        return *lobby().proxy<HollinLoginProxy>().credentials();
    }
};

}  // namespace

TEST_P(AccountOfTheApp, ANewPlayerComesInOnceTheAddressIsConfirmed) {
    reachLogin();
    openOverlay();
    save("account-start");
    tap("SIGN UP");
    type("e-mail", "ana@exam ple.com");
    tap("Sign up");
    save("account-signup");
    screen.window->setKeyboardRect(
        {0, app->device.size.height * 0.53, app->device.size.width, app->device.size.height * 0.47});
    type("password", "sesame1");
    screen.window->sigKey.dispatch(rt::Key::enter);
    screen.window->sigText.dispatch("sesam");
    world.run(500_ms);
    save("account-signup-keyboard");
    tap("send");
    screen.window->setKeyboardRect({});
    world.run(500_ms);
    type("repetition", "sesame1");
    tap("send");
    awaitSight("SEND AGAIN");
    save("account-checkmail");
    awaitScreen(GameState::LOBBY);
    const auto player = lobby().proxy<MobileSessionProxy>().connection().currentUser()->platformProfileId;

    restart();
    awaitScreen(GameState::LOBBY);
    EXPECT_EQ(lobby().proxy<MobileSessionProxy>().connection().currentUser()->platformProfileId, player);

    lobby().send(NotesHollin::HOLLIN_LOGOUT, true);
    EXPECT_EQ(credentials().email, "ana@example.com");
    EXPECT_FALSE(credentials().canLogin());
}

// Somebody else may be there next, also if an error has logged the player out.
TEST_P(AccountOfTheApp, OpensItselfOnlyUntilItsPlayerIsLoggedOut) {
    reachLogin();
    signUp();
    awaitScreen(GameState::LOBBY);
    world.server.refuse("", kit::FakeServer::ALWAYS);
    restart();
    awaitSight("OK");
    screen.tap("OK");
    awaitSight("EMAIL");
    world.server.mend();
    openOverlay();
}

TEST_P(AccountOfTheApp, IsNotOpenToAGuestWhoWasFaster) {
    reachLogin();
    signUp();
    awaitScreen(GameState::LOBBY);
    world.server.delay("/status/", 5_s);  // the account would open itself then
    restart();
    awaitSight("guest");
    tap("guest");
    awaitScreen(GameState::LOBBY);
    lobby().send(NotesHollin::HOLLIN_CONNECT_FROM_GUEST);
    awaitSight("SIGN UP");
}

TEST_P(AccountOfTheApp, IsNotOpenAfterAClosingToWhoMayNotKeepThePassword) {
    reachLogin();
    lobby().proxy<MobileCachedDataProxy>().store(CachedSetting::HOLLIN_SAVE_CREDENTIALS, "false");
    signUp();
    awaitScreen(GameState::LOBBY);
    lobby().send(NotesHollin::HOLLIN_RESTART);  // for new game data; the player goes on
    awaitScreen(GameState::LOBBY);
    for (int closings = 0; closings < 2; ++closings) {  // the second one closes the form
        rules->setStatus(false, "Back at noon.");
        app->deactivate();
        world.loop.sleep(130_s);
        app->activate();
        awaitSight("Back at noon.");
        rules->setStatus(true);
        world.run(700_s);
        openOverlay();
    }
}

TEST_P(AccountOfTheApp, AConfirmedAddressOpensNoClosedService) {
    reachLogin();
    signUp();
    rules->setStatus(false, "Back at noon.");
    app->deactivate();
    app->activate();
    awaitSight("Back at noon.");
    world.run(15_s);
    EXPECT_TRUE(isIn(GameState::LOGIN));
}

TEST_P(AccountOfTheApp, AConfirmedAddressDoesNotOvertakeAnotherLogin) {
    leaveNetworkOpen();
    world.server.delay("/token/get/", 5_s);
    signUp();
    for (int pages = 0; pages < 3; ++pages) {
        app->back();
        world.run(1_s);
    }
    auto witness = rt::make<kit::Witness>();
    witness->hear(NotesHollin::HOLLIN_LOGIN_COMPLETE, "ana");
    lobby().add(witness);
    tap("FACEBOOK");
    world.run(15_s);
    EXPECT_EQ(witness->take(), "");
    EXPECT_TRUE(screen.find("OK")) << "the session is still open, and may be somebody else's";
    EXPECT_FALSE(lobby().proxy<MobileSessionProxy>().isLoggedIn());
}

TEST_P(AccountOfTheApp, ALoginThatWaitsForTheNetworkOpensNoClosedService) {
    leaveNetworkOpen();
    rules->setStatus(false, "Back at noon.");
    world.server.delay("/status/", 3_s);
    restart();
    awaitSight("FACEBOOK");
    tap("FACEBOOK");
    awaitSight("Back at noon.");
    world.run(15_s);
    EXPECT_TRUE(isIn(GameState::LOGIN));
}

TEST_P(AccountOfTheApp, AFormThatIsLeftForgetsThePassword) {
    reachLogin();
    signUpAndReturn("sesame1");
    world.server.delay("/token/get/", 2_s);
    for (const char* way : {"send", "back", "back"}) tap(way);
    openOverlay();
}

TEST_P(AccountOfTheApp, AFailedSignUpKeepsTheAddress) {
    reachLogin();
    openOverlay();
    tap("SIGN UP");
    type("e-mail", "ana@example.com");
    for (const char* field : {"password", "repetition"}) type(field, "sesame1");
    world.server.refuse("/register/");
    tap("send");
    awaitSight("Sign-up did not work");
    tap("SIGN UP");
    EXPECT_TRUE(screen.find("ana@example.com"));
}

TEST_P(AccountOfTheApp, LeadsThroughItsPagesAndBack) {
    reachLogin();
    openOverlay();
    tap("SIGN IN");
    type("e-mail", "nobody@example.com");
    type("password", "sesame1");
    tap("send");
    awaitSight("We do not know this email address");
    save("account-unknown");
    tap("SIGN UP");
    tap("back");
    EXPECT_TRUE(screen.find("Save my login details"));
    app->back();
    world.run(1_s);
    app->back();
    awaitSight("guest");
    EXPECT_FALSE(lobby().proxy<OverlayProxy>().isShowingOverlay());

    signUpAndReturn("sesame2");
    save("account-signin");
    world.server.delay("/token/get/", 2_s);
    tap("send");
    save("account-signin-busy");
    awaitSight("This password is not right");
    EXPECT_FALSE(credentials().canLogin()) << "or the app would try it again at the next start";
    save("account-signin-feedback");
    tap("RESET");
    save("account-reset");
    tap("send");
    awaitSight("SEND AGAIN");
    save("account-checkmail-reset");
    tap("SIGN IN");
    type("password", "sesame1");
    tap("tick");
    world.server.refuse("/token/get/", 3);  // a short gap in the network
    tap("send");
    awaitScreen(GameState::LOBBY);

    restart();
    awaitSight("SIGN UP");
    EXPECT_EQ(credentials().email, "ana@example.com");
    EXPECT_FALSE(credentials().canLogin()) << "the player didn't want them to be kept";
}

TEST_P(AccountOfTheApp, WhoGoesBackWhileSigningInStaysOut) {
    reachLogin();
    signUpAndReturn("sesame1");
    world.server.delay("/token/get/", 5_s);
    for (const char* way : {"send", "back", "back"}) tap(way);
    world.run(10_s);
    EXPECT_TRUE(isIn(GameState::LOGIN));
    tap("guest");
    awaitScreen(GameState::LOBBY);
}

TEST_P(AccountOfTheApp, ALateAnswerLeavesTheNextFormAlone) {
    reachLogin();
    openOverlay();
    for (const char* way : {"SIGN IN", "Forgotten your password?"}) tap(way);
    type("e-mail", "nobody@example.com");
    world.server.delay("/password/reset/", 5_s);
    for (const char* way : {"send", "back", "back", "SIGN UP"}) tap(way);
    type("e-mail", "ana@example.com");
    world.run(5_s);
    EXPECT_TRUE(screen.find("repetition")) << "the player is still signing up";
}

TEST_P(AccountOfTheApp, WhoGoesBackWhileSigningUpStillComesIn) {
    reachLogin();
    openOverlay();
    tap("SIGN UP");
    type("e-mail", "ana@example.com");
    for (const char* field : {"password", "repetition"}) type(field, "sesame1");
    world.server.delay("/register/", 5_s);
    for (const char* way : {"send", "back"}) tap(way);
    awaitScreen(GameState::LOBBY);
}

TEST_P(AccountOfTheApp, TheWaitForAMailEndsWithTheNextLogin) {
    reachLogin();
    signUp();
    rt::Date& readAfter = rules->state.accounts.last()->created;
    for (int i = 0; i < 3; ++i) tap("back");
    awaitScreen(GameState::LOGIN);
    tap("guest");
    awaitScreen(GameState::LOBBY);
    world.run(15_s);
    EXPECT_TRUE(isIn(GameState::LOBBY));
    EXPECT_TRUE(lobby().proxy<MobileSessionProxy>().isGuestUser());

    lobby().proxy<OverlayProxy>().closeAll();  // the new player's welcome
    lobby().send(NotesGuest::GUEST_LOGOUT);
    awaitSight("EMAIL");
    readAfter = {rt::wallMs() + 20_s};
    openOverlay();
    tap("SIGN IN");
    type("password", "sesame1");
    tap("send");
    awaitSight("SEND AGAIN");
    app->deactivate();
    world.loop.sleep(60_s);
    app->activate();
    awaitScreen(GameState::LOBBY);
    EXPECT_TRUE(lobby().proxy<MobileSessionProxy>().isHollinUser());
}

TEST_P(AccountOfTheApp, AConfirmedAddressComesInAsItselfWhateverIsTypedMeanwhile) {
    reachLogin();
    signUp();
    for (const char* way : {"back", "back", "SIGN IN", "Forgotten your password?"}) tap(way);
    type("e-mail", "ben@example.com");
    tap("send");
    awaitScreen(GameState::LOBBY);
    EXPECT_EQ(credentials().email, "ana@example.com");
}

TEST_P(AccountOfTheApp, ALinkLeavesThePlayerWhoTheyAre) {
    reachLogin();
    signUp();
    awaitScreen(GameState::LOBBY);
    auto& session = lobby().proxy<MobileSessionProxy>();
    const auto old = session.session()->Bytes;
    const auto player = session.connection().currentUser()->platformProfileId;
    const int leavings = world.server.cookiesForgotten;
    world.native.tools->launched =
        rt::Value::map({{"launchUri", "https://example.com/vip"}, {"utmSource", "friend"}});
    app->deactivate();
    world.loop.sleep(1_s);
    app->activate();
    await("a new session", [&] { return session.session() && session.session()->Bytes != old; });
    EXPECT_TRUE(session.isHollinUser());
    EXPECT_EQ(session.connection().currentUser()->platformProfileId, player);
    EXPECT_EQ(world.server.cookiesForgotten, leavings) << "nobody has left meanwhile";
    EXPECT_TRUE(isIn(GameState::LOBBY));
}

TEST_P(AccountOfTheApp, WhoIsRefusedCanSignInOtherwise) {
    reachLogin();
    signUp();
    awaitScreen(GameState::LOBBY);
    rules->failNext("DiscoverHollinAndroidGoogle", 1, 1000);
    restart();
    awaitSight("OK");
    screen.tap("OK");
    awaitSight("EMAIL");
    openOverlay();
}

TEST_P(AccountOfTheApp, NobodyElseIsSignedInBehindTheForm) {
    reachLogin();
    tap("FACEBOOK");
    awaitScreen(GameState::LOBBY);
    world.server.delay("/status/", 5_s);
    restart();
    awaitSight("EMAIL");
    openOverlay();
    world.run(10_s);
    EXPECT_TRUE(isIn(GameState::LOGIN));

    world.server.delay("/status/", 12_s);
    restart();
    awaitSight("FACEBOOK");
    tap("FACEBOOK");
    awaitScreen(GameState::LOBBY);
    const auto session = lobby().proxy<MobileSessionProxy>().session()->Bytes;
    world.run(15_s);
    EXPECT_EQ(lobby().proxy<MobileSessionProxy>().session()->Bytes, session)
        << "nor is the player, once more";
}

TEST_P(AccountOfTheApp, AGuestWhoSignsUpKeepsCoinsAndLevel) {
    reachLobby();
    lobby().proxy<OverlayProxy>().closeAll();  // the new player's welcome
    const server::Player& guest = rules->player();
    const double coins = guest.profile->Coins;
    lobby().send(NotesHollin::HOLLIN_CONNECT_FROM_GUEST);
    awaitSight("SIGN UP");
    fillIn();
    awaitScreen(GameState::LOBBY);
    EXPECT_TRUE(lobby().proxy<MobileSessionProxy>().isHollinUser());
    EXPECT_EQ(guest.profile->Platform, "Hollin");
    EXPECT_GE(lobby().proxy<PlayerProfileProxy>().playerProfile()->Coins, coins);
}

INSTANTIATE_TEST_SUITE_P(Layouts, AccountOfTheApp, kit::LAYOUTS, kit::nameOfLayout);
