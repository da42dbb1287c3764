#pragma once
#include "common/contracts/Envelope.hpp"
#include "runtime/file/Encoding.hpp"
#include "runtime/signal/Signal.hpp"

namespace kelo {

// One call of a server's operation: made by a factory, sent by AMFServiceProxy. Sent again, it keeps its id, so that
// the server carries it out once.
class ServiceDelegate : public rt::Object {
public:
    ServiceDelegate(std::string method, Ref<rt::Object> request)
        : method(std::move(method)), request(std::move(request)) {}

    rt::Signal<ServiceDelegate&> sigComplete;  // at each answer

    const Ref<BaseResponse>& result() const { return _result; }
    void setResult(Ref<BaseResponse> result) {
        _result = std::move(result);
        sigComplete.dispatch(*this);
    }
    bool success() const { return _result && _result->Status == "Success"; }

    const std::string method;
    const Ref<rt::Object> request;
    const std::string id = rt::newId();

private:
    Ref<BaseResponse> _result;
};

}  // namespace kelo
