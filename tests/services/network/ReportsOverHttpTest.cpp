#include "kit/FakeApp.hpp"
#include "runtime/loop/Loop.hpp"
#include "runtime/net/Network.hpp"
#include "server/OperatorServer.hpp"
#include "services/network/CrashReports.hpp"
#include "services/network/RemoteLogger.hpp"

using namespace kelo;
using namespace rt;

namespace {

std::vector<std::string> s_heard;

server::Answer hear(server::Operator&, const server::Request& request) {
    s_heard.push_back(request.address + " " + std::string(asText(request.body)));
    if (s_heard.size() == 3) loop().quit();
    return {};
}

}  // namespace

TEST(ReportsOverHttp, ReachTheOperatorsServer) {
    Loop loop;
    http::Network network{loop};
    auto app = make<kit::FakeApp>();
    server::OperatorServer server{{}};
    ASSERT_TRUE(server.start());
    server.rules->onPage("/heard/", hear);
    const std::string host = "localhost:" + std::to_string(server.port());

    auto& core = Core::get("console");
    initLogger(core, Value::map({{"version", "1.2"},
                                 {"keloClientLoggerUrl", "http://" + host + "/heard/"},
                                 {"keloClientLoggerAppName", "app"}}));
    SentryService::start({.dns = Secret("http://key:word@" + host + "/heard/7")});
    Log::getLogger("shop").warning("empty shelf");
    core.service<UncaughtErrorReporterService>()->reportUncaughtErrorEvent(
        std::make_exception_ptr(Error(7, "broken")));
    loop.post([] { fail(1009, "crashed"); });
    loop.after(app.get(), 10_s, [&] { loop.quit(); });
    loop.run();

    std::sort(s_heard.begin(), s_heard.end());
    ASSERT_EQ(s_heard.size(), 3u);
    EXPECT_TRUE(s_heard[0].starts_with("/heard/api/7/store/ {")) << s_heard[0];
    EXPECT_TRUE(s_heard[1].starts_with("/heard/app/AND-1.2/error errorName=Error&")) << s_heard[1];
    EXPECT_NE(s_heard[2].find("logMessage=empty%20shelf&logName=shop"), std::string::npos) << s_heard[2];

    SentryService::instance = nullptr;
    Log::destroy();
    Core::remove("console");
}
