#pragma once
#include "features/account/AccountStates.hpp"
#include "services/platform/AccountService.hpp"

namespace kelo {

using rt::Ref;

// Keeps the credentials of the player who signs in with an e-mail address on this device. While a new player still has
// to confirm the address, it polls the account service.
class HollinLoginProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "HollinLoginProxy";
    void onRegister() override;
    void onRemove() override { stopPolling(); }

    const Ref<HollinLoginCredentials>& credentials() const { return _credentials; }
    // Saved credentials are remembered after the app ends. Only their address is saved if the player doesn't want the
    // login details to be kept.
    void updateCredentials(Ref<HollinLoginCredentials> credentials, bool isSaved);
    void forgetPassword();  // and the tokens

    void startPollingEmailVerificationStatus();  // signs in once the address is confirmed

    std::optional<HlnActionRegister> lastRegistrationDetails;
    rt::Signal<> sigFormLeft;  // the login page was closed, perhaps before an answer came

private:
    void loginBegins();
    void stopPolling();
    void pollingEnded(const HollinLoginCredentials& confirmed, const Ref<HollinLoginOutcome>& outcome);

    Ref<HollinLoginCredentials> _credentials;
    bool _isKept = true;
    Ref<HollinEmailVerificationStatusService> _poll;
};

}  // namespace kelo
