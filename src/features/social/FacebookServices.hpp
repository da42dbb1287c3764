#pragma once
#include "common/contracts/Q9Error.hpp"
#include "services/native/FacebookInterface.hpp"

// Calls to the social network's app on the device. Each call dispatches its sigComplete once.

namespace kelo {

class FacebookLoginError : public Q9Error {
public:
    using Q9Error::Q9Error;
    enum Code : unsigned { UNKNOWN = 12000, USER_CANCELLED, AUTHENTICATION_FAILED, SESSION_CLOSED };
};

struct FacebookLoginOutcome {
    Secret accessToken;
    Ref<FacebookLoginError> error;  // null after success; its text is the device's error code
    bool success() const { return !error; }
    bool userCancelled() const { return error && error->code() == FacebookLoginError::USER_CANCELLED; }
};

class IFacebookLoginService : public rt::Service {
public:
    using Texts = FacebookInterface::Texts;
    virtual void login(const String& applicationId, const Texts& permissions) = 0;

    rt::Signal<FacebookLoginOutcome> sigComplete;
};

struct FacebookLogoutOutcome {
    Ref<Q9Error> error;
    bool success() const { return !error; }
};

class IFacebookLogoutService : public rt::Service {
public:
    virtual void logout() = 0;

    rt::Signal<FacebookLogoutOutcome> sigComplete;
};

struct PermissionsRequestOutcome {
    bool permissionsGranted;  // all of them
};

class IReadPermissionsRequestService : public rt::Service {
public:
    using Texts = FacebookInterface::Texts;
    virtual void requestPermissions(const Texts& permissions) = 0;

    rt::Signal<PermissionsRequestOutcome> sigComplete;
};

class IPublishPermissionsRequestService : public IReadPermissionsRequestService {};

void provideFacebookServices(rt::Core& lobby);

}  // namespace kelo
