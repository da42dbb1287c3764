#include "services/console/PlatformRequests.hpp"

namespace kelo {

void Q9BasePlatformRequest::invoke(rt::Core& console) {
    auto ended = [self = Ref<Q9BasePlatformRequest>(this)](const Ref<Q9Error>& error) {
        if (error)
            self->internalFailure(error);
        else
            self->internalResponse({});
        self->complete();
    };
    auto& platform = console.proxy<Platform>();
    if (!platform.api()) return ended(rt::make<Q9Error>(Q9Error::GET_SESSION_FAULT, "The player has left"));
    refresh(platform, {&platform, ended});
}

}  // namespace kelo
