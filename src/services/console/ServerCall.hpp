#pragma once
#include "common/contracts/Q9Error.hpp"
#include "runtime/loop/Loop.hpp"
#include "runtime/net/Remoting.hpp"
#include "services/console/Connection.hpp"

namespace kelo {

// One call of a server's operation, and its one end, by the rules of Connection.hpp. It keeps itself alive until then;
// close() gives it up in silence.
class ServerCall final : public rt::Object {
public:
    enum class Outcome {
        answered,   // whatever the answer says; all others come with an error
        lost,       // on the way, each time
        silent,     // no answer in time; the server may have carried it out
        damaged,    // an answer without a response; the server may have carried it out
        refused,    // there is no new session for it
        abandoned,  // its player has left
    };

    struct Operation {
        std::string method;
        Ref<rt::Object> request;
        rt::Ms patience{45000};
        std::string id = rt::newId();
    };

    // Without a connection, or for a request that holds no session, the call is nobody's. Else it belongs to who is
    // signed in when it is made.
    ServerCall(Ref<rt::Remoting> server, Operation operation, Ref<IQ9Connection> connection = {});
    void init() override;
    void start();

    rt::Signal<ServerCall&> sigEnded;  // never inside start()

    Outcome outcome = Outcome::answered;
    Ref<BaseResponse> response;  // none unless answered or refused
    Ref<Q9Error> error;
    bool success() const { return !error && response->Status == "Success"; }

protected:
    void onClose() override { stopWaiting(); }

private:
    class Answer;

    void send();
    void answered(const Value& result);
    void failed(const Value& information);
    void renewSession();
    void onRefreshed(Q9GameEvent& event);
    void onReset(Q9GameEvent&) { abandon(); }
    void fellSilent();
    void abandon();
    void finish(Outcome how, Ref<Q9Error> why = {});
    void stopWaiting();

    const Ref<rt::Remoting> _server;
    const Operation _operation;
    const Ref<IQ9Connection> _connection;
    const Ref<BaseRequest> _inPlayersName;  // the request, when it holds a session
    Ref<Answer> _answer;                    // while it is on the way
    rt::Id _timeout = 0;
    int _losses = 0;
    bool _hasPlayer = false, _isRenewed = false;
};

}  // namespace kelo
