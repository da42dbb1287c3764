#pragma once
#include "services/native/ToolsInterface.hpp"
#include "services/platform/PlatformDetails.hpp"

namespace kelo {

// The login of a guest from the device with this id.
inline Ref<GuestMobilePlatformDetails> guest(const std::string& deviceId) {
    auto details = rt::make<GuestMobilePlatformDetails>();
    details->platformType = Q9PlatformType::GUEST_ANDROID_GOOGLE_PLAY;
    details->paymentPlatform = Q9PaymentPlatform::GOOGLE_PLAY;
    details->applicationId = "app";
    details->apiKey = "key";
    details->deviceId = deviceId;
    details->toolsInterface = rt::make<ToolsInterface>();
    return details;
}

}  // namespace kelo
