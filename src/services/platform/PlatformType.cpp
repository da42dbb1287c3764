#include "services/platform/PlatformType.hpp"

#include "runtime/object/Error.hpp"

namespace kelo {

static std::string s_profilePrefix;

Q9PlatformType getDiscoveryPlatform(LoginPlatformType login, Q9PaymentPlatform store) {
    auto with = [login](int store) { return Q9PlatformType(int(login) * 3 + store); };
    switch (store) {
        case Q9PaymentPlatform::GOOGLE_PLAY: return with(0);
        case Q9PaymentPlatform::AMAZON_APP_STORE: return with(1);
        case Q9PaymentPlatform::APPLE_IPAD:
        case Q9PaymentPlatform::APPLE_IPHONE: return with(2);
        case Q9PaymentPlatform::UNKNOWN: break;
    }
    rt::fail(0, "No login from the store " + std::string(valueOf(store)));
}

std::string_view nameOf(Q9PlatformType type) {
    constexpr std::string_view NAMES[] = {"Guest", "Facebook", "Hollin"};
    return NAMES[int(loginOf(type))];
}

std::string_view genericPlatformName(Q9PlatformType type) {
    if (loginOf(type) != LoginPlatformType::GUEST) return nameOf(type);
    return isIOSPlatform(type) ? "Apple" : "Android";
}

std::string_view discoveryMethod(Q9PlatformType type) {
    constexpr std::string_view METHODS[] = {
        "DiscoverGuestAndroidGoogle",    "DiscoverGuestAndroidAmazon",    "DiscoverGuestIos",
        "DiscoverFacebookAndroidGoogle", "DiscoverFacebookAndroidAmazon", "DiscoverFacebookIos",
        "DiscoverHollinAndroidGoogle",   "DiscoverHollinAndroidAmazon",   "DiscoverHollinIos",
    };
    return METHODS[int(type)];
}

std::string_view toolsInterfacePlatform(Q9PaymentPlatform store) {
    constexpr std::string_view STORES[] = {"GOOGLE_PLAY_STORE", "AMAZON_APP_STORE", "APPLE_STORE",
                                           "APPLE_STORE", "Unknown"};
    return STORES[int(store)];
}

void PlatformId::setEnvironment(std::string_view idPrefix, Q9PlatformType type) {
    if (idPrefix.find('|') != idPrefix.npos) rt::fail(0, "Arguments cannot contain the '|' character");
    s_profilePrefix = std::string(idPrefix) + "|" + std::string(genericPlatformName(type)) + "|";
}

std::string PlatformId::platformIdToKeloProfileId(std::string_view platformId) {
    if (s_profilePrefix.empty())
        rt::fail(0, "setProperties must be called with the appropriate platform prefix");
    return s_profilePrefix + std::string(platformId);
}

}  // namespace kelo
