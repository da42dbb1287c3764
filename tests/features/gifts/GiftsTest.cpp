#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/SocialNotes.hpp"
#include "common/utils/Dates.hpp"
#include "features/gifts/Gifts.hpp"
#include "kit/WholeApp.hpp"
#include "kit/Witness.hpp"
#include "model/machines/SlotStatus.hpp"
#include "model/player/Balance.hpp"
#include "runtime/value/Json.hpp"
#include "shell/overlay/OverlayProxy.hpp"

using namespace kelo;

namespace {

struct GiftsTest : kit::WholeApp {
    void signIn() {
        reachLogin();
        enter();
    }
    void enter() {
        screen.tap("FACEBOOK");
        awaitScreen(GameState::LOBBY);
    }
    void acceptGifts() {
        awaitSight("ACCEPT");
        save("gifts-received");
        screen.tap("ACCEPT");
    }
    void openPanel() {
        awaitSight("ACCEPT");
        lobby().proxy<OverlayProxy>().closeAll();
        lobby().send(NotesMetaData::LOAD_METADATA_SERVICE);  // ends the hint for new players
        world.run(1_s);
        screen.tap("statusBar/icons/iconGifting");
        world.run(1_s);
    }
    std::vector<Ref<server::AppRequest>> requestsFrom(std::string_view sender) const {
        std::vector<Ref<server::AppRequest>> found;
        for (auto& request : rules->state.requests.all())
            if (request->from == sender) found.push_back(request);
        return found;
    }
    void leaveMachine() {
        lobby().proxy<OverlayProxy>().closeAll();
        lobby().send(NotesSlots::ACTIVE_SLOT_UNLOADED);
        world.run(2_s);
    }
    static double balance() { return lobby().proxy<BalanceProxy>().balance(); }
    static bool canGetCoins(const char* id) {
        return lobby().proxy<DirectGiftStatusProxy>().canSendGiftToPlayer(GiftGroup::COINS, id);
    }
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Layouts, GiftsTest, kit::LAYOUTS, kit::nameOfLayout);

TEST_P(GiftsTest, AreAcceptedAndAnswered) {
    reachLogin();
    const Ref<server::AppRequest> older = rules->state.requests.all()[0];
    older->data = R"({"type": "GIFT"})";  // without a token, so that the one from the settings is used
    Value settings = lobby().proxy<ConsoleProxy>().console->externalParameters();
    settings.set("fallbackGiftToken", "seed-gift-1");
    enter();
    acceptGifts();
    const rt::Point button = kit::middleOf(*screen.find("ACCEPT"));
    for (int tap = 0; tap < 2; ++tap) {  // ignored, also when the button means SEND BACK
        screen.tapAgain(button);
        world.run(0.3_s);
    }
    world.run(0.4_s);
    const double coins = rules->player("Slots|Facebook|1001").profile->Coins;
    EXPECT_EQ(balance(), coins - 2 * server::GIFT_COINS) << "they are on their way";
    world.run(3_s);
    EXPECT_EQ(balance(), coins);

    screen.tap("SEND BACK");
    awaitSight("SEND CHIPS");
    save("friend-selector");
    EXPECT_TRUE(screen.find("2 of 61 Friends")) << "those who have sent something";
    auto witness = rt::make<kit::Witness>();
    witness->hear(NotesDirectGifts::SEND_GIFT_BATCH_COMPLETE,
                  [](const Value& news) { return rt::json::write(news); });
    lobby().add(witness);
    screen.tap("SEND CHIPS");
    world.run(2_s);
    EXPECT_EQ(witness->take(), R"({"batchNumber":1,"totalBatches":1} )");
    const auto sent = requestsFrom("1001");
    ASSERT_EQ(sent.size(), 2u);
    const Value data = rt::json::parse(sent[0]->data);
    EXPECT_EQ(data["type"].text() + " " + data["kelo_vir1"].text(), "GIFT SendGiftBack");
    EXPECT_FALSE(canGetCoins(sent[0]->to.c_str()));
    EXPECT_TRUE(canGetCoins("2050"));

    // These friends can't get another gift today, not even after a restart of the app.
    endApp();
    world.run(1_s);
    start();
    awaitScreen(GameState::LOBBY);
    EXPECT_FALSE(canGetCoins(sent[0]->to.c_str()));
    EXPECT_FALSE(screen.find("ACCEPT"));
}

TEST_P(GiftsTest, GoToTheSameFriendsEachDay) {
    signIn();
    awaitSight("ACCEPT");
    auto choose = [this] {
        lobby().proxy<OverlayProxy>().closeAll();
        lobby().send(NotesSocial::SHARE_COINS_VIA_FRIEND_SELECTOR);
        world.run(2_s);
    };
    choose();
    screen.tap("SEND CHIPS");
    world.run(2_s);
    choose();
    EXPECT_TRUE(screen.find("11 of 61 Friends")) << "who had nothing yet";
    world.loop.sleep(DateUtils::MILLISECONDS_IN_A_DAY);  // the app stays open
    world.run(1_s);
    choose();
    EXPECT_TRUE(screen.find("50 (max) of 61 Friends"));
}

TEST_P(GiftsTest, WaitWhileTheyCannotBeClaimed) {
    rules->failNext("ClaimTokenGifts", 5, 3);
    signIn();
    acceptGifts();
    awaitSight("OK");
    EXPECT_FALSE(screen.find("SEND BACK"));
    auto count = [] {
        return lobby().proxy<PendingDirectGiftsProxy>().getPendingGiftRequests(GiftGroup::COINS).size();
    };
    EXPECT_EQ(count(), 2u);
    lobby().send(NotesDirectGifts::CLAIM_COIN_GIFTS);
    world.run(4_s);
    EXPECT_EQ(count(), 0u);
}

TEST_P(GiftsTest, AreCountedAlsoWithoutAnAnswer) {
    delayAnswer("ClaimTokenGifts");
    signIn();
    const double before = balance();
    acceptGifts();
    world.run(32_s);
    EXPECT_EQ(balance(), before + 2 * server::GIFT_COINS);
}

TEST_P(GiftsTest, TheTapThatClosesTheirPanelOpensNoMachine) {
    signIn();
    openPanel();
    auto hasOpenedSomething = [] {
        return !isIn(GameState::LOBBY) || lobby().proxy<OverlayProxy>().isShowingOverlay();
    };
    screen.tap("honeyhollow");
    world.run(1_s);
    EXPECT_FALSE(screen.find("ASK FOR CHIPS"));
    EXPECT_FALSE(hasOpenedSomething());
    screen.tap("honeyhollow");
    world.run(1_s);
    EXPECT_TRUE(hasOpenedSomething());
}

TEST_P(GiftsTest, GoToWhomThePlayerChooses) {
    signIn();
    openPanel();
    save("social-panel");
    EXPECT_TRUE(screen.find("ASK FOR CHIPS"));
    screen.tap("SEND CHIPS");
    awaitSight("REMOVE ALL");
    EXPECT_FALSE(lobby().mediator("GetSocialPanelMediator"));
    screen.tap("REMOVE ALL");
    world.run(1_s);
    EXPECT_FALSE(screen.find("SEND CHIPS")) << "to nobody";
    screen.tap("search");
    world.run(1_s);
    world.run(1_s);
    screen.window->sigText.dispatch("n ordóñ");
    world.run(1_s);
    EXPECT_TRUE(screen.find("Ben Ordóñez"));
    EXPECT_FALSE(screen.find("Eve Holm"));
    screen.tap("Ben Ordóñez");
    world.run(1_s);
    EXPECT_TRUE(screen.find("1 of 1 Friends")) << "those whom the search shows";
    screen.tap("SEND CHIPS");
    world.run(2_s);
    EXPECT_EQ(requestsFrom("1001").size(), 1u);
}

TEST_P(GiftsTest, GoToFriendsWithoutAChoice) {
    signIn();
    awaitSight("ACCEPT");
    lobby().proxy<OverlayProxy>().closeAll();
    for (const char* friendId : {"1002", "1002", "nobody"}) {  // only one gift a day, and only to friends
        lobby().send(NotesSocial::SHARE_COINS_DIRECT, std::string(friendId));
        world.run(2_s);
    }
    EXPECT_EQ(requestsFrom("1001").size(), 1u);
    lobby().send(NotesSocial::SHARE_COINS_RANDOM_FRIENDS);
    world.run(2_s);
    std::set<std::string> friends;
    for (const auto& request : requestsFrom("1001")) friends.insert(request->to);
    EXPECT_EQ(friends.size(), 11u);
}

TEST_P(GiftsTest, OfMachinesLastLongerThanTheApp) {
    signIn();
    auto isOpen = [] {
        return SlotPlayableStatus(lobby()).hasSlotBeenGifted(
            *lobby().proxy<SlotsProxy>().getSlotById("frogroyal"));
    };
    EXPECT_FALSE(isOpen());
    rules->player("Slots|Facebook|1001").unlockedSlots.push_back("frogroyal");
    endApp();
    world.run(1_s);
    start();
    awaitScreen(GameState::LOBBY);
    EXPECT_TRUE(isOpen());
}

TEST_P(GiftsTest, InvitationsGoOutOnceADay) {
    signIn();
    awaitSight("ACCEPT");
    auto invite = [&] {
        lobby().proxy<OverlayProxy>().closeAll();
        lobby().send(NotesSocial::INVITE_FRIENDS, {});
        world.run(1_s);
    };
    invite();
    save("friend-selector-invite");
    screen.tap("SELECT ALL");
    world.run(1_s);
    EXPECT_TRUE(screen.find("50 (max) of 60 Friends"));
    const auto friends = lobby().proxy<mvcplugins::PlatformProxy>().friendsWithoutAppInstalled();
    const Q9PlatformFriendVO &first = *friends[0], &last = *friends.back();
    screen.tap("search");
    world.run(1_s);
    screen.window->sigText.dispatch(last.firstName);
    world.run(1_s);
    screen.tap(last.firstName + " " + last.lastName);
    screen.tap("send");
    world.run(2_s);
    EXPECT_EQ(requestsFrom("1001").size(), 50u) << "the last one takes the first one's place";
    invite();
    EXPECT_TRUE(screen.find("0 of 10 Friends"));
    lobby().proxy<OverlayProxy>().closeAll();
    lobby().send(NotesSocial::INVITE_FRIENDS, {{first.platformProfileId, last.platformProfileId}});
    world.run(1_s);
    EXPECT_TRUE(screen.find("0 of 1 Friends")) << "of these two, the other has been invited";
    world.loop.jumpWallClock(DateUtils::MILLISECONDS_IN_A_DAY + 1_s);
    invite();
    EXPECT_TRUE(screen.find("0 of 60 Friends"));
}

TEST_P(GiftsTest, KnowWhoHasBegunToPlayHalfAnHourLater) {
    auto& log = world.server.log;
    auto lists = [&] {
        return std::count_if(log.begin(), log.end(),
                             [](auto& address) { return address.find("me/friends") != address.npos; });
    };
    signIn();
    const auto before = lists();
    world.loop.sleep(1790_s);
    world.run(1_s);
    EXPECT_EQ(lists(), before);
    world.loop.sleep(10_s);
    world.run(1_s);
    EXPECT_EQ(lists(), before + 1);
}

TEST_P(GiftsTest, NeedTheFriendsList) {
    world.native.social->player = "1002";
    signIn();
    EXPECT_FALSE(screen.find("ACCEPT")) << "nobody knows yet whether they come from friends";
    lobby().proxy<OverlayProxy>().closeAll();
    lobby().send(NotesSocial::INVITE_FRIENDS, {});
    awaitSight("SHOW FRIENDS");
    save("permission-friends");
    screen.tap("SHOW FRIENDS");
    awaitSight("0 of 60 Friends");
}

TEST_P(GiftsTest, MayComeFromWhoBeginsToPlayAfterTheLogin) {
    const Ref<server::AppRequest> gift = rules->state.requests.where("receiver = ?", {"1001"})[0];
    rules->state.requests.remove();
    bool isPlaying = false;
    world.server.on("me/friends", [&](const rt::http::Request& request) {
        return isPlaying ? kit::answerBy(*rules, request)
                         : kit::FakeServer::Answer{.body = R"({"data": []})"};
    });
    signIn();
    isPlaying = true;
    rules->state.requests.add(gift);
    leaveMachine();
    EXPECT_TRUE(screen.find("ACCEPT"));
}

TEST_P(GiftsTest, GoOutSoonAfterTheFriendsWereMissingAtTheLogin) {
    bool isDown = true;
    for (const char* list : {"me/friends", "me/invitable_friends"})
        world.server.on(list, [&](const rt::http::Request& request) {
            return isDown ? kit::FakeServer::Answer{500, R"({"error": {"code": 2}})"}
                          : kit::answerBy(*rules, request);
        });
    signIn();
    isDown = false;
    world.loop.sleep(20_s);
    world.run(1_s);
    leaveMachine();
    EXPECT_TRUE(screen.find("ACCEPT"));
    lobby().proxy<OverlayProxy>().closeAll();
    lobby().send(NotesSocial::SHARE_COINS_VIA_FRIEND_SELECTOR);
    world.run(1_s);
    EXPECT_TRUE(screen.find("50 (max) of 61 Friends"));
    lobby().proxy<OverlayProxy>().closeAll();
    lobby().send(NotesSocial::INVITE_FRIENDS, {});
    awaitSight("SELECT ALL");
}

TEST_P(GiftsTest, AreOfferedOnlyOnTheDeviceThatHasAcceptedThem) {
    signIn();
    acceptGifts();
    world.run(3_s);
    EXPECT_TRUE(rules->state.requests.where("receiver = ?", {"1001"}).empty());
}

TEST_P(GiftsTest, AreNotForgottenByAnOlderProfile) {
    signIn();
    awaitSight("ACCEPT");
    lobby().proxy<OverlayProxy>().closeAll();
    world.server.on("/Lobby/amf", [this](const rt::http::Request& request) {
        if (rt::amf::readMessage(request.body).target == "GetPlayerProfile")
            world.server.delay("/Lobby/amf", 5_s);
        return kit::answerBy(*rules, request);
    });
    lobby().send(NotesApplication::ACTIVATE_AND_SYNC);
    world.run(1_s);
    lobby().send(NotesSocial::SHARE_COINS_DIRECT, std::string("1002"));
    world.run(8_s);
    EXPECT_FALSE(canGetCoins("1002"));
}
