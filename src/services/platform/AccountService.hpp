#pragma once
#include <deque>

#include "common/contracts/Q9Error.hpp"
#include "common/utils/Timeout.hpp"
#include "runtime/core/Core.hpp"
#include "runtime/net/Http.hpp"
#include "runtime/object/Secret.hpp"

// The account server, which keeps the operator's own accounts: an e-mail address and a password.

namespace kelo {

using rt::Secret;

class HollinLoginOutcome final : public rt::Object {
public:
    enum ErrorCode : unsigned {
        ERROR_CODE_UNKNOWN = 72500,
        ERROR_CODE_EMAIL = 72510,
        ERROR_CODE_EMAIL_NOT_FOUND,
        ERROR_CODE_EMAIL_ALREADY_REGISTERED,
        ERROR_CODE_EMAIL_INVALID,
        ERROR_CODE_EMAIL_NOT_VERIFIED,
        ERROR_CODE_PASSWORD = 72520,
        ERROR_CODE_PASSWORD_INVALID,
        ERROR_CODE_PASSWORD_MISMATCH,
        ERROR_CODE_ACCESS_TOKEN = 72530,
        ERROR_CODE_IO = 72540  // no readable answer came from the server
    };

    explicit HollinLoginOutcome(const rt::Value& reply);  // the server's answer, also a refusal
    explicit HollinLoginOutcome(ErrorCode code, const std::string& text);

    bool success() const { return !error; }
    unsigned code() const { return error ? error->code() : 0; }

    const rt::Ref<Q9Error> error;
    // Only after a login
    const Secret accessToken, jws;
    const rt::Ms tokenExpirationDate;  // how long the access token lasts (no date); NaN without one
    const rt::Value user;
};

// Sends its calls one after the other. Each ends with one sigComplete.
class HollinLoginService : public rt::Service {
public:
    explicit HollinLoginService(std::string serverRootUrl = {}) : _serverRootUrl(std::move(serverRootUrl)) {}

    void loginOrVerify(const rt::String& email, const Secret& password, const Secret& accessToken);
    void login(const rt::String& email, const Secret& password);
    void verify(const rt::String& email, const Secret& accessToken);
    void registerAccount(const rt::String& email, const Secret& password, const Secret& passwordConfirmation,
                         bool subscribe, const rt::String& gameId);
    void reset(const rt::String& email, const rt::String& gameId);

    rt::Signal<rt::Ref<HollinLoginOutcome>> sigComplete;

protected:
    virtual std::string serverRootUrl() const { return _serverRootUrl; }

private:
    void call(const char* path, const rt::Value& asked);
    void sendNext();
    void finish(const rt::Ref<HollinLoginOutcome>& outcome);

    const std::string _serverRootUrl;
    std::deque<rt::http::Request> _waiting;
    bool _isBusy = false;
};

// Tries to log in again and again until the player has followed the link in the verification mail. Any other refusal
// of the server ends it, too.
class HollinEmailVerificationStatusService final : public rt::Service {
public:
    void startPolling(rt::String email, Secret password, rt::Ms interval);

    rt::Signal<rt::Ref<HollinLoginOutcome>> sigComplete;

private:
    void answered(const rt::Ref<HollinLoginOutcome>& outcome);

    rt::Ref<HollinLoginService> _service;
    rt::String _email;
    Secret _password;
    rt::Ref<Timeout> _pause;  // between two attempts
};

}  // namespace kelo
