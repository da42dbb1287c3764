#include "services/console/ServerCall.hpp"

namespace kelo {

using rt::operator""_ms;
using rt::operator""_s;

namespace {

constexpr int MAX_SUCCESSIVE_FAILURES = 3;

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

class ServerCall::Answer final : public rt::Responder {
public:
    explicit Answer(ServerCall& call) : _call(call) {}
    void result(const Value& value) override { _call.answered(value); }
    void fault(const Value& information) override { _call.failed(information); }

private:
    ServerCall& _call;  // which closes this one before it goes
};

ServerCall::ServerCall(Ref<rt::Remoting> server, Operation operation, Ref<IQ9Connection> connection)
    : Object(rt::Lives::whileWaiting),
      _server(std::move(server)),
      _operation(std::move(operation)),
      _connection(std::move(connection)),
      _inPlayersName(_connection ? _operation.request.as<BaseRequest>() : nullptr) {}

void ServerCall::init() {
    if (!_inPlayersName) return;
    _hasPlayer = bool(_connection->session());
    _connection->events.add(Q9GameEvent::SESSION_RESET, this, &ServerCall::onReset);
}

void ServerCall::start() {
    if (_inPlayersName && !(_hasPlayer && _connection->session()))
        rt::loop().after(this, 0_ms, &ServerCall::abandon);
    else
        send();
}

void ServerCall::send() {
    response = nullptr;
    if (_inPlayersName) _inPlayersName->Session = _connection->session();
    _answer = rt::make<Answer>(*this);
    _server->call(_operation.method, _operation.request, _answer, _operation.id);
    _timeout = rt::loop().after(this, _operation.patience, &ServerCall::fellSilent);
}

void ServerCall::answered(const Value& result) {
    stopWaiting();
    response = result[0].as<BaseResponse>();
    if (!response)
        finish(Outcome::damaged, rt::make<Q9Error>(Q9Error::AMF_SERVICE_FAULT, "Response was null"));
    else if (_inPlayersName && !_isRenewed && refusesSession(*response))
        renewSession();
    else
        finish(Outcome::answered);
}

void ServerCall::failed(const Value& information) {
    stopWaiting();
    bool isDamaged = information["code"].text() != rt::Remoting::CALL_FAILED ||  // the server's own words
                     information["details"].text() == rt::Remoting::UNREADABLE_ANSWER;
    if (!isDamaged && ++_losses < MAX_SUCCESSIVE_FAILURES) {
        rt::loop().after(this, 1_s, &ServerCall::send);
        return;
    }
    std::string text = information["code"].toText() + ": " + information["description"].toText();
    finish(isDamaged ? Outcome::damaged : Outcome::lost, rt::make<Q9Error>(Q9Error::AMF_SERVICE_FAULT, text));
}

void ServerCall::fellSilent() {
    std::string seconds = std::to_string(int(_operation.patience.count / 1000));
    finish(Outcome::silent, rt::make<Q9Error>(Q9Error::AMF_SERVICE_TIMEOUT,
                                              _operation.method + " timeout after " + seconds + " seconds"));
}

void ServerCall::renewSession() {
    _isRenewed = true;
    if (_inPlayersName->Session != _connection->session()) return send();  // another call was quicker
    _connection->events.add(Q9GameEvent::SESSION_REFRESHED, this, &ServerCall::onRefreshed);
    _connection->refreshSession();
}

void ServerCall::onRefreshed(Q9GameEvent& event) {
    _connection->events.remove(Q9GameEvent::SESSION_REFRESHED, this, &ServerCall::onRefreshed);
    if (event.success) return send();
    finish(Outcome::refused,
           rt::make<Q9Error>(Q9Error::GET_SESSION_FAULT, "Failed to successfully refresh the session"));
}

void ServerCall::abandon() {
    finish(Outcome::abandoned, rt::make<Q9Error>(Q9Error::GET_SESSION_FAULT, "The player has left"));
}

void ServerCall::finish(Outcome how, Ref<Q9Error> why) {
    Ref<ServerCall> self(this);  // what it waits for may be all that holds it
    stopWaiting();
    endAll();
    outcome = how;
    error = std::move(why);
    sigEnded.dispatch(*this);
}

void ServerCall::stopWaiting() {
    if (Ref<Answer> answer = std::exchange(_answer, nullptr)) answer->close();
    end(std::exchange(_timeout, 0));
}

}  // namespace kelo
