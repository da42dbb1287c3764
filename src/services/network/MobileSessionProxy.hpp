#pragma once
#include "common/utils/SoftwareVersion.hpp"
#include "services/network/MobileAssetURLResolver.hpp"
#include "services/platform/PlatformType.hpp"

namespace kelo {

// The lobby's view of the player's session and of this launch's switches, asked of the console at each call, and what
// the lobby's features tell each other during one run.
class MobileSessionProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "BaseSessionProxy";
    explicit MobileSessionProxy(Ref<IQ9Connection> connection);

    const SoftwareVersion appVersion;
    Ref<MobileAssetURLResolver> assetUrlResolver;  // set by the start-up, once it knows the device
    rt::String osVersion;

    IQ9Connection& connection() const { return *_connection; }
    Ref<SessionVO> session() const { return _connection->session(); }
    bool isLoggedIn() const { return bool(session()); }
    bool isNewUser() const { return _connection->isNewUser(); }
    rt::String countryCode() const;  // "EN" when the session tells of none

    Q9PlatformType platform() const;  // throws until the player has signed in
    bool isFacebookUser() const { return loginOf(platform()) == LoginPlatformType::FACEBOOK; }
    bool isHollinUser() const { return loginOf(platform()) == LoginPlatformType::HOLLIN; }
    bool isGuestUser() const { return loginOf(platform()) == LoginPlatformType::GUEST; }

    // ---- Configuration
    rt::String getExternalParam(const std::string& name) const;  // none when it is not there
    bool isProduction() const { return isOn("productionDeployment"); }
    bool isDebug() const { return isOn("debug"); }
    bool debugToolsEnabled() const { return isDebug() && !isProduction(); }
    bool useGameControl() const { return isOn("useGameControl"); }
    unsigned minTesselAndroidSdkVersion() const;
    rt::String versionCheckApplicationId() const { return getExternalParam("facebookAppId"); }
    std::string nativeApplicationId() const { return "air." + getExternalParam("nativeApplicationId"); }
    std::string getAppStoreUrl(Q9PaymentPlatform store) const;  // of this app, in the store's own app
    // On the store's web site. Nothing in the app calls it yet; it is for texts that the player sends to others.
    std::string getHttpStoreUrl(Q9PaymentPlatform store) const;

    // ---- Since the player signed in
    void reset();
    void playerReachedLobby() { ++_lobbyVisitedCount; }
    int lobbyVisitedCount() const { return _lobbyVisitedCount; }
    int slotsPlayedCount = 0;

    // ---- In this run
    static constexpr int MINIMUM_LEVEL_FOR_TROPHY_OVERLAYS = 3;
    bool isVipIntroDisplayed = false, isAllowedToShowVipIntro = false;
    bool isRateUsDisplayed = false, isAllowedToShowRateUs = false;
    bool hasShownPlusGrowlOnStartup = false, suppressLevelUpOverlays = false;
    int minimiseMaximiseCounter = 0;  // returns from the background

    // Switches of the debug tools, off without them.
    bool loadRemoteTessel() const { return _loadRemoteTessel && debugToolsEnabled(); }
    void setLoadRemoteTessel(bool on) { _loadRemoteTessel = on; }
    bool disableAds() const { return _disableAds && debugToolsEnabled(); }
    void setDisableAds(bool on) { _disableAds = on; }

private:
    std::string appleStoreUrl() const;
    bool isOn(const char* name) const { return getExternalParam(name) == "true"; }

    Ref<IQ9Connection> _connection;
    int _lobbyVisitedCount = 0;
    bool _loadRemoteTessel = false, _disableAds = false;
};

}  // namespace kelo
