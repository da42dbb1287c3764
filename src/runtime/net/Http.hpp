#pragma once
#include <string>
#include <vector>

#include "runtime/loop/Loop.hpp"
#include "runtime/object/Secret.hpp"
#include "runtime/value/Bytes.hpp"

// Loads over HTTP. A load reports on later turns, never inside the call that starts it, and lives until it
// has ended: dropping its Ref does not stop it, close() does.

namespace rt::http {

enum class Method { get, post, remove };

// A header or a variable. Given as a Secret, it never travels in the clear.
struct Field {
    Field(std::string name, std::string value) : name(std::move(name)), value(std::move(value)) {}
    Field(std::string name, const Secret& value) : Field(std::move(name), value.reveal()) { secret = true; }

    std::string name, value;
    bool secret = false;
};

// The most bytes that a load may bring, by kind. The servers send a tenth of it at most.
constexpr std::uint64_t LARGEST_DOCUMENT = 8 << 20, LARGEST_PICTURE = 16 << 20, LARGEST_SOUND = 64 << 20,
                        LARGEST_PACKAGE = 128 << 20;

struct Request {
    std::string address;
    Method method = Method::get;
    std::vector<Field> headers = {};
    std::vector<Field> variables = {};  // the form body of a POST, else added to the address
    Bytes body = {};
    bool secretBody = false;   // the body holds what a Secret revealed
    bool bodyOnError = false;  // statuses from 400 on complete with their body instead of failing
    Ms patience = 15_s;        // with a server that sends nothing more
    std::uint64_t atMost = LARGEST_DOCUMENT;  // a longer answer is refused as soon as it shows
};

struct Failure {
    enum class Kind { io, security, silence };
    Kind kind = Kind::io;
    std::string text = {};
    bool sent = false;  // the server may have seen the request
};

class Transport;

class Load : public Object {
public:
    explicit Load(Request request);
    void init() override;

    Signal<Load&> sigStatus;    // the answer begins
    Signal<Load&> sigProgress;  // once a turn, while the body arrives
    Signal<Load&> sigComplete;  // either this
    Signal<Load&> sigFailed;    // or this ends it

    const std::string& address() const { return _request.address; }  // after redirects, the last one
    int status() const { return _status; }
    double loaded() const { return _loaded; }  // bytes so far
    double total() const { return _total; }    // as announced, or 0
    const Failure& failure() const { return _failure; }

    // What has arrived and was not taken yet. Packages are taken bit by bit, in sigProgress and sigComplete.
    const Bytes& body() const { return _body; }
    Bytes take() { return std::exchange(_body, {}); }

    // For the transport, at any time: the signals wait for the next turn.
    void answered(int status, double total, const std::string& location);
    bool received(ByteView bytes);  // false: no more of it
    void ended();
    void fail(Failure failure);

protected:
    void onClose() override;

private:
    enum class State { waiting, redirected, refused, receiving, over };

    void send();
    void awaitMore();
    bool admits(double bytes);  // in all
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
void forgetCookies();  // they are kept in memory only

}  // namespace rt::http
