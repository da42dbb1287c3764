#pragma once
#include <string>
#include <vector>

#include "runtime/loop/Loop.hpp"
#include "runtime/object/Secret.hpp"
#include "runtime/value/Bytes.hpp"

// HTTP requests. load() starts one, and its signals come on later turns, never before load() returns. The Load lives
// until the request has ended: dropping its Ref does not cancel the request, but close() does.

namespace rt::http {

enum class Method { get, post, remove };

// A header or a variable. A request with a Secret is refused unless it uses https or stays on this device.
struct Field {
    Field(std::string name, std::string value) : name(std::move(name)), value(std::move(value)) {}
    Field(std::string name, const Secret& value) : Field(std::move(name), value.reveal()) { secret = true; }

    std::string name, value;
    bool secret = false;
};

// The largest downloads that are accepted, by kind. The servers send a tenth of these sizes at most.
constexpr std::uint64_t LARGEST_DOCUMENT = 8 << 20, LARGEST_PICTURE = 16 << 20, LARGEST_SOUND = 64 << 20,
                        LARGEST_PACKAGE = 128 << 20;

struct Request {
    std::string address;
    Method method = Method::get;
    std::vector<Field> headers = {};
    std::vector<Field> variables = {};  // sent as the form of a POST, else added to the address
    Bytes body = {};
    bool secretBody = false;   // the body contains a secret
    bool bodyOnError = false;  // a status of 400 or more completes with its body instead of failing
    Ms patience = 15_s;        // the longest time without any data from the server
    std::uint64_t atMost = LARGEST_DOCUMENT;  // the load fails as soon as the answer turns out to be longer
};

struct Failure {
    enum class Kind { io, security, silence };  // silence: the request has timed out
    Kind kind = Kind::io;
    std::string text = {};
    bool sent = false;  // the server may have seen the request
};

class Transport;

class Load : public Object {
public:
    explicit Load(Request request);
    void init() override;

    Signal<Load&> sigStatus;    // the status has arrived
    Signal<Load&> sigProgress;  // at most once a turn, while the body arrives
    Signal<Load&> sigComplete;  // the last signal of a successful load
    Signal<Load&> sigFailed;    // the last signal of any other load; see failure()

    const std::string& address() const { return _request.address; }  // the last one, if there were redirects
    int status() const { return _status; }
    double loaded() const { return _loaded; }  // bytes so far
    double total() const { return _total; }    // bytes that the server has announced, or 0
    const Failure& failure() const { return _failure; }

    // The part of the body that has arrived and has not been taken yet. Take long downloads in parts, in sigProgress
    // and sigComplete.
    const Bytes& body() const { return _body; }
    Bytes take() { return std::exchange(_body, {}); }

    // Called by the transport at any time. The signals follow on the next turn.
    void answered(int status, double total, const std::string& location);
    bool received(ByteView bytes);  // false: the load wants no more data
    void ended();
    void fail(Failure failure);

protected:
    void onClose() override;

private:
    enum class State { waiting, redirected, refused, receiving, over };

    void send();
    void awaitMore();
    bool admits(double bytes);  // false: the whole body is too long, and the load has failed
    void redirect();
    void refuse(const std::string& text) { fail({Failure::Kind::security, text}); }
    void report(Signal<Load&> Load::*signal);

    Request _request;
    State _state = State::waiting;
    Failure _failure;
    std::string _location;
    Bytes _body;
    double _loaded = 0, _total = 0;
    int _status = 0, _redirects = 0;
    Id _timeout = 0;
    bool _secret = false, _progressWaits = false;
};

Ref<Load> load(Request request);
void forgetCookies();  // cookies are only kept in memory

}  // namespace rt::http
