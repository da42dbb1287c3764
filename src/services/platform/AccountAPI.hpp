#pragma once
#include "services/platform/AccountService.hpp"
#include "services/platform/PlatformAPI.hpp"

namespace kelo {

// Players with an account of the operator's. Most bring a token that proves it; the others are asked for here.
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
