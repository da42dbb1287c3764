#pragma once
#include "common/contracts/Q9Error.hpp"
#include "services/native/FacebookInterface.hpp"

// What the lobby asks of the network's app on the device. Each call has one outcome.

namespace kelo {

struct FacebookLogoutOutcome {
    Ref<Q9Error> error;
    bool success() const { return !error; }
};

class IFacebookLogoutService : public rt::Service {
public:
    virtual void logout() = 0;

    rt::Signal<FacebookLogoutOutcome> sigComplete;
};

class FacebookLogoutService final : public IFacebookLogoutService {
public:
    static constexpr rt::Ms PATIENCE{10'000};  // with a device that says nothing

    void logout() override;

private:
    void answered(NxFacebookEvent& event);
    void finish(Ref<Q9Error> error);

    std::vector<rt::Id> _waits;
};

}  // namespace kelo
