#include "Client.hpp"
#include "common/contracts/Lobby.hpp"
#include "kit/LogLines.hpp"
#include "runtime/amf/Amf3.hpp"
#include "runtime/display/Picture.hpp"
#include "runtime/file/Encoding.hpp"
#include "runtime/value/Json.hpp"

using namespace kelo;
using namespace kelo::server;

class SignInTest : public testing::Test {
protected:
    kit::World world;
    Ref<Operator> server = rt::make<Operator>(Operator::Options());
    Client ada{*server}, ben{*server, "device-2"};
};

TEST_F(SignInTest, GivesANewGuestAWholeProfile) {
    auto found = ada.signIn();
    EXPECT_EQ(found->Status, "Success");
    EXPECT_TRUE(found->IsNewUserProfile);
    EXPECT_EQ(found->AssetUrls[0]->Value, "http://localhost:8090/static/");

    auto result = ada.call<SlotsPlayerProfileResult>("GetPlayerProfile", ada.request<PlayerProfileRequest>());
    auto profile = result->Profile.as<SlotsPlayerProfile>();
    EXPECT_EQ(profile->CorvaneProfileId, "Slots|Android|device-1");
    EXPECT_EQ(profile->Coins, 1'000'000);
    EXPECT_EQ(profile->PlayerAchievements.size(), AWARDS.size());
    EXPECT_FALSE(profile->FirstName.isNone());
    EXPECT_FALSE(ada.signIn()->IsNewUserProfile);
}

TEST_F(SignInTest, KnowsWhoCalls) {
    ada.signIn();
    auto asked = ada.request<SetCookieRequest>({{"Key", "name"}, {"Value", "ada"}});
    EXPECT_EQ(ada.call<SetCookieResult>("SetCookie", asked)->ErrorCode, 0);
    EXPECT_EQ(ben.call<GetAllCookiesResult>("GetAllCookies", ben.request<BaseRequest>())->ErrorCode, 1);
    ben.signIn();
    EXPECT_TRUE(ben.call<GetAllCookiesResult>("GetAllCookies", ben.request<BaseRequest>())->Cookies.empty());
    EXPECT_EQ(ada.call<GetAllCookiesResult>("GetAllCookies", ada.request<BaseRequest>())->Cookies[0]->Value,
              "ada");

    server->expireSessions();
    kit::LogLines log;
    EXPECT_EQ(ada.call<SetCookieResult>("SetCookie", asked)->ErrorCode, 1003);
    EXPECT_EQ(log.take(), "Refused SetCookie: Session unknown.\n");
    server->failNext("DiscoverGuestAndroidGoogle", 1015);
    EXPECT_EQ(ada.signIn()->ErrorCode, 1015);
    EXPECT_EQ(ada.signIn()->ErrorCode, 0);
    EXPECT_EQ(ada.call<BaseResponse>("ReportAbuse", ada.request<ReportAbuseRequest>())->ErrorCode, 1);
}

TEST_F(SignInTest, ForgetsASessionThatIsNotUsedForAMonth) {
    rt::Ms now = 1.7e9_s;
    server->setClock([&] { return now; });
    ada.signIn();
    for (auto [days, code] : {std::pair{29, 0}, {29, 0}, {30, 1003}}) {
        now += days * DateUtils::MILLISECONDS_IN_A_DAY;
        EXPECT_EQ(ada.call<SlotsPlayerProfileResult>("GetPlayerProfile", ada.request<PlayerProfileRequest>())
                      ->ErrorCode,
                  code);
    }
}

TEST_F(SignInTest, TakesAGuestsProgressToTheFirstAccount) {
    rt::Ms now = 1.7e9_s;
    server->setClock([&] { return now; });
    ada.signIn();
    ada.profile().Coins = 5;
    auto asked = ada.request<AndroidDiscoveryRequest>({{"PlatformProfileId", "1001"},
                                                       {"GuestModePlatformProfileId", "device-1"},
                                                       {"AccessToken", "local-token-1001"}});
    EXPECT_FALSE(ada.call<DiscoverResult>("DiscoverFacebookAndroidGoogle", asked)->IsNewUserProfile);
    EXPECT_EQ(server->player("Slots|Facebook|1001").profile->Coins, 500'005) << "with a thank-you";
    EXPECT_EQ(ada.profile().Coins, 1'000'000);
    // The device's new guest has never played, so the next account has no progress to save.
    auto next = ada.request<AndroidDiscoveryRequest>({{"PlatformProfileId", "1002"},
                                                      {"GuestModePlatformProfileId", "device-1"},
                                                      {"AccessToken", "local-token-1002"}});
    EXPECT_TRUE(ada.call<DiscoverResult>("DiscoverFacebookAndroidGoogle", next)->IsNewUserProfile);
    EXPECT_EQ(server->player("Slots|Facebook|1002").profile->Coins, 1'000'000);
    now += DateUtils::MILLISECONDS_IN_A_DAY;
    EXPECT_TRUE(ada.signIn()->IsNewUserProfile) << "nobody welcomes the new guest";
    EXPECT_EQ(ada.profile().ConsecutiveDaysPlayed, 1u);

    asked->AccessToken = rt::Secret("local-token-1002");
    EXPECT_EQ(ada.call<DiscoverResult>("DiscoverFacebookAndroidGoogle", asked)->Status, "Failure");
}

TEST_F(SignInTest, GivesNoGuestAnothersProgress) {
    ada.signIn();
    ada.profile().Coins = 5;
    Value naming = Value::map({{"PlatformProfileId", "thief"}, {"GuestModePlatformProfileId", "device-1"}});
    for (const char* operation : {"DiscoverGuestIos", "DiscoverGuestAndroidGoogle"})
        EXPECT_EQ(ben.call<DiscoverResult>(operation, naming)->Status, "Success");
    EXPECT_EQ(ada.profile().Coins, 5);
    EXPECT_EQ(server->player("Slots|Apple|thief").profile->Coins, 1'000'000);
}

// Whoever knows the id of a guest's device can sign in as that guest.
TEST_F(SignInTest, NothingOnTheLeaderboardLeadsToAnAccount) {
    ada.signIn();
    ada.profile().AllTimeScore = 1e9;
    ben.signIn();
    const auto first = ben.request<LeaderboardPeriodPagedRequest>({{"Index", 0}, {"Count", 1}});
    const auto leader = ben.call<GetLeaderBoardResult>("GetLeaderBoardWorldPage", first)->Leaders[0];
    EXPECT_EQ(leader->Score, 1e9);
    for (const auto& [name, text] : rt::membersOf(*leader).members()) {
        if (!text.isText()) continue;
        const auto asked = ben.request<AndroidDiscoveryRequest>({{"PlatformProfileId", text}});
        const auto found = ben.call<DiscoverResult>("DiscoverGuestAndroidGoogle", asked);
        EXPECT_TRUE(!found->Session || found->IsNewUserProfile) << name << ": " << text.text();
    }
}

TEST_F(SignInTest, GivesEveryDocumentThatTheStartNeeds) {
    for (const char* address :
         {"/status/local-app?cb=1", "/content/tier/v1/local-app/?player=!", "/metadata/v3/local-app/",
          "/content/offers/v6/local-app/", "/content/v5/local-app/motd", "/local/store-items"}) {
        Answer answer = server->answer({.address = address});
        EXPECT_EQ(answer.status, 200) << address;
        EXPECT_GT(rt::json::parse(rt::asText(answer.body)).size(), 0u) << address;
    }
    Answer file = server->answer(
        {.address = "/gamespec/" + std::to_string(GAME_VERSION) + "/GameSpecificationVO?retry=1"});
    auto specification = rt::amf3::read(*rt::inflated(file.body)).as<GameSpecificationVO>();
    EXPECT_EQ(specification->Levels.size(), 50u);
    EXPECT_EQ(server->answer({.address = "/gamespec/1/GameSpecificationVO"}).status, 404);
    EXPECT_EQ(server->answer({.address = "/static/../secret"}).status, 404);
    EXPECT_EQ(server->answer({.isPost = true, .address = "/Lobby/amf", .body = {0, 3, 9}}).status, 400);
}

TEST_F(SignInTest, FriendsHavePictures) {
    for (const auto* people : {&friends(), &strangers(), &champions()})
        for (const Friend& known : *people)
            EXPECT_EQ(server->answer({.address = "/graph/" + known.id + "/picture?type=square"}).status, 200)
                << known.firstName << " " << known.lastName;
    EXPECT_EQ(server->answer({.address = "/graph/9/picture"}).status, 404);
}
