#include "ConsoleTest.hpp"
#include "runtime/record/Types.hpp"
#include "services/console/Analytics.hpp"
#include "services/console/LobbyRequests.hpp"

using namespace kelo;

namespace {

struct LobbyServiceTest : ConsoleTest {
    LobbyServiceTest() {
        for (const char* operation : {"SetCookie", "GetAllCookies", "TrackSessionEvent"}) serve(operation);
    }
    void track(const Ref<rt::Object>& contract) { ask(make<Q9BaseTrackingRequest>(contract)); }
    std::string takeDone() { return std::exchange(done, {}); }
};

template <class Contract>
Ref<Contract> tracking(const char* action) {
    auto contract = make<Contract>();
    contract->Event = newTrackedEvent("Test", action);
    return contract;
}

}  // namespace

TEST_F(LobbyServiceTest, CallsGoOneAtATimeInTheirOrder) {
    signIn("ada");
    server.log.clear();
    server.refuse("/Lobby");
    ask(make<GetAllCookies>());
    ask(make<SetCookie>("a", "1"));
    ask(make<SetCookie>("b", "2"));
    world.run(900_ms);
    EXPECT_EQ(server.log.size(), 1u) << "the others wait for the first one's second try";
    takeDone();
    world.run(1_s);
    EXPECT_EQ(takeDone(), "ada:GetAllCookies ada:SetCookie ada:SetCookie ");
}

TEST_F(LobbyServiceTest, ARequestSaysHowItEnded) {
    signIn("ada");
    heard();
    server.onCall("GetAllCookies", [](auto&) {
        auto answer = make<GetAllCookiesResult>();
        answer->Status = "Success";
        answer->Cookies = {make<KeyValue>()};
        answer->Cookies[0]->Key = "IS_PLUS_ENABLED";
        answer->Cookies[0]->Value = "false";
        return Value(answer);
    });
    auto cookies = make<GetAllCookies>();
    ask(cookies);
    world.run(50_ms);
    EXPECT_EQ(heard(), "complete ");
    EXPECT_EQ(cookies->response()["IS_PLUS_ENABLED"].text(), "false");

    server.onCall("GetAllCookies", [](auto&) { return Value(refusal(7)); });
    ask(cookies);
    world.run(50_ms);
    EXPECT_EQ(cookies->error()->code(), 7u);
    server.staySilent("/Lobby");
    ask(cookies);
    world.run(46_s);
    EXPECT_EQ(cookies->error()->toString(), "[#9103]: GetAllCookies timeout after 45 seconds");
    EXPECT_EQ(heard(), "complete-not complete-not ");
}

TEST_F(LobbyServiceTest, AFailureHoldsUpNothingBehindIt) {
    signIn("ada");
    heard();
    server.onCall("GetAllCookies", [](auto&) { return Value("no response"); });
    for (auto prepare : std::initializer_list<std::function<void()>>{
             [] {}, [this] { server.cutShort("/Lobby", 3); }, [this] { server.staySilent("/Lobby"); }}) {
        prepare();
        ask(make<GetAllCookies>());
        ask(make<SetCookie>("a", "1"));
        world.run(46_s);
        EXPECT_EQ(heard(), "complete-not complete ");
    }
}

TEST_F(LobbyServiceTest, WhatQueuesAtALogoutFails) {
    signIn("ada");
    heard();
    server.delay("/Lobby", 1_s);
    for (int i = 0; i < 3; ++i) ask(make<SetCookie>("a", "1"));
    logOut();
    world.run(10_ms);
    EXPECT_EQ(heard(), "sessionReset complete-not complete-not complete-not ");
    takeDone();
    signIn("ben");
    world.run(2_s);
    EXPECT_EQ(takeDone(), "");
}

TEST_F(LobbyServiceTest, CallsFollowThePlayersServer) {
    settings.set("keloStatefulServers", "true");
    discover = [this](auto& request) {
        auto result = openSession(request.PlatformProfileId);
        result->HostName = "host" + std::to_string(accepted);
        return result;
    };
    signIn("ada");
    expireSessions();
    ask(make<GetAllCookies>());
    world.run(100_ms);
    EXPECT_EQ(takeDone(), "ada:GetAllCookies ");
    EXPECT_EQ(server.log,
              (std::vector<std::string>{"https://server/Discovery/amf", "https://host1/Lobby/amf",
                                        "https://server/Discovery/amf", "https://host3/Lobby/amf"}));
}

TEST_F(LobbyServiceTest, EventsWaitForAPlayerButNeverForTheNextOne) {
    server.onCall("TrackEvent", [this](const Value& request) {
        done += request.as<TrackEventRequest>()->Event->Action + " ";
        return Value(refusal(0));
    });
    track(tracking<TrackEventRequest>("Start"));
    track(tracking<TrackSessionEventRequest>("Start"));
    world.run(1_s);
    EXPECT_EQ(takeDone(), "");
    signIn("ada");
    EXPECT_EQ(takeDone(), "Start ada:TrackSessionEvent ");

    logOut();
    heard();
    track(tracking<TrackEventRequest>("Later"));
    track(tracking<TrackSessionEventRequest>("Later"));
    world.run(50_ms);
    EXPECT_EQ(heard(), "complete-not ");
    signIn("ben");
    EXPECT_EQ(takeDone(), "Later ");
}

TEST_F(LobbyServiceTest, RequestsSpeakTheServersNames) {
    const struct {
        Ref<Q9BaseAMFRequest> request;
        const char *method, *contract;
    } cases[] = {
        {make<GetPlayerProfile>(), "GetPlayerProfile", "kelo::PlayerProfileRequest { Session: null }"},
        {make<UpdatePlayerProfile>("Ada", "url", "a@b", false), "UpdatePlayerProfile",
         "kelo::UpdatePlayerProfileRequest { Session: null, FirstName: \"Ada\", ImageUrl: \"url\", Email: "
         "\"a@b\", NoFbPublishActions: true }"},
        {make<SetCookie>("a", "1"), "SetCookie",
         "kelo::SetCookieRequest { Session: null, Key: \"a\", Value: \"1\", Expiry: 0 }"},
        {make<GetLeaderboardFriends>(List<String>{"7"}, Q9PeriodType::ALL), "GetLeaderBoardFriends",
         "kelo::LeaderboardFriendsPeriodRequest { Session: null, Period: \"All\", FriendIds: [\"7\"] }"},
        {make<GetLeaderboardWorld>(Q9PeriodType::WEEK), "GetLeaderBoardWorldPage",
         "kelo::LeaderboardPeriodPagedRequest { Session: null, Period: \"Week\", Index: 0, Count: 50 }"},
        {make<GetLeaderboardFriendsPaged>(List<String>{"7"}, Q9PeriodType::MONTH, 50),
         "GetLeaderBoardFriendsPage",
         "kelo::LeaderboardFriendsPeriodPagedRequest { Session: null, Period: \"Month\", Index: 50, Count: "
         "50, FriendIds: [\"7\"] }"},
        {make<Q9BaseTrackingRequest>(make<TrackSessionEventsRequest>()), "TrackSessionEvents",
         "kelo::TrackSessionEventsRequest { Session: null, Events: null }"},
    };
    for (auto& [request, method, contract] : cases) {
        EXPECT_EQ(request->method, method);
        EXPECT_EQ(rt::inspect(request->request), contract);
    }
    EXPECT_THROW(make<GetLeaderboardWorld>(Q9PeriodType::ALL, 0, 0), rt::Error);
    EXPECT_TRUE(rt::aliases().find("SentGifteeGroup")) << "the first profile brings some";
}
