/*
 * Follows a device registration from registerDevice to the service's two signals, first without a
 * notifier on the device and then with one. Outcomes arrive through the loop, so each check comes
 * after world.run.
 */
#include "services/native/PushNotifications.hpp"

#include "kit/World.hpp"

using namespace kelo;
using rt::make;

TEST(PushNotifications, AnswerEachRegistration) {
    kit::World world;
    auto service = make<IosPushNotificationsService>();
    std::string heard;
    service->sigRegistered.add(service.get(), [&](const PushNotificationRegistrationOutcome& outcome) {
        heard += outcome.success() ? "[" + outcome.token + "]" : "[none]";
    });
    service->sigNotification.add(service.get(), [&] { heard += "[news]"; });
    service->registerDevice({});
    EXPECT_EQ(heard, "") << "never inside the call";
    world.run(20_ms);
    EXPECT_EQ(std::exchange(heard, {}), "[none]") << "this device has no notifier";

    // Made after the service, which therefore has to look for a notifier when it registers and not
    // just when it is built.
    auto notifier = make<rt::NativeHalf>("remote.notifications");
    // One subscription is answered three times: a token gives "[t1]", a notification "[news]", and
    // a refusal ends as an outcome without success, "[none]".
    notifier->answer("subscribe", {}, {{"token", "t1"}, {"notification"}, {"status", "refused"}});
    service->registerDevice({"badge"});
    world.run(20_ms);
    EXPECT_EQ(heard, "[t1][news][none]");
    service->close();  // or it would go on listening
}
