#include "services/native/PushNotifications.hpp"

#include "common/logger/Log.hpp"
#include "runtime/loop/Loop.hpp"

namespace kelo {

void IosPushNotificationsService::registerDevice(const std::vector<std::string>& notificationStyles) {
    constexpr std::string_view NOTIFIER = "remote.notifications";
    if (!_notifier) {
        _notifier = rt::NativeContext::create(NOTIFIER, NOTIFIER);
        if (_notifier)
            _notifier->events.add(rt::StatusEvent::STATUS, this, &IosPushNotificationsService::hear);
        else  // the start of the app waits for an answer
            return void(rt::loop().after(this, {}, [this] { sigRegistered.dispatch({}); }));
    }
    _notifier->call("subscribe", {Value::list({notificationStyles.begin(), notificationStyles.end()})});
}

void IosPushNotificationsService::hear(rt::StatusEvent& status) {
    if (status.level == "notification") return sigNotification.dispatch();
    const bool success = status.level == "token";
    logger<IosPushNotificationsService>().info(
        success ? "Registered" : "[Level: " + status.level + ", Code: " + status.code + "]");
    sigRegistered.dispatch({success ? String(status.code) : String()});
}

}  // namespace kelo
