#include "services/platform/AccountAPI.hpp"

namespace kelo {

HollinMobileAPI::HollinMobileAPI(const Ref<HollinMobilePlatformDetails>& details)
    : IPlatformAPI(details),
      _details(details),
      _service(rt::make<HollinLoginService>(details->serverRootURL)) {
    if (details->email.isNone()) rt::fail(0, "No Email Address");
    _service->sigComplete.add(this, &HollinMobileAPI::answered);
}

void HollinMobileAPI::initialise(const Value&, rt::Callback<Ref<Q9Error>> ready) {
    if (!_details->jws.empty()) {
        setUser(Value::map({{"user_id", _details->userId}, {"email_address", _details->email}}));
        return ready({});
    }
    _ready = std::move(ready);
    _service->loginOrVerify(_details->email, _details->password, _details->accessToken);
}

void HollinMobileAPI::answered(const Ref<HollinLoginOutcome>& outcome) {
    _outcome = outcome;
    if (outcome->success()) {
        setUser(outcome->user);
        _details->accessToken = outcome->accessToken;
        _details->expires = outcome->tokenExpirationDate / 1_s;
        _details->jws = outcome->jws;
        _details->userId = _currentUser->platformProfileId;
    }
    _ready(outcome->error);
}

void HollinMobileAPI::setUser(const Value& user) {
    _currentUser = rt::make<Q9PlatformCurrentUserVO>();
    _currentUser->platformProfileId = user["user_id"].toText();
    _currentUser->email = user["email_address"].text();
    _currentUser->firstName = user["first_name"].text();
    _currentUser->lastName = user["last_name"].text();
    _currentUser->platform = nameOf(*_details->platformType);
    _currentUser->currency = UsersCurrency{Currency::getCurrency("USD")};
}

}  // namespace kelo
