#include "services/console/Discovery.hpp"

#include "common/logger/Log.hpp"
#include "common/utils/Text.hpp"
#include "common/utils/Timeout.hpp"
#include "services/console/Configuration.hpp"
#include "services/console/DiscoveryRequest.hpp"
#include "services/console/ServiceDelegate.hpp"

namespace kelo {

using console::NotesConsole;
using rt::make;
using Outcome = ServiceDelegate::Outcome;

// The servers let nobody in while they merge the player's accounts. This waits until they have finished.
class AccountMerge final : public rt::Object {
public:
    AccountMerge(Ref<rt::Remoting> service, std::string platformId)
        : _service(std::move(service)), _platformId(std::move(platformId)) {}

    void askForStatus() {
        auto request = make<GetAccountStatusRequest>();
        request->CorvaneProfileId = PlatformId::platformIdToKeloProfileId(_platformId);
        auto call = make<ServiceDelegate>("GetAccountStatus", request);
        call->sigComplete.once(this, &AccountMerge::answered);
        call->send(_service, {}, LOGIN_TERMS);
    }

    rt::Signal<Ref<Q9Error>> sigEnded;  // null: the player may sign in

private:
    void answered(ServiceDelegate& call) {
        enum { ACTIVE, DISABLED, MERGING };
        if (call.outcome() == Outcome::lost || call.outcome() == Outcome::silent)
            return fail(GetAccountStatusError::NET_CONNECTION_ERROR,
                        "GetAccountStatus [" + call.result()->StatusMessage + "]");
        auto response = call.answer<GetAccountStatusResponse>();
        switch (response ? response->AccountStatus : -1) {
            case ACTIVE: _pause = Timeout::after(this, 1_s, [this] { sigEnded.dispatch({}); }); return;
            case MERGING: _pause = Timeout::after(this, 1.5_s, &AccountMerge::askForStatus); return;
            case DISABLED: return fail(GetAccountStatusError::ACCOUNT_DISABLED, "The account is disabled");
            default: return fail(GetAccountStatusError::FAULT, "Unable to query this account merging state");
        }
    }
    void giveUp() { fail(GetAccountStatusError::FAULT, "The accounts are still being merged"); }
    void fail(unsigned code, const std::string& text) { sigEnded.dispatch(make<Q9Error>(code, text)); }

    const Ref<rt::Remoting> _service;
    const std::string _platformId;
    Ref<Timeout> _pause;
    // For all merges together that the sign-in meets.
    const Ref<Timeout> _patience = Timeout::after(this, 120_s, &AccountMerge::giveUp);
};

// Asks the servers for a session.
class Discovery final : public rt::Object {
public:
    Discovery(Ref<rt::Remoting> service, CallTerms terms, const console::PlatformProxy& platform,
              const std::string& version)
        : _service(std::move(service)),
          _terms(terms),
          _platform(*platform.api()->platformDetails->platformType),
          _request(makeDiscoveryRequest(platform, version)) {}

    void ask() {
        _call = make<ServiceDelegate>(std::string(discoveryMethod(_platform)), _request);
        _call->sigComplete.once(this, &Discovery::answered);
        _call->send(_service, {}, _terms);
    }

    rt::Signal<Ref<DiscoverResult>, Ref<Q9Error>> sigEnded;  // one of them is null
    bool isRefused = false;                                  // the server has answered, but gives no session

protected:
    void onClose() override { _call->close(); }

private:
    void answered(ServiceDelegate& call) {
        constexpr int MERGE_ACCOUNT_IN_PROGRESS = 1015;
        const BaseResponse& response = *call.result();
        if (call.outcome() == Outcome::silent) return fail(Q9Error::AMF_SERVICE_TIMEOUT, "Timeout");
        if (call.outcome() != Outcome::answered)
            return fail(Q9Error::LOAD_DISCOVERY_SERVICE_ERROR, response.StatusMessage);
        if (!call.success()) {
            if (response.ErrorCode == MERGE_ACCOUNT_IN_PROGRESS && !_request->PlatformProfileId.empty())
                return awaitMerge();
            isRefused = true;
            return fail(unsigned(response.ErrorCode), refusal(response));
        }
        auto result = call.answer<DiscoverResult>();
        if (!result || !result->Session || result->AssetUrls.isNone())
            return fail(Q9Error::GET_SESSION_FAULT, "Unable to find AssetUrls in Discovery Response.");
        sigEnded.dispatch(result, {});
    }
    // Names the player, but neither by an e-mail address nor by a guest's id, which opens the account.
    std::string refusal(const BaseResponse& response) const {
        const std::string id = _request->PlatformProfileId;
        const std::string text = "Discovery Failed: " + response.StatusMessage + ", PlatformProfileId:" + id;
        return isGuest(_platform) || id.find('@') != id.npos ? StringTools::remove(text, id) : text;
    }
    void awaitMerge() {
        if (!_merge) {
            _merge = make<AccountMerge>(_service, _request->PlatformProfileId);
            _merge->sigEnded.add(
                this, [this](const Ref<Q9Error>& error) { error ? sigEnded.dispatch({}, error) : ask(); });
        }
        _merge->askForStatus();
    }
    void fail(unsigned code, const std::string& text) { sigEnded.dispatch({}, make<Q9Error>(code, text)); }

    const Ref<rt::Remoting> _service;
    const CallTerms _terms;
    const Q9PlatformType _platform;
    const Ref<SimpleDiscoveryRequest> _request;
    Ref<ServiceDelegate> _call;
    Ref<AccountMerge> _merge;
};

// ---- The session

void RefreshSession::invoke(rt::Core& console) {
    console.proxy<DiscoveryServiceProxy>().refreshSession(Ref<RefreshSession>(this));
}

void DiscoveryServiceProxy::onRegister() {
    auto& settings = core().proxy<ConfigurationProxy>();
    _service->connect(settings.serverProtocol() + settings.server() + "/Discovery/amf");
    connectLobbyService();
}

void DiscoveryServiceProxy::connectLobbyService() {
    auto& settings = core().proxy<ConfigurationProxy>();
    std::string host = settings.isOn("keloStatefulServers") ? _result->HostName : settings.server();
    if (!host.empty()) _lobbyService->connect(settings.serverProtocol() + host + "/Lobby/amf");
}

void DiscoveryServiceProxy::setHostName(std::string hostName) {
    _result->HostName = std::move(hostName);
    connectLobbyService();
}

std::string DiscoveryServiceProxy::playerOfPlatform() const {
    auto& user = core().proxy<console::PlatformProxy>().currentUser();
    return user ? PlatformId::platformIdToKeloProfileId(user->platformProfileId) : "";
}

void DiscoveryServiceProxy::refreshSession(Ref<RefreshSession> request) {
    const std::string player = playerOfPlatform();
    if (!_player.isNobody() && !_player.has(player)) resetSession();
    if (_player.isNobody()) _player = {player, player};
    if (request) _signIns.push_back(request);
    if (!_discovery) discover();
}

void DiscoveryServiceProxy::discover() {
    try {
        _discovery = make<Discovery>(_service, _result->Session ? CallTerms() : LOGIN_TERMS,
                                     core().proxy<console::PlatformProxy>(),
                                     core().proxy<ConfigurationProxy>().version());
    } catch (const rt::Error& error) {
        return ended(
            {}, make<Q9Error>(0u, std::string("Failed to Create DiscoveryRequest. Error: ") + error.what()));
    }
    _discovery->sigEnded.once(this, &DiscoveryServiceProxy::ended);
    _discovery->ask();
}

// A listener may start another discovery at once. The sign-ins then get its outcome.
void DiscoveryServiceProxy::ended(const Ref<DiscoverResult>& result, const Ref<Q9Error>& error) {
    const auto discovery = std::exchange(_discovery, nullptr);
    if (result) take(result);
    if (_result->Session) identifyPlayer();
    if (error && (!_signIns.empty() || (discovery && discovery->isRefused)))
        send(NotesConsole::CONSOLE_ERROR, error);
    else if (error)  // the calls that wait for the renewal tell the player
        logger<DiscoveryServiceProxy>().error(error->toString());
    if (!_discovery) send(NotesConsole::Q9_SESSION_REFRESHED, bool(result));
    if (_discovery) return;
    for (auto& signIn : std::exchange(_signIns, {}))
        error ? signIn->internalFailure(error) : signIn->internalResponse(_result->Session);
}

void DiscoveryServiceProxy::take(const Ref<DiscoverResult>& result) {
    if (auto session = _result->Session) {  // its holders get the new bytes, too
        session->Bytes = result->Session->Bytes;
        result->Session = session;
    }
    _result = result;
    _assetURLs.clear();
    for (const Ref<KeyValue>& address : result->AssetUrls) _assetURLs[address->Key] = address->Value;
    connectLobbyService();
}

// The platform's record of the player is a new one after each login, even if no session follows.
void DiscoveryServiceProxy::identifyPlayer() {
    auto& user = core().proxy<console::PlatformProxy>().currentUser();
    if (!user) return;
    user->thirdPartyId = _result->ThirdPartyId;
    if (!_result->PlatformProfileId.empty()) user->platformProfileId = _result->PlatformProfileId;
    _player.idOnServers = playerOfPlatform();
}

void DiscoveryServiceProxy::resetSession() {
    const auto signIns = std::exchange(_signIns, {});
    if (auto running = std::exchange(_discovery, nullptr)) running->close();
    _result = make<DiscoverResult>();
    _assetURLs.clear();
    _player = {};
    rt::http::forgetCookies();
    send(NotesConsole::SESSION_RESET);
    for (auto& signIn : signIns)
        signIn->internalFailure(make<Q9Error>(Q9Error::GET_SESSION_FAULT, "The player has left"));
}

}  // namespace kelo
