#include "services/console/PlatformRequests.hpp"

namespace kelo {

void Q9BasePlatformRequest::invoke(rt::Core& console) {
    auto ended = [self = Ref<Q9BasePlatformRequest>(this)](const Value& answer, const Ref<Q9Error>& error) {
        error ? self->internalFailure(error) : self->internalResponse(answer);
    };
    auto& platform = console.proxy<Platform>();
    if (!platform.api())
        return ended({}, rt::make<Q9Error>(Q9Error::GET_SESSION_FAULT, "The player has left"));
    ask(platform, {&platform, ended});
}

void Q9BasePlatformRequest::ask(Platform&, Platform::Answered) const {
    rt::fail(0, "This request type is not supported by the Console at this stage");
}

}  // namespace kelo
