#pragma once
#include "common/contracts/Envelope.hpp"
#include "runtime/display/Geometry.hpp"

// The records that the app and the device's tools exchange.

namespace kelo {

// The link and the advertising campaign by which the app was opened.
struct LaunchedInfo : rt::Object {
    String launchUri, letterkiteCallback, utmSource, utmCampaign, utmMedium, utmContent, deepLinkPath;

    bool isValid() const { return !launchUri.isNone() || !letterkiteCallback.isNone(); }
    bool hasUtmData() const {
        return !utmCampaign.isNone() || !utmContent.isNone() || !utmMedium.isNone() || !utmSource.isNone();
    }
};

// The link by which the app was installed.
struct InstalledInfo : rt::Object {
    String installUri;

    bool isValid() const { return !installUri.isNone(); }
};

struct ScreenDpiNative : rt::Object {
    Real xdpi, ydpi;
};

struct AdvertiserInfo : rt::Object {
    static Ref<AdvertiserInfo> fromJson(std::string_view json);  // throws when something is missing

    String id;
    bool isLimitedAdTrackingEnabled = false;
};

// A picture that the device cuts out of another one.
struct ProcessImageProperties {
    rt::Rect rect;  // in the source
    int cornerRadius;
    std::string filePath;  // of the PNG
    double scale = 1;
};

namespace AppleModelName {
std::string getName(const std::string& deviceModel);  // "iPad4,1" gives "iPad Air"
}

}  // namespace kelo
