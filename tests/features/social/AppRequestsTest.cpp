#include "features/social/AppRequests.hpp"

#include "common/notes/SocialNotes.hpp"
#include "kit/WholeApp.hpp"
#include "services/network/CookiesProxy.hpp"

using namespace kelo;

namespace {

struct AppRequestsTest : kit::WholeApp {
    void SetUp() override {
        reachLogin();
        screen.tap("FACEBOOK");
        awaitScreen(GameState::LOBBY);
    }
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Phone, AppRequestsTest, testing::Values(DeviceLayout::PHONE), kit::nameOfLayout);

TEST_P(AppRequestsTest, GoToWhomTheNetworkLetsThePlayerPick) {
    AppRequestOutcome outcome;
    auto sender = lobby().service<IAppRequestSenderService>();
    sender->sigComplete.once(&lobby(), [&](const AppRequestOutcome& sent) { outcome = sent; });
    sender->sendAppRequest({.title = "Come",
                            .message = "Play",
                            .data = Value::map({{"type", "OTHER_REQUEST"}}),
                            .filters = {{"All", {"1002", "2001"}}},
                            .excludedIds = {"2002"}});
    world.run(1_s);
    ASSERT_EQ(outcome.recipientPlatformProfileIds.size(), 1u);
    EXPECT_EQ(rules->state.requests.last()->to, outcome.recipientPlatformProfileIds[0]);
}

TEST_P(AppRequestsTest, GoToManyInGroups) {
    Friends friends;
    for (const auto& known : lobby().proxy<mvcplugins::PlatformProxy>().friendsWithoutAppInstalled())
        friends.push_back(known);
    ASSERT_EQ(friends.size(), 60u);
    world.loop.jumpWallClock(0.5_ms);
    lobby().send(NotesInvites::SEND_INVITE_SOCIAL_REQUESTS, ChosenFriends{"Leaderboard", friends});
    world.run(2_s);
    std::map<std::string, int> sent;  // by dialog: how many requests it has sent
    for (const auto& request : rules->state.requests.all())
        if (request->from == "1001") ++sent[request->id.substr(0, request->id.find('_'))];
    ASSERT_EQ(sent.size(), 2u);
    EXPECT_EQ(sent.begin()->second + sent.rbegin()->second, 60);
    EXPECT_EQ(std::max(sent.begin()->second, sent.rbegin()->second), 50);
    const std::string times = lobby().proxy<CookiesProxy>().readCookie(CookieKeys::INVITED_USERS);
    EXPECT_EQ(times.find('.'), times.npos) << "they are whole milliseconds";
}
