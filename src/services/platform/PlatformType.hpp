#pragma once
#include "common/contracts/Device.hpp"

namespace kelo {

// A kind of login, together with the app store. The functions below rely on the order.
enum class Q9PlatformType {
    GUEST_ANDROID_GOOGLE_PLAY,
    GUEST_ANDROID_AMAZON,
    GUEST_IOS,
    FACEBOOK_ANDROID_GOOGLE_PLAY,
    FACEBOOK_ANDROID_AMAZON,
    FACEBOOK_IOS,
    HOLLIN_ANDROID_GOOGLE_PLAY,
    HOLLIN_ANDROID_AMAZON,
    HOLLIN_IOS,
};

Q9PlatformType getDiscoveryPlatform(LoginPlatformType login, Q9PaymentPlatform store);

constexpr LoginPlatformType loginOf(Q9PlatformType type) {
    return LoginPlatformType(int(type) / 3);
}
// Nobody else may learn a guest's id on the platform: it is all that is needed to sign in as this guest.
constexpr bool isGuest(std::optional<Q9PlatformType> type) {
    return type && loginOf(*type) == LoginPlatformType::GUEST;
}
constexpr bool isIOSPlatform(Q9PlatformType type) {
    return int(type) % 3 == 2;
}

std::string_view nameOf(Q9PlatformType type);               // "Guest", "Facebook" or "Hollin"
std::string_view genericPlatformName(Q9PlatformType type);  // the same, but "Android" or "Apple" for guests
std::string_view discoveryMethod(Q9PlatformType type);      // the operation that opens a session

std::string_view toolsInterfacePlatform(Q9PaymentPlatform store);  // the store's name in ToolsInterface

// Profile ids of the operator: "Slots|Facebook|2222". Each login sets the part before the platform's own id.
namespace PlatformId {
void setEnvironment(std::string_view idPrefix, Q9PlatformType type);
std::string platformIdToKeloProfileId(std::string_view platformId);
}  // namespace PlatformId

}  // namespace kelo
