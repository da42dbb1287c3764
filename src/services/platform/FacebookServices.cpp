#include "services/platform/FacebookServices.hpp"

#include "common/logger/Log.hpp"
#include "runtime/loop/Loop.hpp"

namespace kelo {

static Ref<Q9Error> unsuccessful(const std::string& reason) {
    constexpr unsigned CODE = 10000;
    return rt::make<Q9Error>(CODE, "FacebookLogoutService::Facebook logout unsuccessful [" + reason + "]");
}

void FacebookLogoutService::logout() {
    FacebookInterface& facebook = *core().proxy<FacebookExtProxy>().facebookExt;
    for (auto type : {NxFacebookEvent::TYPE_SESSION_LIFECYCLE, NxFacebookEvent::TYPE_ERROR})
        _waits.push_back(facebook.events.add(type, this, &FacebookLogoutService::answered));
    _waits.push_back(rt::loop().after(this, PATIENCE, [this] { finish(unsuccessful("no answer")); }));
    facebook.logoutFromFB();
}

void FacebookLogoutService::answered(NxFacebookEvent& event) {
    const bool isClosed = event.type == NxFacebookEvent::TYPE_SESSION_LIFECYCLE &&
                          event.subtype == NxFacebookEvent::SUBTYPE_CLOSE;
    const bool isSecret = event.subtype == NxFacebookEvent::SUBTYPE_ACCESS_TOKEN;
    finish(isClosed ? nullptr : unsuccessful(isSecret ? "signed in again" : event.extraparam.toText()));
}

void FacebookLogoutService::finish(Ref<Q9Error> error) {
    for (rt::Id wait : std::exchange(_waits, {})) end(wait);
    if (error) logger<FacebookLogoutService>().warning(error->text());
    sigComplete.dispatch({std::move(error)});
}

}  // namespace kelo
