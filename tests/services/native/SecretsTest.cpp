/*
 * Sends two secrets along their usual paths, through a web view status and a push registration,
 * and searches the collected log output for them. Capturing starts before the proxy and the
 * service are made, so what they log while starting is searched as well.
 */
#include "kit/LogLines.hpp"
#include "kit/World.hpp"
#include "services/native/PushNotifications.hpp"
#include "services/native/ToolsExtProxy.hpp"

using namespace kelo;
using rt::make;

// Two secrets: the device's id, which signs a guest in, and the token in the address of the last login page.
TEST(Secrets, StayOutOfEveryLog) {
    kit::World world;
    kit::LogLines lines;
    testing::internal::CaptureStderr();

    auto proxy = make<ToolsExtProxy>();
    rt::Core::get("test").add(proxy);
    world.native.tools->status("WebViewEventLevels.onMonitoredScheme", "login://done?t=word-1");
    auto notifier = make<rt::NativeHalf>("remote.notifications");
    notifier->answer("subscribe", {}, {{"token", "word-2"}});
    auto service = make<IosPushNotificationsService>();
    service->registerDevice({});
    world.run(50_ms);
    service->close();

    const std::string all = testing::internal::GetCapturedStderr() + lines.take();
    // These two lines prove that both events were logged at all; without them an empty log would
    // pass.
    EXPECT_NE(all.find("onMonitoredScheme"), all.npos);
    EXPECT_NE(all.find("Registered"), all.npos);
    // "word-" is the common start of both tokens, word-1 and word-2, so one search covers them.
    for (const std::string& secret : {std::string("word-"), std::string(proxy->tools->getUUID())})
        EXPECT_EQ(all.find(secret), all.npos) << all;
}
