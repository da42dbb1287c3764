#include "services/network/AMFServiceProxy.hpp"

#include "common/contracts/Game.hpp"
#include "common/logger/Log.hpp"
#include "common/notes/PlayerNotes.hpp"

namespace kelo {

using rt::make;
using Outcome = ServerCall::Outcome;

namespace {

constexpr rt::Ms PATIENCE{30000};

Ref<BaseResponse> failure(const Q9Error& error) {
    auto response = make<BaseResponse>();
    response->Status = "Failure";
    response->ErrorCode = int(error.code());
    response->StatusMessage = error.text();
    return response;
}

bool mayCostCoins(const rt::Object& request) {
    return dynamic_cast<const BaseRequest*>(&request) &&
           !dynamic_cast<const GetPlayerCoinsRequest*>(&request);
}

}  // namespace

void AMFServiceProxy::onRegister() {
    _connection->events.add(Q9GameEvent::SESSION_REFRESHED, this, &AMFServiceProxy::sessionRefreshed);
    _connection->events.add(Q9GameEvent::SESSION_RESET, this, &AMFServiceProxy::sessionReset);
}

void AMFServiceProxy::connect(const std::string& gateway) {
    logger<AMFServiceProxy>().info("Connecting to AMF Endpoint: " + gateway);
    _remoting->connect(gateway);
}

void AMFServiceProxy::invoke(const Ref<ServiceDelegate>& delegate) {
    if (!isOfThisPlayer(*delegate)) {
        auto error = make<Q9Error>(Q9Error::GET_SESSION_FAULT, "The player has left");
        rt::loop().after(this, {0}, [delegate, error] { delegate->setResult(failure(*error)); });
        return;
    }
    ServerCall::Operation operation{delegate->method, delegate->request, PATIENCE, delegate->id};
    auto call = make<ServerCall>(_remoting, std::move(operation), _connection);
    call->sigEnded.once(this, [this, delegate](ServerCall& call) { ended(*delegate, call); });
    call->start();
}

bool AMFServiceProxy::isOfThisPlayer(const ServiceDelegate& delegate) const {
    auto request = delegate.request.as<BaseRequest>();
    return !request || std::find(_sessions.begin(), _sessions.end(), request->Session) != _sessions.end();
}

void AMFServiceProxy::ended(ServiceDelegate& delegate, ServerCall& call) {
    switch (call.outcome) {
        case Outcome::answered:
            if (call.response->ErrorCode == Q9Error::INVALID_GAME_SPECIFICATION)
                return send(NotesAMFService::INVALID_GAME_SPECIFICATION);  // the player signs in again
            return delegate.setResult(call.response);
        case Outcome::refused:
            if (std::exchange(_refreshHasFailed, false))
                send(NotesAMFService::SESSION_REFRESH_FAILED, call.error);
            return delegate.setResult(call.response);
        case Outcome::abandoned: return delegate.setResult(failure(*call.error));
        case Outcome::damaged:  // it has been carried out, but what did it cost?
            send(NotesAMFService::FATAL_SERVICE_ERROR, call.error);
            if (mayCostCoins(*delegate.request)) send(NotesBalance::GET_BALANCE_FROM_SERVER);
            return;
        case Outcome::lost:
        case Outcome::silent: return send(NotesAMFService::FATAL_SERVICE_ERROR, call.error);
    }
}

void AMFServiceProxy::sessionRefreshed(Q9GameEvent& event) {
    _refreshHasFailed = !event.success;
    if (!event.success) return;
    _sessions.push_back(_connection->session());
    send(NotesAMFService::SESSION_REFRESHED, _sessions.back());
}

}  // namespace kelo
