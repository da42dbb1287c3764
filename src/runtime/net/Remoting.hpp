#pragma once
#include "runtime/file/Encoding.hpp"
#include "runtime/net/Http.hpp"
#include "runtime/value/Value.hpp"

namespace rt {

// Gets the result of a call, once. It lives until then, even without a Ref.
class Responder : public Object {
public:
    virtual void answered(const Value& result) = 0;
    virtual void failed(const Value& information) = 0;  // a map: "code", "description", "details", "level"

protected:
    Responder() : Object(Lives::whileWaiting) {}
    void giveUp();  // cancels the call: it gets no result
    void onClose() override { giveUp(); }

private:
    friend class Remoting;
    Ref<http::Load> _load;  // null when no call is waiting
};

// Calls operations of a server, with one HTTP request for each call. It never repeats a call that has failed; the
// caller may do so.
class Remoting : public Object {
public:
    // The "code" when a call did not reach the server, or when the response was lost.
    static constexpr std::string_view CALL_FAILED = "Remoting.Call.Failed";
    // Its "details" when the response is damaged: the server has carried out the call.
    static constexpr std::string_view UNREADABLE_ANSWER = "unreadable answer";
    static constexpr std::string_view SILENCE = "silence";  // its "details" when no response came in time

    void connect(std::string gateway) { _gateway = std::move(gateway); }  // may be called again

    // A call that is repeated must keep its id, so that the server can recognize the repetition.
    void call(std::string_view operation, const Value& argument, Ref<Responder> responder,
              std::string id = newId(), Ms patience = 15_s);

private:
    std::string _gateway;
};

}  // namespace rt
