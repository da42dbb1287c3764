/*
 * Starts a real server on a local port and fetches its pages over HTTP, with the server and the
 * client on the same event loop. The tests start requests, run that loop and let a signal or a
 * rule quit it. Work that a rule returns is done aside, and the rule is then asked again with the
 * result.
 */
#include "server/OperatorServer.hpp"

#include <future>

#include "kit/FreshFolders.hpp"
#include "runtime/file/File.hpp"
#include "runtime/net/Http.hpp"
#include "runtime/net/Network.hpp"

using namespace kelo::server;

namespace {

struct OperatorServerTest : testing::Test {
    OperatorServerTest() { EXPECT_TRUE(server.start()); }
    rt::Ref<rt::http::Load> load(const std::string& page) {
        auto load = rt::http::load({.address = address() + page});
        // Either signal ends the run, since a request that failed would otherwise leave the loop
        // running.
        load->sigFailed.once(listener.get(), [this] { loop.quit(); });
        load->sigComplete.once(listener.get(), [this] { loop.quit(); });
        loop.run();
        return load;
    }
    std::string address() const { return "http://localhost:" + std::to_string(server.port()); }

    struct Listener : rt::Object {};
    rt::Loop loop;
    rt::http::Network network{loop};
    rt::Ref<Listener> listener = rt::make<Listener>();
    OperatorServer server{{}};
};

}  // namespace

TEST_F(OperatorServerTest, AnswersOnTheLoop) {
    EXPECT_FALSE(OperatorServer({}).start(server.port())) << "the port is taken";
    auto answer = load("/metadata/v3/local-app/");
    EXPECT_NE(rt::asText(answer->body()).find(address() + "/static/icons/"), std::string_view::npos);
}

TEST_F(OperatorServerTest, AnswersWhenARuleFails) {
    server.rules->onPage("/broken", [](Operator&, const Request&) -> Answer { rt::fail(0, "broken"); });
    EXPECT_EQ(load("/broken")->status(), 500);
}

// Checking a password, for example, takes a while.
TEST_F(OperatorServerTest, AnswersOthersWhileSomebodysWorkIsDone) {
    static std::promise<void> others;
    // Is called twice: first it returns the work, then the work's string comes back in
    // request.worked. The work waits until /short is asked for. If it held up the loop, /short
    // would come too late, and the wait would end after five seconds with "afterwards".
    server.rules->onPage("/long", [](const Operator&, const Request& request) {
        if (request.worked) return Answer{.body = {request.worked->begin(), request.worked->end()}};
        return Answer{.work = [] {
            const auto end = others.get_future().wait_for(std::chrono::seconds(5));
            return std::string(end == std::future_status::ready ? "meanwhile" : "afterwards");
        }};
    });
    server.rules->onPage("/short", [](const Operator&, const Request&) {
        others.set_value();
        return Answer();
    });
    std::string answered;
    auto longer = rt::http::load({.address = address() + "/long"});
    longer->sigComplete.once(listener.get(), [&](rt::http::Load& load) {
        answered = rt::asText(load.body());
        loop.quit();
    });
    rt::http::load({.address = address() + "/short"});
    loop.run();
    EXPECT_EQ(answered, "meanwhile");
}

TEST_F(OperatorServerTest, HostsFilesAsSlowlyAsAsked) {
    kit::FreshFolders files;
    ASSERT_FALSE(rt::file::write(files.root / "package", rt::Bytes(3000, 7)));
    // 3000 bytes at 40000 a second take about 75 milliseconds, so they should come in several
    // parts.
    OperatorServer slow({.files = files.root, .bytesPerSecond = 40000});
    ASSERT_TRUE(slow.start());
    auto load =
        rt::http::load({.address = "http://localhost:" + std::to_string(slow.port()) + "/static/package"});
    int parts = 0;
    load->sigProgress.add(listener.get(), [&] { ++parts; });
    load->sigComplete.once(listener.get(), [this] { loop.quit(); });
    loop.run();
    EXPECT_EQ(load->body().size(), 3000u);
    EXPECT_GT(parts, 1);
}

// Each password takes a while to check.
TEST_F(OperatorServerTest, DoesNoWorkForWhoHasLeft) {
    static std::promise<void> left;
    static std::atomic<int> works;
    left = {};
    works = 0;
    server.rules->onPage("/work", [](const Operator&, const Request& request) {
        if (request.worked) return Answer();
        rt::loop().quit();
        return Answer{.work = [] {
            // The first work holds on until the second client has left. Then just the first and
            // the third are done, which makes 2; a 3 would mean that the abandoned one was done
            // too.
            if (++works == 1) left.get_future().wait();
            return std::string();
        }};
    });
    rt::http::load({.address = address() + "/work"});
    loop.run();  // until the request has arrived
    const auto abandoned = rt::http::load({.address = address() + "/work", .method = rt::http::Method::post});
    loop.run();
    abandoned->close();
    load("/status/");  // when it is answered, the server has noticed
    left.set_value();
    load("/work");
    // The rule quits the loop when a request arrives, so load() returned before the answer. This
    // second run lasts until it has come.
    loop.run();
    EXPECT_EQ(works, 2);
}
