#pragma once
#include "features/account/AccountProxy.hpp"
#include "features/login/LoginCommands.hpp"

namespace kelo {

// Announces the reason. The account pop-up shows it, if it is open.
void tellWhySignInFailed(rt::Core& core, const Ref<HollinLoginOutcome>& outcome);

// Signs in to the game's servers. The notification brings the credentials, which hold a token of the account service.
class HollinPlatformLoginCommand : public AbstractLoginCommand {
    void login(const rt::Notification& request) override;
    void platformReady() override;

    Ref<HollinLoginCredentials> _credentials;
};

// Gets that token from the account service, with the credentials of the notification or those that the device
// remembers. Without any, the account pop-up asks the player for them.
class HollinAuthenticateCommand : public AbstractLoginCommand {
    void login(const rt::Notification& request) override;
    void signIn();
    void answered(const Ref<HollinLoginOutcome>& outcome);
    void askForConfirmation();
    void refused(const Ref<HollinLoginOutcome>& outcome);
    void finish();

    Ref<HollinLoginCredentials> _credentials;
    Ref<HollinLoginService> _service;
    Ref<Timeout> _pause;
    rt::Ms _began = rt::loop().runMs();  // or the latest return
    int _retries = 0;
};

void bindAccount(rt::Core& core);

}  // namespace kelo
