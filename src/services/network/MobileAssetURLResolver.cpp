#include "services/network/MobileAssetURLResolver.hpp"

#include "common/logger/Log.hpp"
#include "common/utils/Addresses.hpp"
#include "runtime/loop/Loop.hpp"
#include "runtime/net/Address.hpp"
#include "services/platform/PlatformRecords.hpp"
#include "services/platform/PlatformType.hpp"

namespace kelo {

namespace {

constexpr const char* LOCAL_WEB_SERVER = "http://localhost:8080/";

bool staysOnDevice(const std::string& address) {
    auto read = rt::http::Address::read(address);
    return read && read->loopback();
}

std::string now() {
    return std::to_string((long long)(rt::wallMs() / 1_ms));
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

std::string MobileAssetURLResolver::getGameSpecificationUrl(int version) const {
    std::string address = requiredUrl("GameSpecificationAddress");
    if (!address.starts_with("//")) return address;
    return completed(address) + std::to_string(version) + "/GameSpecificationVO";
}

std::string MobileAssetURLResolver::appVersionUrl(const std::string& applicationId) const {
    return parameter("keloCanvasUrl") + "status/" + applicationId + "?cb=" + now();
}

// ---- Static files of the servers

std::string MobileAssetURLResolver::staticAssetAddress() const {
    std::string address = secured(assetUrl("CommonStaticAssetAddress"));
    if (address.empty())
        logger<MobileAssetURLResolver>().error(
            "'CommonStaticAssetAddress' property not present in the discovery response.");
    return address;
}

std::string MobileAssetURLResolver::achievementIconUrl(const AchievementVO& achievement) const {
    std::string folder = achievement.IsTrophy ? "trophies/" + skinId : "badges/" + achievement.GameSkin;
    return staticAssetAddress() + "images/achievements/" + folder + "/" + achievement.AchievementType +
           ".png";
}

std::string MobileAssetURLResolver::getGameUrl(const SlotRelease& slot) const {
    if (slot.isTessel) return tesselUrl(slot) + ".zip";
    return staticAssetAddress() + "slots/android/slots/" + slot.remoteSlotFileName();
}

std::string MobileAssetURLResolver::slotAssetsUrl(const SlotRelease& slot) const {
    return slotsStaticAssetURL() + (Device::getDeviceOS() == DeviceOS::IOS ? "slot-zip-assets/" : "") +
           slot.remoteSlotAssetFileName();
}

std::string MobileAssetURLResolver::tesselUrl(const SlotRelease& slot) const {
    return staticAssetAddress() + "static-games/" + slot.id + "/" + slot.assetsVersion + "/" + slot.id + "." +
           slot.assetsVersion;
}

std::string MobileAssetURLResolver::getTesselGameUrl(const SlotRelease& slot, bool remote) const {
    auto user = _connection->currentUser();
    const std::pair<const char*, std::string> query[] = {
        {"gameKey", slot.id},
        {"gameVersion", slot.version},
        {"operator", skinId},
        {"partnerId", "0"},
        {"country", "GB"},
        {"language", "en"},
        {"currency", "USD"},
        {"memberId", isGuest(_connection->platformType()) ? user->thirdPartyId : user->platformProfileId},
        {"playMode", "GUEST"},
        {"sound", "true"},
        {"memberName", user->firstName},
        {"layout", layoutName()},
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

}  // namespace kelo
