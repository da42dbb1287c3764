#pragma once
#include "services/native/NativeExtension.hpp"

namespace kelo {

struct PushNotificationRegistrationOutcome {
    String token;
    bool success() const { return !token.isNone(); }
};

// Registers this device for the servers' notifications. Each registration ends with one sigRegistered.
class IPushNotificationsService : public rt::Service {
public:
    virtual void registerDevice(const std::vector<std::string>& notificationStyles) = 0;

    rt::Signal<PushNotificationRegistrationOutcome> sigRegistered;
    rt::Signal<> sigNotification;  // one has arrived; the app doesn't need its content
};

// The service on iOS. An Android device registers through ToolsInterface::registerForCloudMessaging().
class IosPushNotificationsService final : public IPushNotificationsService {
public:
    void registerDevice(const std::vector<std::string>& notificationStyles) override;

private:
    void hear(rt::StatusEvent& status);

    Ref<rt::NativeContext> _notifier;
};

// Holds the service, and the token by which the servers reach this device.
class PushNotificationsProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "PushNotificationsProxy";

    void setNotifierService(Ref<IPushNotificationsService> service) {
        _service = std::move(service);
        _service->sigRegistered.add(this, [this](const PushNotificationRegistrationOutcome& outcome) {
            if (outcome.success()) _token = outcome.token;
        });
    }
    const String& token() const { return _token; }

private:
    Ref<IPushNotificationsService> _service;
    String _token;
};

}  // namespace kelo
