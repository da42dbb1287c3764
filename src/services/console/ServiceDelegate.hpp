#pragma once
#include "common/contracts/Q9Error.hpp"
#include "common/utils/Timeout.hpp"
#include "runtime/loop/Loop.hpp"
#include "runtime/net/Remoting.hpp"
#include "runtime/value/Moment.hpp"
#include "services/console/Connection.hpp"

namespace kelo {

// How long a call waits and when it is sent again. The defaults are the console's.
struct CallTerms {
    rt::Ms patience = 45_s;     // for an answer
    bool repeatsFaults = true;  // sends the call again after a fault of the server
    rt::Ms gap{};               // in the network, which the call outlasts by more than three attempts
};
// For calls that a login can't do without, as the load of the profile is.
inline constexpr CallTerms LOGIN_TERMS{.gap = 11_s};

// One call of a server's operation, by the rules of Connection.hpp. It ends exactly once and stays alive until then;
// close() drops it without any signal. A call that is sent again after its end keeps its id.
class ServiceDelegate final : public rt::Responder {
public:
    enum class Outcome {
        answered,   // also when the answer is a refusal
        lost,       // the call, its answer or the new session that it needed got lost
        silent,     // no answer in time; the server may have carried it out
        damaged,    // an answer without a response; the server may have carried it out
        refused,    // the game specification is out of date, so the player must sign in anew first
        abandoned,  // the player has logged out
    };

    ServiceDelegate(std::string method, Ref<rt::Object> request);

    // With a connection, a call whose request is a BaseRequest belongs to the player whose session it holds.
    void send(Ref<rt::Remoting> server, Ref<IQ9Connection> connection = {}, CallTerms terms = {});

    // Both tell that the call has ended, and never before send() has returned: the first to the proxy that sends the
    // call, then the second to the caller who wants the result.
    rt::Signal<ServiceDelegate&> sigEnded;
    rt::Signal<ServiceDelegate&> sigComplete;

    bool isUnderWay() const { return bool(_server); }
    Outcome outcome() const { return _outcome; }
    bool isUnresolved() const;  // the server may have carried it out, or not
    bool success() const { return _result && _result->Status == "Success"; }
    template <class T>
    Ref<T> answer() const {  // null without success
        return success() ? _result.as<T>() : Ref<T>();
    }
    // The server's answer, also when it is a refusal. If none came, a record that says why.
    const Ref<BaseResponse>& result() const { return _result; }
    Ref<Q9Error> error() const { return Q9Error::fromResponse(_result.get()); }

    const std::string method;
    const Ref<rt::Object> request;
    const std::string id = rt::newId();
    const rt::Moment requested = rt::nextMoment();  // also when the call is sent again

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

    Ref<rt::Remoting> _server;  // null before and after the call
    Ref<IQ9Connection> _connection;
    CallTerms _terms;
    Ref<BaseRequest> _inPlayersName;    // the request, if the call belongs to a player
    std::vector<Value> _sessionsBytes;  // the session with which the call was last sent
    Ref<Timeout> _pause;                // before the call is sent again
    int _failures = 0;
    bool _isRenewed = false;
    rt::Ms _began{}, _sent{};  // sent for the first time since the latest return, and for the last
};

}  // namespace kelo
