#include "services/console/Discovery.hpp"

#include "common/logger/Log.hpp"
#include "common/utils/Timeout.hpp"
#include "services/console/Configuration.hpp"
#include "services/console/DiscoveryRequest.hpp"
#include "services/console/ServiceDelegate.hpp"

namespace kelo {

using console::NotesConsole;
using rt::make;
using Outcome = ServiceDelegate::Outcome;

// Asks the server for a session. While the server is still merging the player's accounts, this asks for the state of
// the merge and, once that is done, for the session again.
class Discovery final : public rt::Object {
public:
    Discovery(Ref<rt::Remoting> service, Q9PlatformType platform, Ref<SimpleDiscoveryRequest> request)
        : _service(std::move(service)), _platform(platform), _request(std::move(request)) {}

    void ask() { call(std::string(discoveryMethod(_platform)), _request, &Discovery::answered); }

    rt::Signal<Ref<DiscoverResult>, Ref<Q9Error>> sigEnded;  // one of them is null
    bool isRefused = false;                                  // the server has answered, but gives no session

protected:
    void onClose() override { _call->close(); }

private:
    void call(const std::string& method, Ref<rt::Object> request,
              void (Discovery::*answered)(ServiceDelegate&));
    void answered(ServiceDelegate& call);
    std::string refusal(const BaseResponse& response) const;
    void awaitMerge();
    void askForStatus();
    void statusAnswered(ServiceDelegate& call);
    void fail(unsigned code, const std::string& text) { sigEnded.dispatch({}, make<Q9Error>(code, text)); }

    const Ref<rt::Remoting> _service;
    const Q9PlatformType _platform;
    const Ref<SimpleDiscoveryRequest> _request;
    Ref<ServiceDelegate> _call;
    Ref<Timeout> _patience;  // for all merges that the sign-in meets; null before the first
    Ref<Timeout> _pause;
};

void Discovery::call(const std::string& method, Ref<rt::Object> request,
                     void (Discovery::*answered)(ServiceDelegate&)) {
    _call = make<ServiceDelegate>(method, std::move(request));
    _call->sigComplete.once(this, answered);
    _call->send(_service);
}

void Discovery::answered(ServiceDelegate& call) {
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

// Names the player, except for guests.
std::string Discovery::refusal(const BaseResponse& response) const {
    return "Discovery Failed: " + response.StatusMessage +
           (isGuest(_platform) ? "" : ", PlatformProfileId:" + _request->PlatformProfileId);
}

void Discovery::awaitMerge() {
    if (!_patience)
        _patience = Timeout::after(this, 120_s, [this] {
            fail(GetAccountStatusError::FAULT, "The accounts are still being merged");
        });
    askForStatus();
}

void Discovery::askForStatus() {
    auto request = make<GetAccountStatusRequest>();
    request->CorvaneProfileId = PlatformId::platformIdToKeloProfileId(_request->PlatformProfileId);
    call("GetAccountStatus", request, &Discovery::statusAnswered);
}

void Discovery::statusAnswered(ServiceDelegate& call) {
    enum { ACTIVE, DISABLED, MERGING };
    if (call.outcome() == Outcome::lost || call.outcome() == Outcome::silent)
        return fail(GetAccountStatusError::NET_CONNECTION_ERROR,
                    "GetAccountStatus [" + call.result()->StatusMessage + "]");
    auto response = call.answer<GetAccountStatusResponse>();
    switch (response ? response->AccountStatus : -1) {
        case ACTIVE: _pause = Timeout::after(this, 1_s, &Discovery::ask); return;
        case MERGING: _pause = Timeout::after(this, 1.5_s, &Discovery::askForStatus); return;
        case DISABLED: return fail(GetAccountStatusError::ACCOUNT_DISABLED, "The account is disabled");
        default: return fail(GetAccountStatusError::FAULT, "Unable to query this account merging state");
    }
}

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
    if (!_player.empty() && !_player.contains(player)) resetSession();
    if (!player.empty()) _player.insert(player);
    if (request) _waiting.push_back(request);
    if (!_discovery) discover();
}

void DiscoveryServiceProxy::discover() {
    auto& platform = core().proxy<console::PlatformProxy>();
    Ref<SimpleDiscoveryRequest> request;
    try {
        request = makeDiscoveryRequest(platform, core().proxy<ConfigurationProxy>().version());
    } catch (const rt::Error& error) {
        return ended(
            {}, make<Q9Error>(0u, std::string("Failed to Create DiscoveryRequest. Error: ") + error.what()));
    }
    _discovery = make<Discovery>(_service, *platform.api()->platformDetails->platformType, request);
    _discovery->sigEnded.once(this, &DiscoveryServiceProxy::ended);
    _discovery->ask();
}

// A listener may start another discovery at once. The waiting requests then get the outcome of that one.
void DiscoveryServiceProxy::ended(const Ref<DiscoverResult>& result, const Ref<Q9Error>& error) {
    const auto discovery = std::exchange(_discovery, nullptr);
    if (result) take(result);
    if (_result->Session) identifyPlayer();
    if (error && (!_waiting.empty() || (discovery && discovery->isRefused)))
        send(NotesConsole::CONSOLE_ERROR, error);
    else if (error)  // the calls that wait for the renewal tell the player
        logger<DiscoveryServiceProxy>().error(error->toString());
    if (!_discovery) send(NotesConsole::Q9_SESSION_REFRESHED, bool(result));
    if (!_discovery) answer(std::exchange(_waiting, {}), error);
}

void DiscoveryServiceProxy::answer(const std::vector<Ref<RefreshSession>>& requests,
                                   const Ref<Q9Error>& error) {
    for (auto& request : requests) {
        if (error)
            request->internalFailure(error);
        else
            request->internalResponse(_result->Session);
        request->complete();
    }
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
    _player.insert(playerOfPlatform());
}

void DiscoveryServiceProxy::resetSession() {
    auto waiting = std::exchange(_waiting, {});
    if (auto running = std::exchange(_discovery, nullptr)) running->close();
    _result = make<DiscoverResult>();
    _assetURLs.clear();
    _player.clear();
    rt::http::forgetCookies();
    send(NotesConsole::SESSION_RESET);
    answer(waiting, make<Q9Error>(Q9Error::GET_SESSION_FAULT, "The player has left"));
}

}  // namespace kelo
