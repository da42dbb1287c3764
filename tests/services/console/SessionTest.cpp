#include <set>

#include "ConsoleTest.hpp"
#include "kit/LogLines.hpp"
#include "runtime/amf/Envelope.hpp"
#include "services/console/LobbyRequests.hpp"
#include "services/console/ServiceDelegate.hpp"
#include "services/platform/PlatformRecords.hpp"

using namespace kelo;
using Outcome = ServiceDelegate::Outcome;

namespace {

constexpr const char *SIGNED_IN = "sessionRefreshed complete ", *RENEWED = "sessionRefreshed ";

// Makes many calls of the game service at once, as the lobby does.
struct SessionTest : ConsoleTest {
    SessionTest() {
        service->connect("https://server/Slots/amf");
        serve("Spin");
    }
    Ref<ServiceDelegate> newCall() {
        auto request = make<BaseRequest>();
        request->Session = connection->session();
        auto call = make<ServiceDelegate>("Spin", request);
        call->sigComplete.add(lobby.get(), [this](ServiceDelegate& call) {
            constexpr const char* NAMES[] = {"answered", "lost", "silent", "damaged", "refused", "abandoned"};
            ends[NAMES[int(call.outcome())]]++;
            if (call.outcome() == Outcome::answered && !call.success()) ends["with failure"]++;
        });
        return call;
    }
    void send(const Ref<ServiceDelegate>& call) { call->send(service, connection, {.repeatsFaults = false}); }
    void call() { send(newCall()); }
    void callTenTimes() {
        for (int i = 0; i < 10; ++i) call();
    }
    std::map<std::string, int> ended() { return std::exchange(ends, {}); }

    using Ends = std::map<std::string, int>;
    Ref<rt::Remoting> service = make<rt::Remoting>();
    Ends ends;
};

std::string times(int count, const std::string& text) {
    std::string all;
    while (count--) all += text;
    return all;
}

std::string answer(std::string_view target, const Value& body) {
    return std::string(rt::asText(rt::amf::writeAnswer(target, body)));
}

}  // namespace

TEST_F(SessionTest, APlayerSignsInAndOut) {
    EXPECT_FALSE(connection->session());
    signIn("ada");
    EXPECT_EQ(heard(), SIGNED_IN);
    EXPECT_TRUE(connection->session());
    EXPECT_EQ(connection->assetURLs().at("CommonStaticAssetAddress"), "https://static/");
    logOut();
    EXPECT_EQ(heard(), "sessionReset ");
    EXPECT_FALSE(connection->session());
    EXPECT_TRUE(connection->assetURLs().empty());
    EXPECT_EQ(server.cookiesForgotten, 1) << "they tell the servers of the player";
}

TEST_F(SessionTest, ASignInAlwaysEnds) {
    ask(make<RefreshSession>());
    EXPECT_EQ(heard(), "error-not 0 sessionRefreshed-not complete-not ") << "without a platform";
    const struct {
        const char* trouble;
        std::function<void()> prepare;
        const char* error;
    } cases[] = {
        {"too late", [this] { server.delay("/Discovery", 45.5_s); }, "9103"},
        {"unreachable", [this] { server.refuse("/Discovery", 12); }, "9003"},
        {"gone in mid-answer", [this] { server.cutShort("/Discovery", 12); }, "9003"},
        {"refused", [this] { discover = [](auto&) { return refusal(5); }; }, "5"},
        {"an answer of another kind",
         [this] {
             discover = [](auto&) {
                 auto strange = make<BaseResponse>();
                 strange->Status = "Success";
                 return strange;
             };
         },
         "9101"},
    };
    auto sound = discover;
    for (auto& [trouble, prepare, error] : cases) {
        prepare();
        signIn("ada");
        world.run(46_s);
        EXPECT_EQ(heard(), std::string("error-not ") + error + " sessionRefreshed-not complete-not ")
            << trouble;
        EXPECT_FALSE(connection->session()) << trouble;
        discover = sound;
    }
    EXPECT_EQ(lobby->errors.find("ada"), std::string::npos) << "a guest's id opens the account";
    signIn("ada");
    EXPECT_EQ(heard(), SIGNED_IN);
}

TEST_F(SessionTest, ARefusalIsLoggedWithoutTheAddressOfThePlayer) {
    auto account = make<HollinMobilePlatformDetails>();
    account->platformType = Q9PlatformType::HOLLIN_ANDROID_GOOGLE_PLAY;
    account->paymentPlatform = Q9PaymentPlatform::GOOGLE_PLAY;
    account->applicationId = account->apiKey = "x";
    account->toolsInterface = make<ToolsInterface>();
    account->email = account->userId = "ada@example.com";
    account->jws = Secret("signed");
    server.onCall("DiscoverHollinAndroidGoogle", [](auto&) {
        auto refused = refusal(5);
        refused->StatusMessage = "ada@example.com is blocked";
        return Value(refused);
    });
    kit::LogLines log;
    connection->initialisePlatformAPI(account);
    ask(make<RefreshSession>());
    world.run(50_ms);
    const std::string lines = log.take();
    EXPECT_NE(lines.find("is blocked"), lines.npos);
    EXPECT_EQ(lines.find("ada@"), lines.npos) << lines;
}

TEST_F(SessionTest, AnIncompleteSessionNeverReplacesAWholeOne) {
    signIn("ada");
    auto session = connection->session();
    for (auto spoil : {+[](DiscoverResult& result) { result.AssetUrls = {}; },
                       +[](DiscoverResult& result) { result.Session = nullptr; }}) {
        heard();
        discover = [&](auto& request) {
            auto result = openSession(request.PlatformProfileId);
            spoil(*result);
            return result;
        };
        connection->refreshSession();
        world.run(50_ms);
        EXPECT_EQ(heard(), "sessionRefreshed-not ");
        EXPECT_EQ(connection->session(), session);
        EXPECT_EQ(connection->assetURLs().size(), 1u);
    }
}

TEST_F(SessionTest, ANewSessionBringsAllItsAddresses) {
    signIn("ada");
    discover = [&](auto& request) {
        auto result = openSession(request.PlatformProfileId);
        result->AssetUrls[0]->Key = "QuarryV2Address";
        return result;
    };
    connection->refreshSession();
    world.run(50_ms);
    EXPECT_EQ(connection->assetURLs(), (IQ9Connection::TextMap{{"QuarryV2Address", "https://static/"}}));
}

TEST_F(SessionTest, TwoWhoAskAtOnceShareOneDiscovery) {
    connection->initialisePlatformAPI(guest("ada"));
    ask(make<RefreshSession>());
    ask(make<RefreshSession>());
    connection->refreshSession();
    world.run(50_ms);
    EXPECT_EQ(heard(), "sessionRefreshed complete complete ");
    EXPECT_EQ(discoveries, 1);
}

TEST_F(SessionTest, TenCallsRenewAnExpiredSessionOnce) {
    signIn("ada");
    expireSessions();
    server.delay("/Slots", 200_ms, 5);  // five refusals come after the new session
    callTenTimes();
    world.run(500_ms);
    EXPECT_EQ(ended(), (Ends{{"answered", 10}}));
    EXPECT_EQ(done, times(10, "ada:Spin "));
    EXPECT_EQ(discoveries, 2);
    EXPECT_EQ(heard(), std::string(SIGNED_IN) + RENEWED);
}

TEST_F(SessionTest, ARefusalOfTheNewSessionIsTheAnswer) {
    signIn("ada");
    server.onCall("Spin", [](auto&) { return Value(refusal(Q9Error::STATE_NOT_AVAILABLE)); });
    callTenTimes();
    world.run(5_s);
    EXPECT_EQ(ended(), (Ends{{"answered", 10}, {"with failure", 10}}));
    EXPECT_EQ(discoveries, 2);
}

TEST_F(SessionTest, APlayerMayGetAnotherId) {
    discover = [this](auto& request) {
        auto result = openSession(request.PlatformProfileId);
        result->PlatformProfileId = "merged";
        return result;
    };
    signIn("ada");
    expireSessions();
    call();
    world.run(50_ms);
    EXPECT_EQ(ended(), (Ends{{"answered", 1}}));
    EXPECT_EQ(connection->currentUser()->platformProfileId, "merged");
    heard();
    signIn("ada");
    EXPECT_EQ(heard(), SIGNED_IN) << "a link has brought the same player back";
}

TEST_F(SessionTest, AFailedRenewalEndsTheCallsAndTheNextOneTriesAgain) {
    signIn("ada");
    expireSessions();
    server.staySilent("/Discovery");
    callTenTimes();
    world.run(46_s);
    EXPECT_EQ(ended(), (Ends{{"lost", 10}}));
    EXPECT_EQ(heard(), std::string(SIGNED_IN) + "sessionRefreshed-not ");
    call();
    world.run(1_s);
    EXPECT_EQ(ended(), (Ends{{"answered", 1}}));
    EXPECT_EQ(done, "ada:Spin ");
}

// Devices cut off the network of an app in the background, and may stop the app itself.
TEST_F(SessionTest, ALostCallIsRepeatedWhenThePlayerReturns) {
    signIn("ada");
    for (auto cutOff : {&kit::FakeServer::refuse, &kit::FakeServer::staySilent})
        for (const bool isStopped : {false, true}) {
            (server.*cutOff)("/Slots", kit::FakeServer::ALWAYS);
            call();
            world.app.deactivate();
            isStopped ? world.loop.sleep(60_s) : world.run(60_s);
            EXPECT_EQ(ended(), Ends{});
            server.mend();
            world.app.activate();
            world.run(2_s);
            EXPECT_EQ(ended(), (Ends{{"answered", 1}})) << isStopped;
        }
}

TEST_F(SessionTest, WhatTheServerMayHaveDoneIsNotAskedForAnew) {
    signIn("ada");
    std::map<std::string, int> sendings;  // by call: how often it was sent
    std::string body;
    server.on("/Slots", [&](const rt::http::Request& request) {
        ++sendings[kit::callId(request)];
        return kit::FakeServer::Answer{.body = body};
    });
    server.cutShort("/Slots", 3);
    call();
    world.run(5_s);
    EXPECT_EQ(ended(), (Ends{{"lost", 1}}));
    ASSERT_EQ(sendings.size(), 1u) << "repeats keep their id";
    EXPECT_EQ(sendings.begin()->second, 3);

    for (std::string damaged : {std::string("rubbish"), answer(rt::amf::RESULT, Value::list()),
                                answer(rt::amf::FAULT, Value::map({{"code", "Crashed"}}))}) {
        body = damaged;
        sendings.clear();
        call();
        world.run(5_s);
        EXPECT_EQ(ended(), (Ends{{"damaged", 1}}));
        EXPECT_EQ(sendings.begin()->second, 1);
    }
}

TEST_F(SessionTest, TheConsoleAsksAgainAfterAFault) {
    int faults = 0;
    std::set<std::string> ids;
    server.on("https://server/", [&](const rt::http::Request& request) {
        ids.insert(kit::callId(request));
        return kit::FakeServer::Answer{
            .body = faults-- > 0 ? answer(rt::amf::FAULT, Value::map({{"code", "Busy"}}))
                                 : answer(rt::amf::RESULT, Value::list({openSession("ada")}))};
    });
    auto endOf = [&](int faultsOnTheWay, const Ref<Q9BaseRequest>& request) {
        faults = faultsOnTheWay;
        ask(request);
        world.run(12_s);
        return heard();
    };
    connection->initialisePlatformAPI(guest("ada"));
    EXPECT_EQ(endOf(12, make<RefreshSession>()), "error-not 9003 sessionRefreshed-not complete-not ");
    EXPECT_EQ(endOf(11, make<RefreshSession>()), SIGNED_IN);
    EXPECT_EQ(endOf(3, make<SetCookie>("a", "1")), "complete-not ");
    EXPECT_EQ(endOf(2, make<SetCookie>("a", "1")), "complete ");
    EXPECT_EQ(ids.size(), 4u) << "repeats keep their id";
}

TEST_F(SessionTest, ACallThatNobodyHoldsIsRepeatedToo) {
    server.refuse("/Slots");
    make<ServiceDelegate>("Spin", make<BaseRequest>())->send(service);
    world.run(2_s);
    EXPECT_EQ(server.log.size(), 2u);
}

TEST_F(SessionTest, NothingIsSentInTheNameOfWhoComesNext) {
    const struct {
        const char* state;
        std::function<void()> prepare;
    } cases[] = {
        {"on the way", [this] { server.delay("/Slots", 1_s, 10); }},
        {"lost, to be sent again", [this] { server.refuse("/Slots", 10); }},
        {"parked",
         [this] {
             expireSessions();
             server.delay("/Discovery", 1_s);
         }},
    };
    for (auto& [state, prepare] : cases) {
        signIn("ada");
        prepare();
        done.clear();
        callTenTimes();
        world.run(100_ms);
        logOut();
        EXPECT_EQ(ended(), (Ends{{"abandoned", 10}})) << state;
        auto orphan = newCall();
        signIn("ben");
        send(orphan);
        world.run(10_s);
        EXPECT_EQ(ended(), (Ends{{"abandoned", 1}})) << state;
        EXPECT_EQ(done.find("ben"), done.npos) << state;
        call();
        world.run(50_ms);
        EXPECT_EQ(ended(), (Ends{{"answered", 1}})) << state;
        logOut();
    }
}

TEST_F(SessionTest, AnotherPlayerWhoSignsInWithoutALogoutResetsTheSession) {
    signIn("ada");
    server.delay("/Discovery", 1_s);
    ask(make<RefreshSession>());  // still on its way when Ben signs in
    callTenTimes();
    heard();
    signIn("ben");
    EXPECT_EQ(heard(), std::string("sessionReset complete-not ") + SIGNED_IN);
    world.run(2_s);
    EXPECT_EQ(connection->session()->Bytes[0].toText(), "ben");
    EXPECT_EQ(ended(), (Ends{{"abandoned", 10}}));
    EXPECT_EQ(heard(), "");
}

TEST_F(SessionTest, WhileAccountsAreMergedTheSignInWaits) {
    const struct {
        const char* states;  // one for each question; the last is repeated
        const char* heard;
        bool isMergedAgain = false;
    } cases[] = {
        {"220", SIGNED_IN},
        {"0", "error-not 110150 sessionRefreshed-not complete-not ", true},  // the login is still refused
        {"1", "error-not 110151 sessionRefreshed-not complete-not "},
        {"7", "error-not 110150 sessionRefreshed-not complete-not "},
        {"2", "error-not 110150 sessionRefreshed-not complete-not "},  // the merge never ends
    };
    for (auto& [states, expected, isMergedAgain] : cases) {
        bool isMerging = true;
        std::string left = states;
        discover = [&](auto& request) {
            return isMerging ? refusal(1015) : Ref<BaseResponse>(openSession(request.PlatformProfileId));
        };
        server.onCall("GetAccountStatus", [&](const Value& request) {
            EXPECT_EQ(request.as<GetAccountStatusRequest>()->CorvaneProfileId, "Slots|Android|ada");
            auto status = make<GetAccountStatusResponse>();
            status->Status = "Success";
            status->AccountStatus = left[0] - '0';
            isMerging = isMergedAgain || status->AccountStatus != 0;
            if (left.size() > 1) left.erase(0, 1);
            return Value(status);
        });
        signIn("ada");
        world.run(125_s);
        EXPECT_EQ(heard(), expected) << states;
    }
}
