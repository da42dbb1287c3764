#include "services/network/MobileAssetURLResolver.hpp"

#include <cstdio>

#include "common/logger/Log.hpp"
#include "common/utils/Addresses.hpp"
#include "common/utils/Checks.hpp"
#include "common/utils/Text.hpp"
#include "runtime/file/Folders.hpp"
#include "runtime/loop/Loop.hpp"
#include "runtime/net/Address.hpp"
#include "services/platform/PlatformRecords.hpp"
#include "services/platform/PlatformType.hpp"

namespace kelo {

using rt::Path;

namespace {

constexpr const char* LOCAL_WEB_SERVER = "http://localhost:8080/";

bool staysOnDevice(const std::string& address) {
    auto read = rt::http::Address::read(address);
    return read && read->loopback();
}

std::string now() {
    return std::to_string((long long)(rt::wallMs() / 1_ms));
}

std::string moduleName(const SlotRelease& slot) {
    return "slot_" + slot.id + "." + slot.version + ".module";
}

}  // namespace

std::string MobileAssetURLResolver::completed(const std::string& address) {
    if (!address.starts_with("//")) return address;
    return (staysOnDevice("http:" + address) ? "http:" : "https:") + address;
}

std::string MobileAssetURLResolver::secured(const std::string& address) {
    const std::string whole = completed(address);
    return whole.empty() || staysOnDevice(whole) ? whole : URLUtils::setUrlProtocol(whole);
}

void MobileAssetURLResolver::setDeviceConfiguration(double scaleFactor, DeviceLayout layout,
                                                    TextureCompressionFormat compression) {
    char scale[16];
    std::snprintf(scale, sizeof scale, "%.1f", scaleFactor);
    _device = {scale, std::string(valueOf(layout)), std::string(valueOf(compression))};
}

const MobileAssetURLResolver::Device& MobileAssetURLResolver::device() const {
    return *checkNotNull(_device, "The device's configuration is not known yet");
}

// ---- Services

std::string MobileAssetURLResolver::assetUrl(const char* name) const {
    auto found = _connection->assetURLs().find(name);
    return found == _connection->assetURLs().end() ? "" : found->second;
}

std::string MobileAssetURLResolver::requiredUrl(const char* name) const {
    std::string address = assetUrl(name);
    if (address.empty()) rt::fail(0, "'" + std::string(name) + "' not present in assetsURLs");
    return address;
}

std::string MobileAssetURLResolver::parameter(const char* name) const {
    rt::Value text = _connection->externalParameters()[name];
    if (text.isNone()) rt::fail(0, "'" + std::string(name) + "' is not configured");
    return text.toText();
}

std::string MobileAssetURLResolver::getGameControlAddress() const {
    std::string address = assetUrl("GameControlAddress");
    if (address.empty()) address = _connection->externalParameters()["gameControlServerAddress"].toText();
    if (address.empty())
        rt::fail(0,
                 "Either 'GameControlAddress' in AssetUrls or 'gameControlServerAddress' token in external "
                 "parameters are required");
    return completed(address);
}

std::string MobileAssetURLResolver::quarry(const char* host, const char* before, const char* behind) const {
    return completed(requiredUrl(host)) + before + _connection->applicationId() + behind;
}

std::string MobileAssetURLResolver::content(const char* ofGameControl, const char* host, const char* before,
                                            const char* behind) const {
    bool useGameControl = _connection->externalParameters()["useGameControl"].toText() == "true";
    return useGameControl ? getGameControlAddress() + ofGameControl : quarry(host, before, behind);
}

std::string MobileAssetURLResolver::getMotdServiceUrl() const {
    return content("messages/api/messages/", "QuarryV2Address", "v5/", "/motd");
}

std::string MobileAssetURLResolver::getLobbyMetaDataServiceUrl() const {
    return content("lobby/api/lobby/", "QuarryMetadataAddress", "v3/", "/");
}

std::string MobileAssetURLResolver::getVipDataServiceAddress() const {
    return content("games/api/tiers/", "QuarryV2Address", "tier/v1/", "/");
}

std::string MobileAssetURLResolver::getPaymentsServiceAddress() const {
    return content("offers/api/offers/", "QuarryV2Address", "offers/v6/", "/");
}

std::string MobileAssetURLResolver::receiptCheckAddressApple() const {
    return quarry("QuarryV2Address", "v1/", "/applecallback");
}

std::string MobileAssetURLResolver::receiptCheckAddressPlay() const {
    return content("payments/api/payment/", "QuarryV2Address", "v2/", "/googleplaycallback");
}

std::string MobileAssetURLResolver::receiptCheckAddressAmazon() const {
    return content("payments/api/payment/", "QuarryV2Address", "v3/", "/amazon");
}

std::string MobileAssetURLResolver::receiptCheckAddressP2U() const {
    return content("payments/api/payment/", "QuarryV2Address", "ptu/v1/", "");
}

std::string MobileAssetURLResolver::getGameSpecificationUrl(int version) const {
    std::string address = requiredUrl("GameSpecificationAddress");
    if (!address.starts_with("//")) return address;
    return completed(address) + std::to_string(version) + "/GameSpecificationVO";
}

std::string MobileAssetURLResolver::appVersionUrl(const std::string& applicationId) const {
    return parameter("keloCanvasUrl") + "status/" + applicationId + "?cb=" + now();
}

std::string MobileAssetURLResolver::hollinMobiAuthServiceUrl() const {
    return parameter("hollinMobiAuthServerURL");
}

// ---- Static files of the servers

std::string MobileAssetURLResolver::staticAssetAddress() const {
    std::string address = secured(assetUrl("CommonStaticAssetAddress"));
    if (address.empty())
        logger<MobileAssetURLResolver>().error(
            "'CommonStaticAssetAddress' property not present in the discovery response.");
    return address;
}

std::string MobileAssetURLResolver::getGenericStreamIconDirectory() const {
    return staticAssetAddress() + "images/opengraph/stream/" + _skinId() + "/";
}

std::string MobileAssetURLResolver::achievementIconUrl(const AchievementVO& achievement) const {
    std::string folder = achievement.IsTrophy ? "trophies/" + _skinId() : "badges/" + achievement.GameSkin;
    return staticAssetAddress() + "images/achievements/" + folder + "/" + achievement.AchievementType +
           ".png";
}

std::string MobileAssetURLResolver::slotTranslationUrl(const std::string& slotId,
                                                       const std::string& localeCode) const {
    return staticAssetAddress() + "translations/" + localeCode + "/slots/" + slotId + ".txt";
}

std::string MobileAssetURLResolver::notificationImage(const std::string& name) const {
    return staticAssetAddress() + "products/" + _skinId() + "/android_notifications/" + name + ".png";
}

std::string MobileAssetURLResolver::slotsStaticAssetURL() const {
    return staticAssetAddress() + "slots/android/" + device().layout + "/";
}

std::string MobileAssetURLResolver::getGameUrl(const SlotRelease& slot) const {
    if (slot.isTessel) return tesselUrl(slot) + ".zip";
    return staticAssetAddress() + "slots/android/slots/" + moduleName(slot);
}

std::string MobileAssetURLResolver::slotAssetsUrl(const SlotRelease& slot) const {
    return slotsStaticAssetURL() + (_os == DeviceOS::IOS ? "slot-zip-assets/" : "") + assetsName(slot);
}

std::string MobileAssetURLResolver::tesselUrl(const SlotRelease& slot) const {
    return staticAssetAddress() + "static-games/" + slot.id + "/" + slot.assetsVersion + "/" + slot.id + "." +
           slot.assetsVersion;
}

std::string MobileAssetURLResolver::getTesselCheckSumUrl(const SlotRelease& slot) const {
    return tesselUrl(slot) + ".digest.ios.chk";
}

std::string MobileAssetURLResolver::wrapperUrl(const std::string& version) const {
    return staticAssetAddress() + "static-assets/" + version + "/social-wrapper." + version;
}

std::string MobileAssetURLResolver::tesselWrapperFileUrl(const std::string& wrapperVersion) const {
    return wrapperUrl(wrapperVersion) + ".zip";
}

std::string MobileAssetURLResolver::tesselWrapperCheckSumUrl(const std::string& wrapperVersion) const {
    return wrapperUrl(wrapperVersion) + ".digest.ios.chk";
}

std::string MobileAssetURLResolver::getTesselGameUrl(const SlotRelease& slot, bool remote) const {
    auto user = _connection->currentUser();
    const std::pair<const char*, std::string> query[] = {
        {"gameKey", slot.id},
        {"gameVersion", slot.version},
        {"operator", _skinId()},
        {"partnerId", "0"},
        {"country", "GB"},
        {"language", "en"},
        {"currency", "USD"},
        {"memberId", isGuest(_connection->platformType()) ? user->thirdPartyId : user->platformProfileId},
        {"playMode", "GUEST"},
        {"sound", "true"},
        {"memberName", user->firstName},
        {"layout", device().layout},
        {"cb", now()},
    };
    std::string address = remote ? staticAssetAddress() : LOCAL_WEB_SERVER;
    address += "static-assets/" + (slot.wrapperVersion.empty() ? "" : slot.wrapperVersion + "/") +
               "social-wrapper/index.html";
    char mark = '?';
    for (auto& [key, value] : query) {
        address += mark + std::string(key) + "=" + rt::http::percentEncoded(value);
        mark = '&';
    }
    return address;
}

// ---- What the app came with

Path MobileAssetURLResolver::soundsFolder() const {
    return rt::folders().install / "sound";
}

Path MobileAssetURLResolver::embeddedAssetsDirectory() const {
    return rt::folders().install / "skin" / device().layout / ("x" + device().scale);
}

Path MobileAssetURLResolver::localeFolder(const std::string& localeCode) const {
    return rt::folders().install / "locale" / StringTools::toUpperCase(localeCode);
}

Path MobileAssetURLResolver::translationsXmlFile(const std::string& localeCode) const {
    return localeFolder(localeCode) / "translations.xml";
}

Path MobileAssetURLResolver::streamPostsXmlFile(const std::string& localeCode) const {
    return localeFolder(localeCode) / "viral" / "Stream.xml";
}

Path MobileAssetURLResolver::embeddedSlotsDirectory() const {
    return rt::folders().install / "slots" / valueOf(_os);
}

Path MobileAssetURLResolver::embeddedSlotFile(const SlotRelease& slot) const {
    return embeddedSlotsDirectory() / moduleName(slot);
}

Path MobileAssetURLResolver::embeddedSlotAssetsFile(const SlotRelease& slot) const {
    return embeddedSlotsDirectory() / ("x" + device().scale) / assetsName(slot);
}

// ---- What it has fetched

Path MobileAssetURLResolver::storageDirectory() const {
    return _os == DeviceOS::IOS ? rt::folders().cache : rt::folders().storage;
}

Path MobileAssetURLResolver::musicFolder() const {
    return storageDirectory() / "music";
}

Path MobileAssetURLResolver::lobbyIconFolder() const {
    return storageDirectory() / "lobbyIcons";
}

Path MobileAssetURLResolver::lobbyIconFolder(const std::string& slotId) const {
    return lobbyIconFolder() / slotId;
}

Path MobileAssetURLResolver::slotsDirectory() const {
    return storageDirectory() / "slots";
}

Path MobileAssetURLResolver::slotRootDirectory(const std::string& slotId) const {
    return slotsDirectory() / slotId / "slot";
}

Path MobileAssetURLResolver::slotAssetsRootDirectory(const std::string& slotId) const {
    return slotsDirectory() / slotId / "assets";
}

Path MobileAssetURLResolver::slotFile(const SlotRelease& slot) const {
    return slotRootDirectory(slot.id) / slot.version / "slot.module";
}

Path MobileAssetURLResolver::slotAssetsFile(const SlotRelease& slot) const {
    return slotAssetsRootDirectory(slot.id) / slot.assetsVersion /
           (device().layout + "_asset" + assetsEnding());
}

std::string MobileAssetURLResolver::assetsEnding() const {
    return _os == DeviceOS::IOS ? ".zip" : ".module";
}

std::string MobileAssetURLResolver::assetsName(const SlotRelease& slot) const {
    return "assets_" + slot.id + "_" + device().layout + "_" + device().compression + "." +
           slot.assetsVersion + assetsEnding();
}

// ---- Slots in a web view

Path MobileAssetURLResolver::tesselRootDirectory() const {
    return storageDirectory() / "tessel";
}

Path MobileAssetURLResolver::tesselGamesDirectory() const {
    return tesselRootDirectory() / "static-games";
}

Path MobileAssetURLResolver::tesselGameRootDirectory(const std::string& slotId) const {
    return tesselGamesDirectory() / slotId;
}

Path MobileAssetURLResolver::getTesselGameByVersion(const SlotRelease& slot) const {
    return tesselGameRootDirectory(slot.id) / slot.assetsVersion;
}

Path MobileAssetURLResolver::tesselCheckSumFile(const SlotRelease& slot) const {
    return tesselGameRootDirectory(slot.id) / (slot.id + "." + slot.assetsVersion + ".chk");
}

Path MobileAssetURLResolver::tesselSlotTempDirectory(const std::string& slotId) const {
    return tesselRootDirectory() / "tmp" / slotId;
}

Path MobileAssetURLResolver::tesselZipFile(const SlotRelease& slot) const {
    return tesselSlotTempDirectory(slot.id) / (slot.id + "." + slot.assetsVersion + ".zip");
}

Path MobileAssetURLResolver::getTesselWrapperByVersion(const std::string& wrapperVersion) const {
    return tesselRootDirectory() / "static-assets" / wrapperVersion;
}

Path MobileAssetURLResolver::tesselWrapperCheckSumFile(const std::string& wrapperVersion) const {
    return tesselRootDirectory() / "static-assets" / ("social-wrapper." + wrapperVersion + ".chk");
}

Path MobileAssetURLResolver::tesselWrapperTempDirectory() const {
    return tesselRootDirectory() / "tmp" / "wrapper";
}

Path MobileAssetURLResolver::tesselWrapperFile(const std::string& wrapperVersion) const {
    return tesselWrapperTempDirectory() / ("social-wrapper." + wrapperVersion + ".zip");
}

}  // namespace kelo
