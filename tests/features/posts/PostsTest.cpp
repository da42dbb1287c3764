#include "common/notes/LoginNotes.hpp"
#include "common/notes/SocialNotes.hpp"
#include "features/posts/OpenGifts.hpp"
#include "kit/WholeApp.hpp"
#include "model/player/Balance.hpp"
#include "model/player/LevelProgress.hpp"

using namespace kelo;

namespace {

struct PostsTest : kit::WholeApp {
    void signIn() {
        reachLogin();
        screen.tap("FACEBOOK");
        awaitScreen(GameState::LOBBY);
    }
    void shareLevel() {
        lobby().send(NotesSocial::PUBLISH_LEVEL_UP, {.currentLevel = 12});
        world.run(2_s);
    }
    void comeBackAsGuest(const std::string& gift) {  // by the link of a shared gift
        lobby().send(NotesFacebook::FACEBOOK_LOGOUT, true);
        awaitScreen(GameState::LOGIN);
        lobby().proxy<OpenGiftProxy>().setPendingOpenGiftId(gift);
        screen.tap("guest");
        awaitScreen(GameState::LOBBY);
        world.run(3_s);
    }
    static double balance() { return lobby().proxy<BalanceProxy>().balance(); }
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Phone, PostsTest, testing::Values(DeviceLayout::PHONE), kit::nameOfLayout);

TEST_P(PostsTest, SharedGiftsAreClaimedOnce) {
    signIn();
    shareLevel();
    ASSERT_EQ(rules->state.openGifts.count(), 1);
    const std::string gift = rules->state.openGifts.last()->id;
    EXPECT_EQ(gift.size(), 32u);
    comeBackAsGuest(gift);
    EXPECT_EQ(balance(), server::NEW_PLAYER_COINS + server::OPEN_GIFT_COINS);
    comeBackAsGuest(gift);
    awaitSight("You have claimed this gift before.");
    EXPECT_EQ(balance(), server::NEW_PLAYER_COINS + server::OPEN_GIFT_COINS);
}

TEST_P(PostsTest, SharedGiftsSurviveAGap) {
    signIn();
    shareLevel();
    const std::string gift = rules->state.openGifts.last()->id;
    world.server.on("/Slots/amf", [this, calls = 0](auto& request) mutable {
        const bool isLost = rt::amf::readMessage(request.body).target == "ClaimOpenGift" && ++calls <= 3;
        return isLost ? kit::FakeServer::Answer{.status = 503} : kit::answerBy(*rules, request);
    });
    comeBackAsGuest(gift);
    world.run(30_s);
    EXPECT_EQ(balance(), server::NEW_PLAYER_COINS + server::OPEN_GIFT_COINS);
}

// The message for an offline device leads to a logout.
TEST_P(PostsTest, SharedGiftsSurviveALogoutDuringAGap) {
    signIn();
    shareLevel();
    bool isLost = true;
    world.server.on("/Slots/amf", [&, this](auto& request) {
        const bool isClaim = rt::amf::readMessage(request.body).target == "ClaimOpenGift";
        return isClaim && isLost ? kit::FakeServer::Answer{.status = 503} : kit::answerBy(*rules, request);
    });
    comeBackAsGuest(rules->state.openGifts.last()->id);
    isLost = false;
    lobby().send(NotesGuest::GUEST_LOGOUT);
    awaitSight("OK");
    screen.tap("OK");
    awaitSight("guest");
    screen.tap("guest");
    awaitScreen(GameState::LOBBY);
    world.run(3_s);
    EXPECT_EQ(balance(), server::NEW_PLAYER_COINS + server::OPEN_GIFT_COINS);
}

TEST_P(PostsTest, PromiseNothingThatCannotBePosted) {
    reachLobby();
    shareLevel();
    EXPECT_TRUE(screen.find("Facebook needed")) << "a guest has no friends there yet";
    EXPECT_EQ(rules->state.openGifts.count(), 0);
}
