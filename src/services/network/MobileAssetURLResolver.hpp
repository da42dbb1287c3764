#pragma once
#include <functional>

#include "common/contracts/Device.hpp"
#include "common/contracts/GameData.hpp"
#include "runtime/file/Path.hpp"
#include "services/console/Connection.hpp"

// The addresses of the servers, and the paths of the app's files on the device. Addresses come from the player's
// session and from the configuration, which are read at each call. Slot ids and versions become parts of paths that
// are deleted later, so any that is no plain file name throws.

namespace kelo {

// The id and the versions of a slot, which are parts of its addresses and file names.
struct SlotRelease {
    std::string id, version, assetsVersion, wrapperVersion;
    bool isTessel = false;  // a page in a web view, not a module
    bool operator==(const SlotRelease&) const = default;
};

class MobileAssetURLResolver : public rt::Object {
public:
    using Text = std::function<std::string()>;
    MobileAssetURLResolver(Ref<IQ9Connection> connection, DeviceOS os, Text skinId)
        : _connection(std::move(connection)), _os(os), _skinId(std::move(skinId)) {}

    // Adds the protocol to an address that the servers wrote as "//host/path".
    static std::string completed(const std::string& address);
    static std::string secured(const std::string& address);  // with https, unless it is on this device

    // Must be called before the address or path of a skin or slot file is asked for.
    void setDeviceConfiguration(double scaleFactor, DeviceLayout layout,
                                TextureCompressionFormat compression);

    // ---- Services
    std::string getMotdServiceUrl() const;
    std::string getLobbyMetaDataServiceUrl() const;
    std::string getVipDataServiceAddress() const;
    std::string getPaymentsServiceAddress() const;
    std::string getGameControlAddress() const;
    std::string receiptCheckAddressApple() const;
    std::string receiptCheckAddressPlay() const;
    std::string receiptCheckAddressAmazon() const;
    std::string receiptCheckAddressP2U() const;  // for slots that are unlocked by a purchase (Android)
    std::string getGameSpecificationUrl(int version) const;
    std::string appVersionUrl(const std::string& applicationId) const;
    std::string hollinMobiAuthServiceUrl() const;

    // ---- Static files of the servers
    std::string staticAssetAddress() const;  // ends with a slash; empty, with an error in the log, if missing
    std::string getGenericStreamIconDirectory() const;
    std::string achievementIconUrl(const AchievementVO& achievement) const;
    std::string slotTranslationUrl(const std::string& slotId, const std::string& localeCode) const;
    std::string slotsStaticAssetURL() const;
    std::string getNotificationBackgroundURL() const { return notificationImage("bonus_ready_background"); }
    std::string notificationBigIconURL() const { return notificationImage("big_icon2"); }
    std::string notificationSmallIconURL() const { return notificationImage("small_icon2"); }
    std::string getGameUrl(const SlotRelease& slot) const;     // the module, or the zipped web page
    std::string slotAssetsUrl(const SlotRelease& slot) const;  // for modules only
    std::string getTesselCheckSumUrl(const SlotRelease& slot) const;
    std::string tesselWrapperFileUrl(const std::string& wrapperVersion) const;
    std::string tesselWrapperCheckSumUrl(const std::string& wrapperVersion) const;
    std::string getTesselGameUrl(const SlotRelease& slot, bool remote) const;  // the page to open

    // ---- What the app came with
    rt::Path soundsFolder() const;
    rt::Path embeddedAssetsDirectory() const;  // of the skin, for this device
    rt::Path translationsXmlFile(const std::string& localeCode) const;
    rt::Path streamPostsXmlFile(const std::string& localeCode) const;
    rt::Path embeddedSlotsDirectory() const;
    rt::Path embeddedSlotFile(const SlotRelease& slot) const;
    rt::Path embeddedSlotAssetsFile(const SlotRelease& slot) const;

    // ---- What it has fetched
    rt::Path storageDirectory() const;
    rt::Path musicFolder() const;
    rt::Path lobbyIconFolder() const;
    rt::Path lobbyIconFolder(const std::string& slotId) const;
    rt::Path slotsDirectory() const;
    rt::Path slotRootDirectory(const std::string& slotId) const;
    rt::Path slotAssetsRootDirectory(const std::string& slotId) const;
    rt::Path slotFile(const SlotRelease& slot) const;
    rt::Path slotAssetsFile(const SlotRelease& slot) const;

    // ---- Slots in a web view: the local web server serves the root
    rt::Path tesselRootDirectory() const;
    rt::Path tesselGamesDirectory() const;
    rt::Path tesselGameRootDirectory(const std::string& slotId) const;
    rt::Path getTesselGameByVersion(const SlotRelease& slot) const;
    rt::Path tesselCheckSumFile(const SlotRelease& slot) const;
    rt::Path tesselSlotTempDirectory(const std::string& slotId) const;
    rt::Path tesselZipFile(const SlotRelease& slot) const;
    rt::Path getTesselWrapperByVersion(const std::string& wrapperVersion) const;
    rt::Path tesselWrapperCheckSumFile(const std::string& wrapperVersion) const;
    rt::Path tesselWrapperTempDirectory() const;
    rt::Path tesselWrapperFile(const std::string& wrapperVersion) const;

private:
    struct Device {
        std::string scale, layout, compression;
    };
    const Device& device() const;

    std::string assetUrl(const char* name) const;  // empty when there is none
    std::string requiredUrl(const char* name) const;
    std::string parameter(const char* name) const;
    std::string quarry(const char* host, const char* before, const char* behind) const;
    std::string content(const char* ofGameControl, const char* host, const char* before,
                        const char* behind) const;  // from game control or the content service, as configured
    std::string notificationImage(const std::string& name) const;
    std::string tesselUrl(const SlotRelease& slot) const;
    std::string wrapperUrl(const std::string& version) const;
    rt::Path localeFolder(const std::string& localeCode) const;
    std::string assetsName(const SlotRelease& slot) const;
    std::string assetsEnding() const;

    Ref<IQ9Connection> _connection;
    DeviceOS _os;
    Text _skinId;
    std::optional<Device> _device;
};

}  // namespace kelo
