#include "features/account/AccountProxy.hpp"

#include "common/notes/LoginNotes.hpp"
#include "features/account/AccountCommands.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/app/CachedData.hpp"
#include "services/console/ConsoleProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"

namespace kelo {

void HollinLoginProxy::onRegister() {
    _credentials =
        HollinLoginCredentials::deserialise(core().proxy<MobileCachedDataProxy>().retrieveCredentials());
    core().proxy<ApplicationStatusProxy>().sigLoginBegins.add(this, &HollinLoginProxy::stopPolling);
    core().proxy<ConsoleProxy>().console->events.add(Q9GameEvent::SESSION_REFRESHED, this,
                                                     &HollinLoginProxy::sessionOpened);
}

// Who plays as a guest or by another login may be somebody else, and must not get into this account later.
void HollinLoginProxy::sessionOpened(Q9GameEvent& event) {
    if (event.success && _credentials->canLogin() && !core().proxy<MobileSessionProxy>().isHollinUser())
        forgetPassword();
}

bool HollinLoginProxy::mayKeepPassword() const {
    return core().proxy<MobileCachedDataProxy>().retrieve(CachedSetting::HOLLIN_SAVE_CREDENTIALS) != "false";
}

void HollinLoginProxy::updateCredentials(Ref<HollinLoginCredentials> credentials, bool isSaved) {
    _credentials = std::move(credentials);
    if (!isSaved) return;
    auto saved = mayKeepPassword() ? _credentials : rt::make<HollinLoginCredentials>(_credentials->email);
    core().proxy<MobileCachedDataProxy>().storeCredentials(saved->serialise());
}

void HollinLoginProxy::forgetTokens() {
    updateCredentials(rt::make<HollinLoginCredentials>(_credentials->email, _credentials->password), true);
}

void HollinLoginProxy::forgetPassword() {
    updateCredentials(rt::make<HollinLoginCredentials>(_credentials->email), true);
}

void HollinLoginProxy::forgetUnsavedPassword() {
    if (!mayKeepPassword()) forgetPassword();
}

void HollinLoginProxy::startPollingEmailVerificationStatus() {
    constexpr rt::Ms INTERVAL = 2.5_s;
    stopPolling();
    _poll = core().service<HollinEmailVerificationStatusService>();
    // The answer is about these credentials, even if the player types another address meanwhile.
    _poll->sigComplete.add(this, [this, asked = _credentials](const Ref<HollinLoginOutcome>& outcome) {
        pollingEnded(*asked, outcome);
    });
    _poll->startPolling(_credentials->email, _credentials->password, INTERVAL);
}

void HollinLoginProxy::stopPolling() {
    if (auto poll = std::exchange(_poll, nullptr)) poll->close();
}

void HollinLoginProxy::pollingEnded(const HollinLoginCredentials& confirmed,
                                    const Ref<HollinLoginOutcome>& outcome) {
    _poll = nullptr;
    if (!outcome->success()) return tellWhySignInFailed(core(), outcome);
    send(NotesHollin::HOLLIN_PLATFORM_LOGIN, confirmed.signedIn(*outcome));
}

}  // namespace kelo
