#include "common/contracts/Lobby.hpp"
#include "runtime/file/Encoding.hpp"
#include "server/Operator.hpp"

// Events, log lines and crash reports. They are answered at once and not stored, since they may hold personal data.

namespace kelo::server {

namespace {

template <class Asked, class Given>
Ref<Given> accept(const Operator&, const Asked&) {
    return rt::make<Given>();
}
template <class Asked, class Given>
Ref<Given> acceptFromPlayer(const Operator&, const Player&, const Asked&) {
    return rt::make<Given>();
}

Answer crashReport(const Operator&, const Request& request) {
    if (!request.isPost) return {.status = 404};
    return page(Value::map({{"id", rt::newId()}}));
}

}  // namespace

void addTracking(Operator& self) {
    self.onOpenCall({"TrackEvent"}, accept<TrackEventRequest, TrackEventResult>);
    self.onOpenCall({"TrackEvents"}, accept<TrackEventsRequest, TrackEventsResult>);
    self.onCall({"TrackSessionEvent"}, acceptFromPlayer<TrackSessionEventRequest, TrackSessionEventResult>);
    self.onCall({"TrackSessionEvents"},
                acceptFromPlayer<TrackSessionEventsRequest, TrackSessionEventsResult>);
    self.onOpenCall({"AdvertisingLaunchAndroidGoogle", "AdvertisingLaunchAndroidAmazon"},
                    accept<AdvertisingLaunchRequest, AdvertisingEventResult>);
    self.onOpenCall({"AdvertisingShare", "AdvertisingInvite"}, accept<BaseRequest, AdvertisingEventResult>);
    self.onPage("/logger/", [](const Operator&, const Request&) { return Answer(); });
    self.onPage("/api/", crashReport);
}

}  // namespace kelo::server
