#include "services/console/DiscoveryRequest.hpp"

#include <ctime>

#include "common/utils/Text.hpp"
#include "runtime/app/App.hpp"
#include "services/console/Configuration.hpp"
#include "services/console/ViralActions.hpp"

namespace kelo {

using rt::make;
using Name = Q9ExternalParameterName;

namespace {

// ---- Texts

String cleaned(const String& text) {
    return text.isNone() ? "Unknown" : StringTools::remove(StringTools::remove(text, ","), "\"");
}

String androidSystem(const BaseMobilePlatformDetails& details) {
    return cleaned(rt::app().device.system) + "_AND-" + details.toolsInterface->getAndroidVersion();
}

String iosSystem() {  // "iPhone OS 9.1 iPhone6,2" gives "iPhone OS 9.1"
    const std::string& system = rt::app().device.system;
    for (const char* device : {"iPhone", "iPad", "iPod"})
        if (std::size_t at = system.rfind(device); at != system.npos && at > 0)
            return system.substr(0, at - 1);
    return cleaned(system);
}

int minutesBehindUtc() {
    std::time_t now = std::time_t(rt::wallMs() / 1_s);
    std::tm local;
    localtime_r(&now, &local);
    return -int(local.tm_gmtoff / 60);
}

// ---- Who signs in, and with what

template <class Request, class AccountRequest>
Ref<Request> newRequest(const BaseMobilePlatformDetails& details) {
    auto account = dynamic_cast<const HollinMobilePlatformDetails*>(&details);
    if (!account) return make<Request>();
    auto request = make<AccountRequest>();
    request->Jws = account->jws;
    request->GuestModePlatformProfileId = details.guestModePlatformProfileId;
    return request;
}

Ref<BaseMobileDiscoveryRequest> newAndroidRequest(const BaseMobilePlatformDetails& details) {
    auto request = newRequest<AndroidDiscoveryRequest, HollinAndroidDiscoveryRequest>(details);
    request->DeviceType = cleaned(details.mobileDevice);
    request->DeviceRegistrationId = details.deviceToken;
    request->OperatingSystem = androidSystem(details);
    if (loginOf(*details.platformType) == LoginPlatformType::FACEBOOK)
        request->GuestModePlatformProfileId = details.guestModePlatformProfileId;
    return request;
}

Ref<BaseMobileDiscoveryRequest> newIosRequest(const BaseMobilePlatformDetails& details) {
    auto request = newRequest<IosDiscoveryRequest, HollinIosDiscoveryRequest>(details);
    request->MobileDevice = cleaned(details.mobileDevice);
    request->DeviceToken = details.deviceToken;
    request->OperatingSystem = iosSystem();
    return request;
}

void fillDevice(BaseMobileDiscoveryRequest& request, const BaseMobilePlatformDetails& details) {
    request.PortalId = details.apiKey;
    request.DeviceId = details.deviceId;
    request.AdvertizerId = details.advertiserId;
    request.AdTrackingDisabled = details.advertiserAdTrackingDisabled;
    request.ReferralUrl = details.referralUrl;
    request.DeviceBrand = cleaned(details.deviceBrand);
    request.DeviceModel = cleaned(details.deviceModel);
    request.UtmCampaign = details.utmCampaign;
    request.UtmContent = details.utmContent;
    request.UtmMedium = details.utmMedium;
    request.UtmSource = details.utmSource;
    request.UtcTimeOffset = minutesBehindUtc();
}

void fillPlayer(BaseMobileDiscoveryRequest& request, const console::PlatformProxy& platform) {
    const Q9PlatformCurrentUserVO& user = *platform.currentUser();
    const BaseMobilePlatformDetails& details = *platform.api()->platformDetails;
    request.PlatformProfileId = platform.api()->platformUserID();
    if (user.gender) request.Sex = valueOf(*user.gender);
    request.BirthDate = user.birthdayDate;
    request.Fan = user.isFan;
    request.NumberOfFriendsPlaying = int(platform.getAppUserFriends().size());
    if (auto facebook = dynamic_cast<const FacebookMobilePlatformDetails*>(&details)) {
        request.AccessToken = facebook->accessToken;
        request.TokenForBusiness = user.tokenForBusiness;
        request.ClientFacebookGraphVersion = FacebookInterface::getGraphVersion();
    }
    if (auto account = dynamic_cast<const HollinMobilePlatformDetails*>(&details))
        request.PlatformProfileId = account->userId;
}

// ---- Who sent the player here

void tag(SimpleDiscoveryRequest& request, String first, String second, String third) {
    request.AcquisitionTag1 = std::move(first);
    request.AcquisitionTag2 = std::move(second);
    request.AcquisitionTag3 = std::move(third);
}

void fillPaidAcquisition(SimpleDiscoveryRequest& request, const LaunchParameters& launch) {
    request.PartnerId = launch[Name::PAID_PARTNER_ID];
    request.AdId = launch[Name::PAID_AD_ID];
    tag(request, launch[Name::PAID_ACQUISITION_TAG_1], launch[Name::PAID_ACQUISITION_TAG_2],
        launch[Name::PAID_ACQUISITION_TAG_3]);
}

void fillViralAcquisition(SimpleDiscoveryRequest& request, const LaunchParameters& launch,
                          const ViralActionsModel& viral) {
    if (viral.getConvertedStreamPost())
        return tag(request, "UNDIRECTED", "OPEN_GIFT", launch[Name::OPEN_GIFT_ID]);
    if (auto converted = viral.getConvertedRequests(); !converted.empty()) {
        String channel = valueOf(converted[0]->type);
        request.KeloRef = request.KeloRef + "_" + channel;
        return tag(request, "DIRECTED", channel, converted[0]->senderPlatformId);
    }
    if (String source = launch["fb_source"]; !source.empty()) tag(request, "UNDIRECTED", "fb_source", source);
}

void fillAcquisition(SimpleDiscoveryRequest& request, const LaunchParameters& launch,
                     const ViralActions& appRequests) {
    for (const char* name : {Name::GENERIC_KELO_TRACKING_REFERENCE, "ref", Name::VIRAL_TAG_2})
        if (String referrer = launch[name]; request.KeloRef.isNone()) request.KeloRef = referrer;
    ViralActionsModel viral{launch, appRequests};
    request.ViralActions = viral.getActionsForDiscovery();
    fillPaidAcquisition(request, launch);
    if (request.PartnerId.isNone()) fillViralAcquisition(request, launch, viral);
}

}  // namespace

Ref<SimpleDiscoveryRequest> makeDiscoveryRequest(const console::PlatformProxy& platform,
                                                 const std::string& version) {
    BaseMobilePlatformDetails& details = *platform.api()->platformDetails;
    auto request = isIOSPlatform(*details.platformType) ? newIosRequest(details) : newAndroidRequest(details);
    fillDevice(*request, details);
    fillPlayer(*request, platform);
    fillAcquisition(*request, details.launchInfo.value_or(std::map<std::string, std::string>()),
                    platform.appRequests());
    request->ClientBuildVersion = version;
    details.resetLaunchInfo();
    return request;
}

}  // namespace kelo
