#pragma once
#include "features/account/AccountProxy.hpp"
#include "features/login/LoginCommands.hpp"

namespace kelo {

// The pop-up for players with an e-mail address shows why, if it is there.
void tellWhySignInFailed(rt::Core& core, const Ref<HollinLoginOutcome>& outcome);

// Signs in with credentials that hold the account service's proof, which it takes from its notification.
class HollinPlatformLoginCommand : public AbstractLoginCommand {
    void login(const rt::Notification& request) override;
    void platformReady() override;

    Ref<HollinLoginCredentials> _credentials;
};

// Gets that proof, with given credentials or those that the device remembers. Without any the player is asked for them.
class HollinAuthenticateCommand : public AbstractLoginCommand {
    void login(const rt::Notification& request) override;
    void signIn();
    void answered(const Ref<HollinLoginOutcome>& outcome);
    void awaitConfirmation();
    void refused(const Ref<HollinLoginOutcome>& outcome);
    void finish();

    Ref<HollinLoginCredentials> _credentials;
    Ref<HollinLoginService> _service;
    int _retries = 0;
};

void bindAccount(rt::Core& core);

}  // namespace kelo
