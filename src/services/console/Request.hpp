#pragma once
#include "common/contracts/Q9Error.hpp"
#include "runtime/core/Core.hpp"
#include "services/console/Connection.hpp"

// What the lobby passes to IQ9Connection::invokeRequest(). A request may be passed again once it is complete.

namespace kelo {

class Q9BaseRequest : public rt::Object {
public:
    rt::Events events;  // Q9GameEvent::COMPLETE, when the request has ended

    bool success() const { return _success; }
    const Value& response() const { return _response; }   // the result, or the reason of the failure
    const Ref<Q9Error>& error() const { return _error; }  // of the last failure

    // For the console
    virtual void invoke(rt::Core& console) = 0;  // passes the request to the proxy that carries it out
    // The request ends with one of these. The reason is the server's answer that refuses it, or a Q9Error.
    void internalResponse(const Value& result);
    void internalFailure(const Value& reason);

protected:
    virtual Value read(const Value& result) const { return result; }  // converts the result to the response
    virtual Ref<Q9Error> errorOf(const Value& reason) const;

private:
    void complete();

    bool _success = false;
    Value _response;
    Ref<Q9Error> _error;
};

// Opens a session for the player of the platform.
class RefreshSession final : public Q9BaseRequest {
public:
    void invoke(rt::Core& console) override;
};

}  // namespace kelo
