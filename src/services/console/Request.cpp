#include "services/console/Request.hpp"

namespace kelo {

void Q9BaseRequest::internalResponse(const Value& result) {
    _success = true;
    _response = read(result);
}

void Q9BaseRequest::internalFailure(const Value& reason) {
    _success = false;
    _response = reason;
    _error = reason.as<Q9Error>();
    if (auto refusal = reason.as<BaseResponse>()) _error = Q9Error::fromResponse(refusal.get());
}

void Q9BaseRequest::complete() {
    auto event = rt::make<Q9GameEvent>(Q9GameEvent::COMPLETE, _success);
    event->target = this;
    events.dispatch(*event);
}

}  // namespace kelo
