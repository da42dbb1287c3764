/*
 * Calls operations on a fake server through Remoting and checks that results and faults reach the
 * responder of the right call. The answers arrive while world.run lets time pass, so a test makes
 * its calls first, then runs, then reads what each Answer heard. An Answer appends to its text, so
 * a second report to the same call would show.
 */
#include "runtime/net/Remoting.hpp"

#include "kit/World.hpp"

using namespace rt;

namespace {

struct Answer : Responder {
    void answered(const Value& value) override { heard += "result " + value[0].printed() + " "; }
    void failed(const Value& information) override {
        heard += "fault " + information["code"].printed() + " ";
    }
    std::string heard;
};

struct RemotingTest : testing::Test {
    RemotingTest() {
        remoting->connect("https://server/Slots/amf");
        server.onCall("Double", [](const Value& number) { return number.toReal() * 2; });
    }
    Ref<Answer> call(const char* operation, const Value& argument = {}) {
        auto answer = make<Answer>();
        remoting->call(operation, argument, answer);
        return answer;
    }

    kit::World world;
    kit::FakeServer& server = world.server;
    Ref<Remoting> remoting = make<Remoting>();
};

}  // namespace

TEST_F(RemotingTest, EachCallEndsOnceByItsOwnAnswer) {
    // Only the first call is held up. At 50 ms the other two have ended, 5 doubled and Triple
    // unknown, and by 150 ms the slow one has too.
    server.delay("/Slots", 100_ms);
    auto slow = call("Double", 4), quick = call("Double", 5), unknown = call("Triple");
    EXPECT_EQ(quick->heard, "") << "never inside the call";
    world.run(50_ms);
    EXPECT_EQ(slow->heard + quick->heard + unknown->heard, "result 10 fault UnknownOperation ");
    world.run(100_ms);
    EXPECT_EQ(slow->heard, "result 8 ");
}

TEST_F(RemotingTest, TroubleOnTheWayIsTheFaultOfItsOwnCall) {
    // The two troubles are used up in order by the first two calls, so the third gets through. It
    // was made before the rubbish was set up and must still get its 2.
    server.refuse("/Slots");
    server.cutShort("/Slots");
    auto refused = call("Double", 1), cut = call("Double", 1), good = call("Double", 1);
    server.on("/Slots", [](auto&) { return kit::FakeServer::Answer{.body = "rubbish"}; });
    auto damaged = call("Double", 1);
    world.run(50_ms);
    for (auto& call : {refused, cut, damaged}) EXPECT_EQ(call->heard, "fault Remoting.Call.Failed ");
    EXPECT_EQ(good->heard, "result 2 ");
}

TEST_F(RemotingTest, AClosedResponderHearsNothingAndSecretsNeedASafeRoad) {
    auto closed = call("Double", 1);
    closed->close();
    remoting->connect("http://server/Slots/amf");
    auto unsafe = call("Double", 1);
    world.run(50_ms);
    EXPECT_EQ(closed->heard, "");
    EXPECT_EQ(unsafe->heard, "fault Remoting.Call.Failed ");
    EXPECT_EQ(server.log.size(), 1u);
}

TEST_F(RemotingTest, AGivenUpCallFreesItsConnection) {
    // Takes requests and never answers them. Declaring it is enough to put it in use, and its
    // count shows connections that were not given up.
    struct Silent : http::Transport {
        void send(const Ref<http::Load>&, const http::Request&) override { ++open; }
        void cancel(http::Load&) override { --open; }
        void forgetCookies() override {}
        int open = 0;
    } transport;
    auto answer = call("Double", 1);
    EXPECT_EQ(transport.open, 1);
    answer->close();
    EXPECT_EQ(transport.open, 0);
}
