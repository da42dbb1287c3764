#include "Client.hpp"
#include "runtime/value/Json.hpp"

using namespace kelo;
using namespace kelo::server;

// What players of the simulated social network have of one another.
class FriendsTest : public testing::Test {
protected:
    FriendsTest() {
        auto asked = dana.request<AndroidDiscoveryRequest>(
            {{"PlatformProfileId", "1002"}, {"AccessToken", "local-token-1002"}});
        dana.session = dana.call<DiscoverResult>("DiscoverFacebookAndroidGoogle", asked)->Session;
    }
    Value graph(const std::string& path) {
        const std::string address = "/graph/v2.4/" + path + "?access_token=local-token-1002";
        return rt::json::parse(rt::asText(server->answer({.address = address}).body))["data"];
    }

    kit::World world;
    Ref<Operator> server = rt::make<Operator>(Operator::Options());
    Client dana{*server};
};

TEST_F(FriendsTest, AreShownToWhoAllowsIt) {
    EXPECT_EQ(graph("me/friends").size(), 0u);
    const std::string agreed = R"({"access_token": "local-token-1002", "permissions": ["user_friends"]})";
    server->answer({.isPost = true, .address = "/local/permissions", .body = {agreed.begin(), agreed.end()}});
    EXPECT_EQ(graph("me/friends").size(), 61u);
    EXPECT_EQ(graph("me/invitable_friends").size(), 60u);
    const std::string portrait = graph("me/friends")[3]["picture"]["data"]["url"].text();
    EXPECT_FALSE(server->answer({.address = portrait.substr(portrait.find("/graph"))}).body.empty());
}

TEST_F(FriendsTest, StandOnTheBoardsWithThePlayer) {
    auto top = [&] {
        auto asked = dana.request<LeaderboardPeriodPagedRequest>({{"Period", "All"}, {"Count", 50}});
        return dana.call<GetLeaderBoardResult>("GetLeaderBoardWorldPage", asked)->Leaders;
    };
    EXPECT_EQ(top().size(), 50u);
    EXPECT_GT(top()[0]->Score, top()[1]->Score);
    EXPECT_NE(top()[0]->ImageUrl, "");

    server->player("Slots|Facebook|1002").profile->AllTimeScore = 1e9;
    EXPECT_EQ(top()[0]->PlatformUserId, "1002");
    server->forceScreen({"P1 P1 P1 P1 P1", "A K Q J T", "A K Q J T", "A K Q J T"});
    auto counts = dana.play("Spin")->NewPlayerAchievements;
    EXPECT_EQ(counts[AWARDS.size() - 1], 1) << "the trophy of the board's first";

    auto asked = dana.request<LeaderboardFriendsPeriodRequest>({{"Period", "All"}});
    asked->FriendIds = {"2001", "1001", "nobody"};
    EXPECT_EQ(dana.call<GetLeaderBoardResult>("GetLeaderBoardFriends", asked)->Leaders.size(), 2u);
}

TEST_F(FriendsTest, TheirGiftsCountForATrophy) {
    auto claims = dana.request<ClaimTokenGiftsRequest>({{"Type", "COINS"}});
    for (auto [id, sender, token] :
         {std::tuple{"R1_1002", "2001", "seed-gift-1"}, {"R2_1002", "2002", "seed-gift-2"}})
        claims->Gifts.push_back(
            dana.request<ClaimTokenGiftRequest>({{"GiftId", id}, {"Sender", sender}, {"Token", token}}));
    auto result = dana.call<ClaimCoinsTokenGiftsResult>("ClaimTokenGifts", claims);
    EXPECT_EQ(result->AwardedCoins, 20000);
    EXPECT_EQ(result->NewCoins, 1'040'000) << "with the trophy's bonus";
}
