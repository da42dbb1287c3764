#pragma once
#include "features/account/AccountStates.hpp"
#include "services/platform/AccountService.hpp"

namespace kelo {

using rt::Ref;

// Who signs in with an e-mail address on this device. While a new player has still to confirm theirs, it keeps asking.
class HollinLoginProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "HollinLoginProxy";
    void onRegister() override;

    const Ref<HollinLoginCredentials>& credentials() const { return _credentials; }
    // Saved ones are there at the next start, too: the address alone, unless the player wants the rest to be kept.
    void updateCredentials(Ref<HollinLoginCredentials> credentials, bool isSaved);

    void startPollingEmailVerificationStatus();  // of the credentials; signs in when it has ended
    void onApplicationActivated() { pausePolling(false); }
    void onApplicationDeactivated() { pausePolling(true); }

    std::optional<HlnActionRegister> lastRegistrationDetails;
    rt::Signal<> sigFormLeft;  // by a player who may still be waiting for an answer to it

private:
    void stopPolling();
    void pausePolling(bool isPaused);
    void pollingEnded(const HollinLoginCredentials& confirmed, const Ref<HollinLoginOutcome>& outcome);

    Ref<HollinLoginCredentials> _credentials;
    Ref<HollinEmailVerificationStatusService> _poll;
};

}  // namespace kelo
