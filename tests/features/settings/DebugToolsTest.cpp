#include "common/logger/Log.hpp"
#include "kit/Search.hpp"
#include "kit/WholeApp.hpp"
#include "services/network/MobileSessionProxy.hpp"

using namespace kelo;

using DebugTools = kit::WholeApp;

TEST_P(DebugTools, ShowTheLogWhereTheyAreAskedFor) {
    rt::Value settings = readConfiguration(rt::folders().install);
    settings.set("debugLoggingPanel", "true");
    settings.set("debug", "true");
    startApp(settings);
    awaitScreen(GameState::LOGIN);
    screen.tap("LOG");
    logger<DebugTools>().error("The roof is on fire");
    world.run(1_s);
    save("debug-tools");
    auto* lines = dynamic_cast<rt::Text*>(kit::find(screen.root(), "log"));
    ASSERT_TRUE(lines);
    EXPECT_NE(lines->text().find("The roof is on fire"), std::string::npos);

    screen.tap("No advertisements");
    world.run(500_ms);
    EXPECT_TRUE(lobby().proxy<MobileSessionProxy>().disableAds());
    screen.tap("LOG");
    world.run(500_ms);
    EXPECT_FALSE(screen.find("log"));
}

INSTANTIATE_TEST_SUITE_P(Phone, DebugTools, testing::Values(DeviceLayout::PHONE));
