#pragma once
#include "runtime/file/Encoding.hpp"
#include "runtime/net/Http.hpp"
#include "runtime/value/Value.hpp"

namespace rt {

// Hears the end of a call, once, and lives until then.
class Responder : public Object {
public:
    virtual void answered(const Value& result) = 0;
    virtual void failed(
        const Value& information) = 0;  // a map with "code", "description", "details" and "level"

protected:
    Responder() : Object(Lives::whileWaiting) {}
    void giveUp();  // it hears nothing of that call any more
    void onClose() override { giveUp(); }

private:
    friend class Remoting;
    Ref<http::Load> _load;  // while it waits
};

// Calls operations of a server, each by a request of its own. Repeats are the caller's.
class Remoting : public Object {
public:
    // The code of a call that did not reach the server, or whose answer was lost.
    static constexpr std::string_view CALL_FAILED = "Remoting.Call.Failed";
    // Its details when an answer came, but damaged: the server has carried the call out.
    static constexpr std::string_view UNREADABLE_ANSWER = "unreadable answer";
    static constexpr std::string_view SILENCE = "silence";  // or when none came in time

    void connect(std::string gateway) { _gateway = std::move(gateway); }  // may be repeated

    // A call that is sent again keeps its id, by which the server knows the repeat.
    void call(std::string_view operation, const Value& argument, Ref<Responder> responder,
              std::string id = newId(), Ms patience = 15_s);

private:
    std::string _gateway;
};

}  // namespace rt
