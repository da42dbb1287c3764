#include "services/console/ServiceDelegate.hpp"

#include "runtime/app/App.hpp"

namespace kelo {

namespace {

bool refusesSession(const BaseResponse& response) {
    switch (unsigned(response.ErrorCode)) {
        case Q9Error::SESSION_EXPIRED:
        case Q9Error::NO_SERVER_AFFINITY:
        case Q9Error::GATE_KEEPER_IS_STOPPED:
        case Q9Error::STATE_NOT_AVAILABLE: return true;
        default: return false;
    }
}

}  // namespace

ServiceDelegate::ServiceDelegate(std::string method, Ref<rt::Object> request)
    : method(std::move(method)), request(std::move(request)) {}

void ServiceDelegate::send(Ref<rt::Remoting> server, Ref<IQ9Connection> connection, CallTerms terms) {
    if (_server) return;
    _server = std::move(server);
    _connection = std::move(connection);
    _terms = terms;
    _inPlayersName = _connection ? request.as<BaseRequest>() : nullptr;
    _failures = 0;
    _began = rt::loop().runMs();
    _isRenewed = false;
    if (!_inPlayersName) return transmit();

    const auto& session = _inPlayersName->Session;
    if (!session || session != _connection->session())
        return void(rt::loop().after(this, 0_ms, &ServiceDelegate::abandon));
    _connection->events.add(Q9GameEvent::SESSION_RESET, this, &ServiceDelegate::onReset);
    transmit();
}

void ServiceDelegate::transmit() {
    if (_inPlayersName) _sessionsBytes = _inPlayersName->Session->Bytes;
    _sent = rt::loop().runMs();
    _server->call(method, request, Ref<ServiceDelegate>(this), id, _terms.patience);
}

void ServiceDelegate::answered(const Value& result) {
    auto response = result[0].as<BaseResponse>();
    if (!response) return fail(Outcome::damaged, Q9Error::AMF_SERVICE_FAULT, "Response was null");
    if (_inPlayersName && !_isRenewed && refusesSession(*response)) return renewSession();
    bool isOutOfDate = response->ErrorCode == Q9Error::INVALID_GAME_SPECIFICATION;
    finish(isOutOfDate ? Outcome::refused : Outcome::answered, response);
}

void ServiceDelegate::failed(const Value& information) {
    constexpr int ATTEMPTS = 3;
    const bool wasAway = rt::app().wasAwaySince(_sent);
    if (rt::app().wasAwaySince(_began)) _began = rt::loop().runMs();  // the network may come back later
    std::string details = information["details"].toText();
    if (details == rt::Remoting::SILENCE && !wasAway) {
        std::string seconds = std::to_string(int(_terms.patience / 1_s));
        return fail(Outcome::silent, Q9Error::AMF_SERVICE_TIMEOUT,
                    method + " timeout after " + seconds + " seconds");
    }
    const bool isFault = information["code"].text() != rt::Remoting::CALL_FAILED,
               isUnreadable = details == rt::Remoting::UNREADABLE_ANSWER;
    if (!isUnreadable && (!isFault || _terms.repeatsFaults) &&
        (wasAway || ++_failures < ATTEMPTS || rt::loop().runMs() - _began < _terms.gap)) {
        _pause = Timeout::after(this, 1_s, &ServiceDelegate::transmit);
        return;
    }
    fail(isFault || isUnreadable ? Outcome::damaged : Outcome::lost, Q9Error::AMF_SERVICE_FAULT,
         information["code"].toText() + ": " + information["description"].toText());
}

void ServiceDelegate::renewSession() {
    _isRenewed = true;
    if (_inPlayersName->Session->Bytes != _sessionsBytes) return transmit();  // it has been renewed already
    _connection->events.add(Q9GameEvent::SESSION_REFRESHED, this, &ServiceDelegate::onRefreshed);
    _connection->refreshSession();
}

void ServiceDelegate::onRefreshed(Q9GameEvent& event) {
    _connection->events.remove(Q9GameEvent::SESSION_REFRESHED, this, &ServiceDelegate::onRefreshed);
    if (event.success) return transmit();
    fail(Outcome::lost, Q9Error::GET_SESSION_FAULT, "Failed to successfully refresh the session");
}

bool ServiceDelegate::isUnresolved() const {
    return _outcome == Outcome::lost || _outcome == Outcome::silent || _outcome == Outcome::damaged;
}

void ServiceDelegate::abandon() {
    fail(Outcome::abandoned, Q9Error::GET_SESSION_FAULT, "The player has left");
}

void ServiceDelegate::fail(Outcome how, unsigned code, std::string why) {
    auto failure = rt::make<BaseResponse>();
    failure->Status = "Failure";
    failure->ErrorCode = int(code);
    failure->StatusMessage = std::move(why);
    finish(how, failure);
}

void ServiceDelegate::finish(Outcome how, Ref<BaseResponse> result) {
    giveUp();
    endAll();
    _server = nullptr;
    _outcome = how;
    _result = std::move(result);
    sigEnded.dispatch(*this);
    sigComplete.dispatch(*this);
}

}  // namespace kelo
