#include "model/app/LaunchInfo.hpp"

#include "services/network/MobileSessionProxy.hpp"

namespace kelo {

bool LaunchInfoProxy::isShortcut() const {
    return hasDeepLinkLaunchInfo() && core().proxy<MobileSessionProxy>().debugToolsEnabled();
}

bool LaunchInfoProxy::forceRediscoveryForLaunchInfo() const {
    constexpr const char* TRACKING_KEYS[] = {"keloref", "ref", "kelo_vir2"};
    return _discovery &&
           std::any_of(std::begin(TRACKING_KEYS), std::end(TRACKING_KEYS), [this](const char* key) {
               auto found = _discovery->find(key);
               return found != _discovery->end() && !found->second.empty();
           });
}

bool LaunchInfoProxy::hasUtmData() const {
    return !utm.source.isNone() || !utm.name.isNone() || !utm.medium.isNone() || !utm.content.isNone();
}

}  // namespace kelo
