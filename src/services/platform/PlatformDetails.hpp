#pragma once
#include <map>

#include "services/native/FacebookInterface.hpp"
#include "services/native/ToolsInterface.hpp"
#include "services/platform/PlatformType.hpp"

// Who logs in, and on which device. The lobby fills in these details; the console opens the session with them.

namespace kelo {

struct BaseMobilePlatformDetails : rt::Object {
    String apiKey, applicationId;
    std::optional<Q9PlatformType> platformType;
    std::optional<Q9PaymentPlatform> paymentPlatform;

    String mobileDevice, deviceBrand, deviceModel;
    String deviceId;
    String advertiserId;  // the device's id if there is none
    bool advertiserAdTrackingDisabled = false;
    String deviceToken;  // the address of this device for push notifications
    String guestModePlatformProfileId;
    Ref<ToolsInterface> toolsInterface;

    String referralUrl, utmSource, utmCampaign, utmContent, utmMedium;
    std::optional<std::map<std::string, std::string>> launchInfo;  // only for the first session
    void resetLaunchInfo() { launchInfo.reset(); }
};

struct GuestMobilePlatformDetails : BaseMobilePlatformDetails {
    String email;
};

struct FacebookMobilePlatformDetails : BaseMobilePlatformDetails {
    Secret accessToken;
    Ref<FacebookInterface> facebookInterface;
};

struct HollinMobilePlatformDetails : BaseMobilePlatformDetails {
    String email;
    Secret accessToken, jws, password;
    String userId;
    Real expires;  // how many seconds the access token lasts
    String serverRootURL;
};

}  // namespace kelo
