/*
 * Checks how an HTTP load ends, and what it sends, against a fake server and without a network. A
 * listener turns the status, completion and failure signals into one line of text, which tests
 * compare with the expected course. Most cases go through result(), which starts a load, lets the
 * world's clock run and returns that line. Limits, redirects, secrets and time-outs each have to
 * end in the right kind of failure or in a complete answer.
 */
#include "kit/World.hpp"

using namespace rt;
using http::Request;

namespace {

// Records what a load reports: "200 complete hello".
struct Listener : Object {
    // Connect before the loop next runs; a load reports nothing inside the call that starts it, so
    // no signal is missed. The listener owns the three connections.
    void hear(const Ref<http::Load>& load) {
        load->sigStatus.add(this, [this](http::Load& load) { heard += std::to_string(load.status()) + " "; });
        load->sigComplete.add(
            this, [this](http::Load& load) { heard += "complete " + std::string(asText(load.body())); });
        load->sigFailed.add(this, [this](http::Load& load) {
            heard += load.failure().kind == http::Failure::Kind::security ? "security" : "io";
        });
    }
    std::string heard;
};

struct LoadTest : testing::Test {
    std::string result(Request request) {
        auto listener = make<Listener>();
        listener->hear(http::load(std::move(request)));
        EXPECT_EQ(listener->heard, "") << "a load never reports inside the starting call";
        // Long enough for the slowest table entry, an answer in 3 parts set 10 ms apart.
        world.run(50_ms);
        return listener->heard;
    }

    kit::World world;
    kit::FakeServer& server = world.server;
};

}  // namespace

TEST_F(LoadTest, EndsOnceAsItsAnswerAndTheRequestSay) {
    server.on("/page", [](auto&) { return kit::FakeServer::Answer{.body = "hello"}; });
    server.on("/expired", [](auto&) { return kit::FakeServer::Answer{.status = 400, .body = "why"}; });
    server.on("/moved", [](auto&) { return kit::FakeServer::Answer{.status = 302, .location = "/page"}; });
    server.on("/circle", [](auto&) { return kit::FakeServer::Answer{.status = 302, .location = "/circle"}; });
    // Leads from https to http, which counts as a security failure even though the request holds
    // no secret.
    server.on("/down",
              [](auto&) { return kit::FakeServer::Answer{.status = 302, .location = "http://host/page"}; });
    // Here the status arrives before the connection breaks, so "200" precedes the failure. A
    // refused request fails without any status.
    server.cutShort("page?cut");
    server.refuse("page?refused");
    server.answerInParts("page?slow", 3, 10_ms);
    const Secret token("t0k3n");

    const std::pair<Request, std::string> CASES[] = {
        {{.address = "https://host/page"}, "200 complete hello"},
        {{.address = "https://host/expired"}, "400 io"},
        {{.address = "https://host/expired", .bodyOnError = true}, "400 complete why"},
        {{.address = "https://host/moved"}, "200 complete hello"},
        {{.address = "https://host/circle"}, "io"},
        {{.address = "https://host/down"}, "security"},
        {{.address = "https://host/page?cut"}, "200 io"},
        {{.address = "https://host/page?refused"}, "io"},
        {{.address = "https://host/page?slow"}, "200 complete hello"},
        {{.address = "https://host/page", .atMost = 5}, "200 complete hello"},
        {{.address = "https://host/page", .atMost = 4}, "security"},
        {{.address = "file:///etc/hostname"}, "security"},
        {{.address = ""}, "security"},
        {{.address = "https://host/page", .headers = {{"X-Name", "a\r\nX-Other: b"}}}, "security"},
        {{.address = "http://host/page", .headers = {{"X-Token", token}}}, "security"},
        {{.address = "http://host/page", .variables = {{"token", token}}}, "security"},
        {{.address = "http://host/page", .secretBody = true}, "security"},
        {{.address = "http://127.0.0.1.host/page", .secretBody = true}, "security"},
        {{.address = "http://localhost/page", .secretBody = true}, "200 complete hello"},
    };
    for (const auto& [request, expected] : CASES) EXPECT_EQ(result(request), expected) << request.address;
}

TEST_F(LoadTest, AnAnswerOfUnknownLengthIsMeasuredAsItComes) {
    // With a silent server the test itself plays the transport, calling answered() and received()
    // by hand.
    server.staySilent("page");
    auto load = http::load({.address = "https://host/page", .atMost = 8});
    // The 0 stands for a length that isn't known, so the limit can't be applied yet.
    load->answered(200, 0, {});
    EXPECT_TRUE(load->received(asBytes("12345")));
    // Emptying the body must not reset the count: 5 and 3 bytes reach the limit of 8 exactly, and
    // the ninth is refused although the buffer was drained in between.
    load->take();
    EXPECT_TRUE(load->received(asBytes("678")));
    EXPECT_FALSE(load->received(asBytes("9")));
    world.run(1_ms);
    load->close();
}

TEST_F(LoadTest, VariablesTravelInTheAddressOrAsAForm) {
    std::string seen;
    server.on("host", [&](const Request& request) {
        seen = request.address + " " + std::string(asText(request.body));
        return kit::FakeServer::Answer{};
    });
    result({.address = "https://host/a?b=c#d", .variables = {{"name", "x & y"}, {"e", ""}}});
    // The variables join the existing query with "&" and go before the fragment. A space becomes
    // %20, "&" becomes %26, and an empty value keeps its "=". The final space is the recorder's
    // separator before an empty body.
    EXPECT_EQ(seen, "https://host/a?b=c&name=x%20%26%20y&e=#d ");
    result({.address = "https://host/a", .method = http::Method::post, .variables = {{"name", "x & y"}}});
    // For a POST the address stays as it was and the same encoding goes into the body.
    EXPECT_EQ(seen, "https://host/a name=x%20%26%20y");
}

TEST_F(LoadTest, ARedirectToAnotherHostCarriesNoSecret) {
    std::string seen;
    server.on("other", [&](const Request& request) {
        for (const http::Field& header : request.headers) seen += header.name + " ";
        seen += asText(request.body);
        return kit::FakeServer::Answer{};
    });
    // Status 307 asks for the same method and body again, so a POST body would travel to the
    // second host.
    server.on("first",
              [](auto&) { return kit::FakeServer::Answer{.status = 307, .location = "https://other/"}; });
    result({.address = "https://first/", .headers = {{"Accept", "*/*"}, {"Authorization", Secret("t0k3n")}}});
    // The secret header is dropped and the request goes on without it. The exchange also empties
    // the record for the next step.
    EXPECT_EQ(std::exchange(seen, {}), "Accept ");

    using enum http::Method;
    auto body = [](std::string_view text) { return Bytes(asBytes(text).begin(), asBytes(text).end()); };
    // A plain body is carried along; the answer has an empty body, so nothing follows "complete ".
    EXPECT_EQ(result({.address = "https://first/", .method = post, .body = body("report")}), "200 complete ");
    EXPECT_EQ(std::exchange(seen, {}), "report");
    // A secret body can't be left out without changing the request, so the load fails instead.
    // This holds for a body marked secret and for a form with a Secret among its variables.
    for (Request request :
         {Request{.address = "https://first/", .method = post, .body = body("session"), .secretBody = true},
          Request{.address = "https://first/", .method = post, .variables = {{"token", Secret("t0k3n")}}}})
        EXPECT_EQ(result(request), "security");
    // The second host was never asked.
    EXPECT_EQ(seen, "");
}

TEST_F(LoadTest, LivesWithoutARefAndIsSilentOnceClosed) {
    server.on("page", [](auto&) { return kit::FakeServer::Answer{.body = "hello"}; });
    server.delay("page", 3_s, 2);
    auto listener = make<Listener>();
    // No Ref is kept here, so the load has to stay alive by itself until it has reported.
    listener->hear(http::load({.address = "https://host/page"}));
    auto cancelled = http::load({.address = "https://host/page"});
    listener->hear(cancelled);
    world.run(1_s);
    // Closed at 1 s, well before its answer is due at 3 s, so just the other load is heard in the
    // end.
    cancelled->close();
    EXPECT_EQ(listener->heard, "");
    world.run(3_s);
    EXPECT_EQ(listener->heard, "200 complete hello");
}

TEST_F(LoadTest, ASilentServerEndsIt) {
    server.staySilent("page");
    auto listener = make<Listener>();
    listener->hear(http::load({.address = "https://host/page", .patience = 5_s}));
    // Stops 100 ms short of the 5 s of patience; the next run goes 100 ms past it.
    world.run(4900_ms);
    EXPECT_EQ(listener->heard, "");
    world.run(200_ms);
    EXPECT_EQ(listener->heard, "io");
}

TEST_F(LoadTest, AnAnswerThatCameWhileTheDeviceSleptPrecedesItsTimeOut) {
    server.on("page", [](auto&) { return kit::FakeServer::Answer{.body = "hello"}; });
    server.delay("page", 10_s);
    auto listener = make<Listener>();
    world.loop.after(listener.get(), 5_s, [&] { listener->heard += " time-out"; });
    listener->hear(http::load({.address = "https://host/page"}));
    // After this sleep both the 5 s timer and the 10 s answer are overdue. The answer must still
    // be heard first, although the timer was due earlier and started before the load.
    world.loop.sleep(60_s);
    world.run(1_ms);
    EXPECT_EQ(listener->heard, "200 complete hello time-out");
}
