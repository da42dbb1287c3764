#pragma once
#include "common/contracts/Q9Error.hpp"
#include "runtime/loop/Loop.hpp"
#include "runtime/net/Remoting.hpp"
#include "runtime/value/Moment.hpp"
#include "services/console/Connection.hpp"

namespace kelo {

// By the console's own rules, unless who sends has others.
struct CallTerms {
    rt::Ms patience = 45_s;
    bool repeatsFaults = true;  // the server's own, after which nobody may know what it has done
};

// One call of a server's operation, and its one end, by the rules of Connection.hpp. It keeps itself alive until then;
// close() gives it up in silence. Sent again after its end it keeps its id, by which the server knows the repeat.
class ServiceDelegate final : public rt::Responder {
public:
    enum class Outcome {
        answered,  // whatever the answer says
        lost,      // on the way, each time
        silent,    // no answer in time; the server may have carried it out
        damaged,   // an answer without a response; the server may have carried it out
        refused,   // the player must sign in anew first: the session or the game specification is out of date
        abandoned,  // its player has left
    };

    ServiceDelegate(std::string method, Ref<rt::Object> request);

    // With a connection, a request that has room for a session is made in the name of the player whose session it holds.
    void send(Ref<rt::Remoting> server, Ref<IQ9Connection> connection = {}, CallTerms terms = {});

    rt::Signal<ServiceDelegate&> sigEnded;     // for who sends it,
    rt::Signal<ServiceDelegate&> sigComplete;  // then for who wants the result; neither comes inside send()

    Outcome outcome() const { return _outcome; }
    bool isUnresolved() const;  // the server may have carried it out, or not
    bool success() const { return _result && _result->Status == "Success"; }
    template <class T>
    Ref<T> answer() const {  // none without success
        return success() ? _result.as<T>() : Ref<T>();
    }
    // As it came, a refusal too; where none came, a failure that says why.
    const Ref<BaseResponse>& result() const { return _result; }
    Ref<Q9Error> error() const { return Q9Error::fromResponse(_result.get()); }

    const std::string method;
    const Ref<rt::Object> request;
    const std::string id = rt::newId();
    const rt::Moment asked = rt::nextMoment();  // what the server answers is at least as new

private:
    void transmit();
    void answered(const Value& result) override;
    void failed(const Value& information) override;
    void renewSession();
    void onRefreshed(Q9GameEvent& event);
    void onReset(Q9GameEvent&) { abandon(); }
    void abandon();
    void fail(Outcome how, unsigned code, std::string why);
    void finish(Outcome how, Ref<BaseResponse> result);

    Outcome _outcome = Outcome::answered;
    Ref<BaseResponse> _result;

    Ref<rt::Remoting> _server;  // while it is under way
    Ref<IQ9Connection> _connection;
    CallTerms _terms;
    Ref<BaseRequest> _inPlayersName;    // the request, when it holds a session
    std::vector<Value> _sessionsBytes;  // as they were sent
    int _failures = 0;
    bool _isRenewed = false;
};

}  // namespace kelo
