#include "common/logger/Log.hpp"
#include "runtime/file/File.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "tests/features/slot/SlotInTheApp.hpp"

using namespace kelo;

namespace {

struct DebugTools : SlotInTheApp {
    DebugTools() : SlotInTheApp("pocketsevens", true) {
        settings = rt::Value::map({{"debug", "true"}, {"debugLoggingPanel", "true"}});
    }
    void tap(const char* tool) {
        screen.tap(tool);
        world.run(1_s);
    }
    MobileSessionProxy& session() { return lobby().proxy<MobileSessionProxy>(); }
};
INSTANTIATE_TEST_SUITE_P(Layouts, DebugTools, kit::LAYOUTS, kit::nameOfLayout);

}  // namespace

TEST_P(DebugTools, ShowTheLogAndClearTheCache) {
    reachLogin();
    const rt::Path fetched = slotsDirectory() / "frostfox", saved = rt::folders().storage / "settings";
    rt::file::write(fetched, rt::asBytes("a machine"));
    tap("LOG");
    logger<DebugTools>().error("The roof is on fire");
    world.run(1_s);
    save("debug-tools");
    auto* log = dynamic_cast<rt::Text*>(screen.find("log"));
    ASSERT_TRUE(log);
    EXPECT_NE(log->text().find("The roof is on fire"), std::string::npos);
    tap("COPY LOG");
    EXPECT_NE(app->copied.find("The roof is on fire"), std::string::npos);
    tap("No advertisements");
    EXPECT_TRUE(session().disableAds());

    tap("CLEAR CACHE");
    EXPECT_FALSE(rt::file::exists(fetched));
    EXPECT_TRUE(rt::file::exists(saved));
    EXPECT_FALSE(screen.find("log"));
    save("debug-cache");
    EXPECT_TRUE(screen.find("You need to restart the application after clearing the cache"));
}

TEST_P(DebugTools, TellWhichSlotRuns) {
    download();
    save("debug-lobby");
    play();
    save("debug-slot");
    auto* slot = dynamic_cast<rt::Text*>(screen.find("running slot"));
    ASSERT_TRUE(slot);
    EXPECT_TRUE(slot->text().starts_with("SKIN: POCKETSEVENS\n") && slot->text().ends_with("\nENV: APP"));
    app->back();
    world.run(1_s);
    EXPECT_FALSE(screen.find("running slot"));
}

TEST_P(DebugTools, ChooseWhatAnyGameShowsNext) {
    download();
    play();
    tap("force spins");
    tap("pick WILD");
    for (const char* cell : {"cell 1", "cell 2", "cell 3"}) tap(cell);  // of the last reel
    save("debug-spin-forcer");
    tap("add");
    tap("close");
    std::string answer;
    world.server.on("/Slots/amf", [&](auto& request) {
        auto result = kit::answerBy(*rules, request);
        answer = result.body;
        return result;
    });
    tap("spin");
    EXPECT_NE(answer.find("<Symbol>WILD</Symbol><Symbol>WILD</Symbol><Symbol>WILD</Symbol>"), answer.npos);
}

TEST_P(DebugTools, TellWhyTheServerRefuses) {
    download();
    play();
    rules->failNext("MetadataGameEvent", 7301);
    screen.tap("spin");
    awaitSight("Refused as asked.");
    tap("OK");
    app->back();
    rules->failNext("MetadataGameEvent", 7300, 3);
    select();
    awaitSight("Refused as asked.");
}

TEST_P(DebugTools, AreNotInARelease) {
    settings.set("productionDeployment", "true");
    reachLogin();
    EXPECT_FALSE(screen.find("LOG"));
}
