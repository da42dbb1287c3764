#include "services/console/Request.hpp"

namespace kelo {

void Q9BaseRequest::internalResponse(const Value& result) {
    _success = true;
    _response = read(result);
    complete();
}

void Q9BaseRequest::internalFailure(const Value& reason) {
    _success = false;
    _response = reason;
    _error = errorOf(reason);
    complete();
}

Ref<Q9Error> Q9BaseRequest::errorOf(const Value& reason) const {
    auto refusal = reason.as<BaseResponse>();
    return refusal ? Q9Error::fromResponse(refusal.get()) : reason.as<Q9Error>();
}

void Q9BaseRequest::complete() {
    auto event = rt::make<Q9GameEvent>(Q9GameEvent::COMPLETE, _success);
    event->target = this;
    events.dispatch(*event);
}

}  // namespace kelo
