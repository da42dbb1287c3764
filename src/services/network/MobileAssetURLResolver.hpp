#pragma once
#include "common/contracts/GameData.hpp"
#include "services/console/Connection.hpp"
#include "services/loads/SlotRelease.hpp"

namespace kelo {

// The addresses of the servers' services and files. They come from the player's session and from the configuration,
// which are read at each call.
class MobileAssetURLResolver : public rt::Object {
public:
    explicit MobileAssetURLResolver(Ref<IQ9Connection> connection) : _connection(std::move(connection)) {}

    std::string skinId;  // the start-up sets it when it has read the skin

    // Adds the protocol to an address that the servers wrote as "//host/path".
    static std::string completed(const std::string& address);
    static std::string secured(const std::string& address);  // with https, unless it is on this device

    // ---- Services
    std::string getMotdServiceUrl() const {
        return content("messages/api/messages/", "QuarryV2Address", "v5/", "/motd");
    }
    std::string getLobbyMetaDataServiceUrl() const {
        return content("lobby/api/lobby/", "QuarryMetadataAddress", "v3/", "/");
    }
    std::string getVipDataServiceAddress() const {
        return content("games/api/tiers/", "QuarryV2Address", "tier/v1/", "/");
    }
    std::string getPaymentsServiceAddress() const {
        return content("offers/api/offers/", "QuarryV2Address", "offers/v6/", "/");
    }
    std::string receiptCheckAddressApple() const {
        return quarry("QuarryV2Address", "v1/", "/applecallback");
    }
    std::string receiptCheckAddressPlay() const {
        return content("payments/api/payment/", "QuarryV2Address", "v2/", "/googleplaycallback");
    }
    std::string receiptCheckAddressAmazon() const {
        return content("payments/api/payment/", "QuarryV2Address", "v3/", "/amazon");
    }
    std::string receiptCheckAddressP2U() const {  // for slots that are unlocked by a purchase (Android)
        return content("payments/api/payment/", "QuarryV2Address", "ptu/v1/", "");
    }
    std::string getGameControlAddress() const;
    std::string getGameSpecificationUrl(int version) const;
    std::string appVersionUrl(const std::string& applicationId) const;
    std::string hollinMobiAuthServiceUrl() const { return parameter("hollinMobiAuthServerURL"); }

    // ---- Static files
    std::string staticAssetAddress() const;  // ends with a slash; empty, with an error in the log, if missing
    std::string getGenericStreamIconDirectory() const {
        return staticAssetAddress() + "images/opengraph/stream/" + skinId + "/";
    }
    std::string achievementIconUrl(const AchievementVO& achievement) const;
    std::string slotTranslationUrl(const std::string& slotId, const std::string& localeCode) const {
        return staticAssetAddress() + "translations/" + localeCode + "/slots/" + slotId + ".txt";
    }
    std::string getNotificationBackgroundURL() const { return notificationImage("bonus_ready_background"); }
    std::string notificationBigIconURL() const { return notificationImage("big_icon2"); }
    std::string notificationSmallIconURL() const { return notificationImage("small_icon2"); }

    // ---- Slots
    std::string slotsStaticAssetURL() const {
        return staticAssetAddress() + "slots/android/" + layoutName() + "/";
    }
    std::string getGameUrl(const SlotRelease& slot) const;     // the module, or the zipped web page
    std::string slotAssetsUrl(const SlotRelease& slot) const;  // for modules only
    std::string getTesselCheckSumUrl(const SlotRelease& slot) const {
        return tesselUrl(slot) + ".digest.ios.chk";
    }
    std::string tesselWrapperFileUrl(const std::string& wrapperVersion) const {
        return wrapperUrl(wrapperVersion) + ".zip";
    }
    std::string tesselWrapperCheckSumUrl(const std::string& wrapperVersion) const {
        return wrapperUrl(wrapperVersion) + ".digest.ios.chk";
    }
    std::string getTesselGameUrl(const SlotRelease& slot, bool remote) const;  // the page to open

private:
    std::string assetUrl(const char* name) const;  // empty when there is none
    std::string requiredUrl(const char* name) const;
    std::string parameter(const char* name) const;
    std::string quarry(const char* host, const char* before, const char* behind) const;
    std::string content(const char* ofGameControl, const char* host, const char* before,
                        const char* behind) const;  // from game control or the content service, as configured
    std::string notificationImage(const std::string& name) const {
        return staticAssetAddress() + "products/" + skinId + "/android_notifications/" + name + ".png";
    }
    std::string tesselUrl(const SlotRelease& slot) const;
    std::string wrapperUrl(const std::string& version) const {
        return staticAssetAddress() + "static-assets/" + version + "/social-wrapper." + version;
    }

    Ref<IQ9Connection> _connection;
};

}  // namespace kelo
