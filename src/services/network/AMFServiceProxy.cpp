#include "services/network/AMFServiceProxy.hpp"

#include "common/contracts/Game.hpp"
#include "common/notes/PlayerNotes.hpp"

namespace kelo {

using Outcome = ServiceDelegate::Outcome;

namespace {

constexpr CallTerms TERMS{.patience = 30_s, .repeatsFaults = false};

bool mayCostCoins(const rt::Object& request) {
    return dynamic_cast<const BaseRequest*>(&request) &&
           !dynamic_cast<const GetPlayerCoinsRequest*>(&request);
}

}  // namespace

void AMFServiceProxy::onRegister() {
    _connection->events.add(Q9GameEvent::SESSION_REFRESHED, this, &AMFServiceProxy::sessionRefreshed);
}

void AMFServiceProxy::connect(const std::string& gateway) {
    _remoting->connect(gateway);
}

void AMFServiceProxy::invoke(const Ref<ServiceDelegate>& call) {
    call->sigEnded.once(this, &AMFServiceProxy::ended);
    call->send(_remoting, _connection, TERMS);
}

void AMFServiceProxy::ended(ServiceDelegate& call) {
    switch (call.outcome()) {
        case Outcome::answered:
        case Outcome::abandoned: return;
        case Outcome::refused:
            if (call.result()->ErrorCode == Q9Error::INVALID_GAME_SPECIFICATION)
                send(NotesAMFService::INVALID_GAME_SPECIFICATION);
            else if (std::exchange(_refreshHasFailed, false))
                send(NotesAMFService::SESSION_REFRESH_FAILED, call.error());
            return;
        case Outcome::damaged:  // the server may have carried it out, and charged the player
            send(NotesAMFService::FATAL_SERVICE_ERROR, call.error());
            if (mayCostCoins(*call.request)) send(NotesBalance::GET_BALANCE_FROM_SERVER);
            return;
        case Outcome::lost:
        case Outcome::silent: return send(NotesAMFService::FATAL_SERVICE_ERROR, call.error());
    }
}

void AMFServiceProxy::sessionRefreshed(Q9GameEvent& event) {
    _refreshHasFailed = !event.success;
    if (event.success) send(NotesAMFService::SESSION_REFRESHED, _connection->session());
}

}  // namespace kelo
