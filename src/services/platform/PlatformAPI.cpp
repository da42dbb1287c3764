#include "services/platform/PlatformAPI.hpp"

#include "common/utils/Checks.hpp"
#include "services/platform/AccountAPI.hpp"
#include "services/platform/FacebookMobileAPI.hpp"

namespace kelo {

IPlatformAPI::IPlatformAPI(Ref<BaseMobilePlatformDetails> details) : platformDetails(std::move(details)) {
    checkNotNull(platformDetails->platformType, "No PlatformType");
    checkNotNull(platformDetails->paymentPlatform, "No PaymentPlatform");
    if (platformDetails->apiKey.isNone()) rt::fail(0, "No Api Key");
    if (platformDetails->applicationId.isNone()) rt::fail(0, "No ApplicationId");
}

GuestMobileAPI::GuestMobileAPI(const Ref<GuestMobilePlatformDetails>& details) : IPlatformAPI(details) {
    _currentUser = rt::make<Q9PlatformCurrentUserVO>();
    _currentUser->firstName = "Guest";
    _currentUser->email = details->email;
    _currentUser->platformProfileId = details->deviceId;
    _currentUser->currency = UsersCurrency{Currency::getCurrency("USD")};
}

Ref<IPlatformAPI> PlatformFactory::create(const Ref<BaseMobilePlatformDetails>& details) {
    if (auto guest = details.as<GuestMobilePlatformDetails>()) return rt::make<GuestMobileAPI>(guest);
    if (auto facebook = details.as<FacebookMobilePlatformDetails>())
        return rt::make<FacebookMobileAPI>(facebook);
    if (auto account = details.as<HollinMobilePlatformDetails>()) return rt::make<HollinMobileAPI>(account);
    rt::fail(0, "The supplied IQ9PlatformDetails instance type is not supported");
}

}  // namespace kelo
