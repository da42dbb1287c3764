#pragma once
#include "common/utils/SoftwareVersion.hpp"
#include "services/network/MobileAssetURLResolver.hpp"
#include "services/platform/PlatformType.hpp"

namespace kelo {

// What has happened since the player signed in.
struct PlayersVisit {
    int lobbyVisitedCount = 0, slotsPlayedCount = 0;
    bool isAllowedToShowVipIntro = false, isAllowedToShowRateUs = false;  // the player's level is high enough
};

// The player's session and the app's settings, for the lobby; each call reads them from the console. Also holds
// flags and counters that the lobby's features share.
class MobileSessionProxy : public rt::Proxy, public PlayersVisit {
public:
    static constexpr std::string_view NAME = "BaseSessionProxy";
    explicit MobileSessionProxy(Ref<IQ9Connection> connection);
    void onRegister() override;

    const SoftwareVersion appVersion;
    const Ref<MobileAssetURLResolver> assetUrlResolver;
    rt::String osVersion;

    IQ9Connection& connection() const { return *_connection; }
    Ref<SessionVO> session() const { return _connection->session(); }
    bool isLoggedIn() const { return bool(session()); }
    // Until the end of the first visit that leads to the lobby, although the servers know the player by the second session.
    bool isNewUser() const { return !_newcomer.empty() && _newcomer == playerId(); }
    rt::String countryCode() const;  // "EN" when the session has none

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
    std::string getAppStoreUrl(Q9PaymentPlatform store) const;  // opens this app's page in the store's app
    // The same page on the store's web site. Nothing in the app calls this yet; it is for texts that the player sends.
    std::string getHttpStoreUrl(Q9PaymentPlatform store) const;

    // ---- In this run
    static constexpr int MINIMUM_LEVEL_FOR_TROPHY_OVERLAYS = 3;
    bool isVipIntroDisplayed = false, isRateUsDisplayed = false;
    bool hasShownPlusGrowlOnStartup = false;
    int minimiseMaximiseCounter = 0;  // how often the app has returned from the background

    // Switches in the debug tools. They are off when the debug tools are disabled.
    bool loadRemoteTessel() const { return _loadRemoteTessel && debugToolsEnabled(); }
    void setLoadRemoteTessel(bool on) { _loadRemoteTessel = on; }
    bool disableAds() const { return _disableAds && debugToolsEnabled(); }
    void setDisableAds(bool on) { _disableAds = on; }

private:
    void sessionRefreshed(Q9GameEvent&);
    void playerLeft(Q9GameEvent&);
    rt::String playerId() const;
    std::string appleStoreUrl() const;
    bool isOn(const char* name) const { return getExternalParam(name) == "true"; }

    Ref<IQ9Connection> _connection;
    rt::String _newcomer;  // the id of the last new player
    bool _loadRemoteTessel = false, _disableAds = false;
};

}  // namespace kelo
