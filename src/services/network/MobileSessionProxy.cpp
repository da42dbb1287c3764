#include "services/network/MobileSessionProxy.hpp"

#include "common/utils/Text.hpp"
#include "services/platform/PlatformRecords.hpp"

namespace kelo {

MobileSessionProxy::MobileSessionProxy(Ref<IQ9Connection> connection)
    : appVersion(connection->externalParameters()["version"].toText()),
      assetUrlResolver(rt::make<MobileAssetURLResolver>(connection)),
      _connection(std::move(connection)) {}

void MobileSessionProxy::onRegister() {
    _connection->events.add(Q9GameEvent::SESSION_REFRESHED, this, &MobileSessionProxy::sessionRefreshed);
    _connection->events.add(Q9GameEvent::SESSION_RESET, this, &MobileSessionProxy::playerLeft);
}

void MobileSessionProxy::sessionRefreshed(Q9GameEvent&) {
    if (_connection->isNewUser()) _newcomer = playerId();
}

void MobileSessionProxy::playerLeft(Q9GameEvent&) {
    if (lobbyVisitedCount) _newcomer = {};
    static_cast<PlayersVisit&>(*this) = {};
}

rt::String MobileSessionProxy::playerId() const {
    const auto user = _connection->currentUser();
    return user ? user->platformProfileId : rt::String();
}

rt::String MobileSessionProxy::getExternalParam(const std::string& name) const {
    return _connection->externalParameters()[name].toText();
}

rt::String MobileSessionProxy::countryCode() const {
    auto locale = _connection->locale();
    return locale ? locale->CountryCodeIso3166 : "EN";
}

Q9PlatformType MobileSessionProxy::platform() const {
    auto platform = _connection->platformType();
    if (!platform) rt::fail(0, "You cannot access the platform until the user has logged in");
    return *platform;
}

unsigned MobileSessionProxy::minTesselAndroidSdkVersion() const {
    return rt::Value(getExternalParam("minTesselSdkVersion")).toUint();
}

std::string MobileSessionProxy::getAppStoreUrl(Q9PaymentPlatform store) const {
    switch (store) {
        case Q9PaymentPlatform::AMAZON_APP_STORE: return "amzn://apps/android?p=" + nativeApplicationId();
        case Q9PaymentPlatform::GOOGLE_PLAY: return "market://details?id=" + nativeApplicationId();
        case Q9PaymentPlatform::APPLE_IPAD:
        case Q9PaymentPlatform::APPLE_IPHONE: return appleStoreUrl();
        case Q9PaymentPlatform::UNKNOWN: break;
    }
    rt::fail(0, "Cannot create app store url: Unknown payment platform type ['" +
                    std::string(valueOf(store)) + "']");
}

std::string MobileSessionProxy::getHttpStoreUrl(Q9PaymentPlatform store) const {
    switch (store) {
        case Q9PaymentPlatform::AMAZON_APP_STORE:
            return "https://www.amazon.com/gp/mas/dl/android?p=" + nativeApplicationId();
        case Q9PaymentPlatform::GOOGLE_PLAY:
            return "https://play.google.com/store/apps/details?id=" + nativeApplicationId();
        case Q9PaymentPlatform::APPLE_IPAD:
        case Q9PaymentPlatform::APPLE_IPHONE: return appleStoreUrl();
        case Q9PaymentPlatform::UNKNOWN: break;
    }
    rt::fail(0, "Cannot create http store url: Unknown payment platform type ['" +
                    std::string(valueOf(store)) + "']");
}

std::string MobileSessionProxy::appleStoreUrl() const {
    return "http://appstore.com/" +
           StringTools::toLowerCase(StringTools::remove(getExternalParam("name"), " "));
}

}  // namespace kelo
