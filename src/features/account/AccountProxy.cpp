#include "features/account/AccountProxy.hpp"

#include "common/notes/LoginNotes.hpp"
#include "features/account/AccountCommands.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/app/CachedData.hpp"

namespace kelo {

void HollinLoginProxy::onRegister() {
    _credentials =
        HollinLoginCredentials::deserialise(core().proxy<MobileCachedDataProxy>().retrieveCredentials());
    core().proxy<ApplicationStatusProxy>().sigLoginBegins.add(this, &HollinLoginProxy::stopPolling);
}

void HollinLoginProxy::updateCredentials(Ref<HollinLoginCredentials> credentials, bool isSaved) {
    _credentials = std::move(credentials);
    if (!isSaved) return;
    auto& data = core().proxy<MobileCachedDataProxy>();
    const bool isWhole = data.retrieve(CachedSetting::HOLLIN_SAVE_CREDENTIALS) != "false";
    auto saved = isWhole ? _credentials : rt::make<HollinLoginCredentials>(_credentials->email);
    data.storeCredentials(saved->serialise());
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
