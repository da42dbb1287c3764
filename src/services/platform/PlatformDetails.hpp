#pragma once
#include <map>

#include "services/native/FacebookInterface.hpp"
#include "services/native/ToolsInterface.hpp"
#include "services/platform/PlatformType.hpp"

// Who logs in, and from where. A login of the lobby fills the details; the console opens the session with them.

namespace kelo {

struct BaseMobilePlatformDetails : rt::Object {
    String apiKey, applicationId;
    std::optional<Q9PlatformType> platformType;
    std::optional<Q9PaymentPlatform> paymentPlatform;

    String mobileDevice, deviceBrand, deviceModel;
    String deviceId;
    String advertiserId;  // or the device's
    bool advertiserAdTrackingDisabled = false;
    String deviceToken;  // by which the servers reach it
    String guestModePlatformProfileId;
    Ref<ToolsInterface> toolsInterface;

    String referralUrl, utmSource, utmCampaign, utmContent, utmMedium;
    std::optional<std::map<std::string, std::string>> launchInfo;  // counts for the first session only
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
    Real expires;  // seconds that the access token lasts
    String serverRootURL;
};

}  // namespace kelo
