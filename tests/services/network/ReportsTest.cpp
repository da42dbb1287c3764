#include "kit/World.hpp"
#include "runtime/value/Json.hpp"
#include "services/network/CrashReports.hpp"
#include "services/network/RemoteLogger.hpp"

using namespace kelo;
using namespace rt;

namespace {

struct ReportsTest : testing::Test {
    ReportsTest() {
        world.server.on("https://log/", [this](const http::Request& request) {
            posts.push_back(request.address.substr(12) + " " + std::string(asText(request.body)));
            return kit::FakeServer::Answer{};
        });
    }
    ~ReportsTest() override {
        Log::destroy();
        Log::setLevel(LogLevel::DEBUG);
        SentryService::instance = nullptr;
    }
    void throwUncaught(int code, const char* text) {
        world.expectError(text);
        loop().post([=] { fail(code, text); });
        world.run(300_ms);
    }

    kit::World world;
    Core& core = Core::get("console");
    std::vector<std::string> posts;
    Value parameters = Value::map({{"version", "1.2"},
                                   {"keloClientLoggerUrl", "https://log/"},
                                   {"keloClientLoggerAppName", "app"},
                                   {"keloClientLoggerMessageCount", "2"}});
};

std::string wordsOf(const std::vector<std::string>& posts) {
    std::string words;
    for (const std::string& post : posts) {
        std::size_t at = post.find("logMessage=") + 11;
        words += post.substr(at, post.find('&', at) - at) + " ";
    }
    return words;
}

}  // namespace

TEST_F(ReportsTest, SeriousLinesArePostedOneByOneTheWorstFirst) {
    initLogger(core, parameters);
    const Logger& log = Log::getLogger("shop");
    log.info("idle");
    log.warning("one");
    log.warning("two");
    log.error("three");
    log.critical("worst");
    world.run(200_ms);
    EXPECT_EQ(posts.size(), 0u);
    world.server.refuse("https://log/");
    world.run(150_ms);
    EXPECT_EQ(wordsOf(posts), "worst one two three ") << "a failed post holds up nothing";
    EXPECT_EQ(posts.at(1),
              "app/AND-1.2/log appName=app&appVersion=AND-1.2&logLevel=WARNING&logMessage=one&logName=shop");
}

TEST_F(ReportsTest, AnUncaughtErrorTakesTheLastLinesAlong) {
    parameters.set("productionDeployment", " TRUE");
    initLogger(core, parameters);
    const Logger& log = Log::getLogger("shop");
    for (const char* line : {"a", "b", "c"}) log.warning(line);
    log.info("unseen");
    world.run(300_ms);
    posts.clear();
    core.service<UncaughtErrorReporterService>()->reportUncaughtErrorEvent(
        std::make_exception_ptr(Error(7, "broken")));
    world.run(300_ms);
    ASSERT_EQ(posts.size(), 1u);
    for (const char* part :
         {"app/AND-1.2/error errorName=Error&errorType=broken&", "&errorID=7&", "&logHistory=c%0Ab%0A"})
        EXPECT_NE(posts[0].find(part), std::string::npos) << posts[0];
    EXPECT_EQ(posts[0].find("userId"), std::string::npos);
}

TEST_F(ReportsTest, LoggingNeedsAVersionButNoService) {
    parameters.erase("keloClientLoggerUrl");
    initLogger(core, parameters);
    Log::getLogger("shop").critical("unheard");
    core.service<UncaughtErrorReporterService>()->reportUncaughtErrorEvent({});
    world.run(1_s);
    EXPECT_TRUE(world.server.log.empty());
    parameters.erase("version");
    EXPECT_THROW(initLogger(core, parameters), Error);
}

TEST_F(ReportsTest, CrashesAreReportedOnceWithTheirTags) {
    SentryService::start({});
    EXPECT_FALSE(SentryService::instance) << "start-up goes on without a key";

    std::vector<Value> events;
    world.server.on("https://errors/api/7/store/", [&](const http::Request& request) {
        events.push_back(json::parse(asText(request.body)));
        return kit::FakeServer::Answer{};
    });
    SentryService::start({.dns = Secret("https://key:word@errors/7")});
    SentryService::instance->sentrySetupVO.addTag({"player", "1"});
    SentryService::instance->sentrySetupVO.addTag({"player", "2"});
    throwUncaught(3672, "ignored");
    for (int i = 0; i < 2; ++i) throwUncaught(1009, "broken");
    ASSERT_EQ(events.size(), 1u);
    const Value& event = events[0];
    std::string hash = event["tags"]["hash"].text();
    EXPECT_EQ(hash.size(), 8u);
    EXPECT_EQ(event["message"].text(), "broken");
    EXPECT_EQ(event["culprit"].text(), "rt::Error 1009 (" + hash + ")");
    EXPECT_EQ(event["tags"]["player"].text(), "2");
    const Value frame = event["sentry.interfaces.Stacktrace"]["frames"][1];
    EXPECT_TRUE(frame["function"].text().starts_with("rt::fail"));
    EXPECT_TRUE(frame["filename"].text().ends_with("Error.cpp")) << frame["filename"].text();
    EXPECT_GT(frame["lineno"].toInt(), 0);
}
