#pragma once
#include "services/platform/AccountService.hpp"
#include "services/platform/PlatformAPI.hpp"

namespace kelo {

// The platform of players with an account of the operator. Usually the login has already obtained a signed token
// (`jws`) from the account server; without one, initialise() asks the server.
class HollinMobileAPI final : public IPlatformAPI {
public:
    explicit HollinMobileAPI(const Ref<HollinMobilePlatformDetails>& details);
    void initialise(const Value&, rt::Callback<Ref<Q9Error>> ready) override;
    Ref<rt::Object> outcome() const override { return _outcome; }

private:
    void answered(const Ref<HollinLoginOutcome>& outcome);
    void setUser(const Value& user);

    const Ref<HollinMobilePlatformDetails> _details;
    const Ref<HollinLoginService> _service;
    Ref<HollinLoginOutcome> _outcome;
    rt::Callback<Ref<Q9Error>> _ready;
};

}  // namespace kelo
