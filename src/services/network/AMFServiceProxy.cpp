#include "services/network/AMFServiceProxy.hpp"

#include "common/logger/Log.hpp"
#include "common/notes/PlayerNotes.hpp"

namespace kelo {

using Outcome = ServiceDelegate::Outcome;

namespace {

constexpr CallTerms TERMS{.patience = 30_s, .repeatsFaults = false};

}  // namespace

void AMFServiceProxy::onRegister() {
    _connection->events.add(Q9GameEvent::SESSION_REFRESHED, this, &AMFServiceProxy::sessionRefreshed);
}

void AMFServiceProxy::connect(const std::string& gateway) {
    _remoting->connect(gateway);
}

void AMFServiceProxy::invoke(const Ref<ServiceDelegate>& call, const std::string& complaint, bool isNeeded) {
    call->sigEnded.once(
        this, [this, complaint, isNeeded](ServiceDelegate& call) { ended(call, complaint, isNeeded); });
    call->send(_remoting, _connection, TERMS);
}

void AMFServiceProxy::ended(ServiceDelegate& call, const std::string& complaint, bool isNeeded) {
    switch (call.outcome()) {
        case Outcome::answered: return logRefusal(call, complaint);
        case Outcome::abandoned: return;
        case Outcome::refused: return send(NotesAMFService::INVALID_GAME_SPECIFICATION);
        case Outcome::lost:
        case Outcome::silent:
        case Outcome::damaged:
            if (!isNeeded) return;
            send(NotesAMFService::FATAL_SERVICE_ERROR, call.error());
            send(NotesBalance::GET_BALANCE_FROM_SERVER);  // the call may have moved coins
    }
}

// Many callers repeat a refused call. Equal refusals in a row get one line.
void AMFServiceProxy::logRefusal(const ServiceDelegate& call, const std::string& complaint) {
    std::string refusal;
    if (!call.success())
        refusal = complaint.empty()
                      ? "ErrorCode " + std::to_string(call.result()->ErrorCode) + " could not be handled. " +
                            call.method + ": " + call.result()->StatusMessage
                      : complaint + call.error()->toString();
    if (std::exchange(_lastRefusal, refusal) != refusal && !refusal.empty())
        logger<AMFServiceProxy>().warning(refusal);
}

void AMFServiceProxy::sessionRefreshed(Q9GameEvent& event) {
    if (event.success) send(NotesAMFService::SESSION_REFRESHED, _connection->session());
}

}  // namespace kelo
