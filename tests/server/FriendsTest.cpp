#include <set>

#include "Client.hpp"
#include "runtime/value/Json.hpp"

using namespace kelo;
using namespace kelo::server;

// Tests what players of the simulated social network get from their friends.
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

    List<Leader> board(int from, int count) {
        auto asked = dana.request<LeaderboardPeriodPagedRequest>(
            {{"Period", "All"}, {"Index", from}, {"Count", count}});
        return dana.call<GetLeaderBoardResult>("GetLeaderBoardWorldPage", asked)->Leaders;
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
    std::set<std::string> names;
    for (const char* people : {"me/friends", "me/invitable_friends"})
        for (const Value& known : graph(people).items()) names.insert(known["first_name"].text());
    EXPECT_EQ(names.size(), 121u) << "no namesakes";
    const std::string portrait = graph("me/friends")[3]["picture"]["data"]["url"].text();
    EXPECT_FALSE(server->answer({.address = portrait.substr(portrait.find("/graph"))}).body.empty());
}

TEST_F(FriendsTest, StandOnTheBoardsWithThePlayer) {
    auto top = [&] { return board(0, 50); };
    EXPECT_EQ(top().size(), 50u);
    EXPECT_GT(top()[0]->Score, top()[1]->Score);
    EXPECT_NE(top()[0]->ImageUrl, "");

    server->player("Slots|Facebook|1002").profile->AllTimeScore = 1e9;
    EXPECT_EQ(top()[0]->PlatformUserId, "1002");
    server->forceScreen({"P1 P1 P1 P1 P1", "A K Q J T", "A K Q J T", "A K Q J T"});
    server->player("Slots|Facebook|1002").profile->Level = TROPHY_LEVEL;
    auto counts = dana.play("Spin")->NewPlayerAchievements;
    const auto trophy = std::ranges::find(AWARDS, "ChartTopper", &Award::id);
    EXPECT_EQ(counts[std::size_t(trophy - AWARDS.begin())], 1) << "the trophy of the board's first";

    auto asked = dana.request<LeaderboardFriendsPeriodRequest>({{"Period", "All"}});
    asked->FriendIds = {"2001", "1001", "nobody"};
    EXPECT_EQ(dana.call<GetLeaderBoardResult>("GetLeaderBoardFriends", asked)->Leaders.size(), 2u);
}

TEST_F(FriendsTest, StandBetweenThePlayersOnEachPageOfTheBoard) {
    server->state.begin();
    for (int i = 0; i < 90; ++i)
        newPlayer(*server, "Android", "player-" + std::to_string(i))->profile->AllTimeScore =
            100'000. * (i / 30);
    server->state.keep();
    server->state.end();
    const auto all = board(0, 1000);
    ASSERT_EQ(all.size(), 90 + 60 + 60 + 1u);
    for (int from = 0, rank = 0; from < 220; from += 40)
        for (const Ref<Leader>& leader : board(from, 40)) {
            EXPECT_EQ(leader->CorvaneProfileId, all[std::size_t(rank)]->CorvaneProfileId);
            EXPECT_EQ(leader->Rank, ++rank);
        }
    EXPECT_TRUE(board(211, 40).empty());
}

TEST_F(FriendsTest, TheirGiftsCountForATrophy) {
    server->player("Slots|Facebook|1002").profile->Level = TROPHY_LEVEL;
    auto claims = dana.request<ClaimTokenGiftsRequest>({{"Type", "COINS"}});
    for (auto [id, sender, token] :
         {std::tuple{"R1_1002", "2001", "seed-gift-1"}, {"R2_1002", "2002", "seed-gift-2"}})
        claims->Gifts.push_back(
            dana.request<ClaimTokenGiftRequest>({{"GiftId", id}, {"Sender", sender}, {"Token", token}}));
    auto result = dana.call<ClaimCoinsTokenGiftsResult>("ClaimTokenGifts", claims);
    EXPECT_EQ(result->AwardedCoins, 400'000);
    EXPECT_EQ(result->NewCoins, 1'500'000) << "with the trophy's bonus";
}

// The answer that says who gets the gifts can't tell of a trophy, so the next spin does.
TEST_F(FriendsTest, ATrophyForSentGiftsComesWithTheNextSpin) {
    auto& profile = *server->player("Slots|Facebook|1002").profile;
    profile.Level = TROPHY_LEVEL;
    profile.Xp = requiredXp(TROPHY_LEVEL);
    profile.PlayerAchievements.assign(AWARDS.size(), 1000);
    const auto gifter = std::size_t(std::ranges::find(AWARDS, "Gifter", &Award::id) - AWARDS.begin());
    profile.PlayerAchievements.at(gifter) = 0;
    auto sent = dana.request<SendTokenGiftsRequest>({{"GiftType", "COINS"}});
    sent->TargetRequests = {keyValue("2001", "")};
    EXPECT_EQ(dana.call<SendTokenGiftsResult>("SendTokenGifts", sent)->SentTo.size(), 1u);
    EXPECT_EQ(profile.Coins, 1'000'000);
    server->forceScreen({"A K Q J T", "A K Q J T", "A K Q J T", "A K Q J T"});
    const auto spin = dana.play("Spin");
    EXPECT_EQ(spin->NewPlayerAchievements[gifter], 1);
    EXPECT_EQ(spin->NewCoins, 1'000'000 - 4000 + 100'000);
}
