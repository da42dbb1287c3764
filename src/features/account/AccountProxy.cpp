#include "features/account/AccountProxy.hpp"

#include "common/notes/LoginNotes.hpp"
#include "features/account/AccountCommands.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/app/CachedData.hpp"

namespace kelo {

void HollinLoginProxy::onRegister() {
    _credentials =
        HollinLoginCredentials::deserialise(core().proxy<MobileCachedDataProxy>().retrieveCredentials());
    core().proxy<ApplicationStatusProxy>().sigLoginBegins.add(this, &HollinLoginProxy::loginBegins);
}

// Only what the device keeps may open the account later, and only until somebody has played in another way.
void HollinLoginProxy::loginBegins() {
    stopPolling();
    const int last =
        core().proxy<MobileCachedDataProxy>().retrieveInt(CachedSetting::LAST_SUCCESSFUL_LOGIN_PLATFORM_TYPE);
    if (!_isKept || last != int(LoginPlatformType::HOLLIN)) forgetPassword();
}

void HollinLoginProxy::updateCredentials(Ref<HollinLoginCredentials> credentials, bool isSaved) {
    _credentials = std::move(credentials);
    auto& data = core().proxy<MobileCachedDataProxy>();
    _isKept = isSaved && data.retrieve(CachedSetting::HOLLIN_SAVE_CREDENTIALS) != "false";
    if (!isSaved) return;
    auto saved = _isKept ? _credentials : rt::make<HollinLoginCredentials>(_credentials->email);
    data.storeCredentials(saved->serialise());
}

void HollinLoginProxy::forgetPassword() {
    updateCredentials(rt::make<HollinLoginCredentials>(_credentials->email), true);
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
