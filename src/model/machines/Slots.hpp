#pragma once
#include <map>

#include "common/utils/SoftwareVersion.hpp"
#include "model/machines/LobbyMetaData.hpp"
#include "runtime/core/Core.hpp"
#include "services/network/MobileAssetURLResolver.hpp"

// The machines of the lobby. When the metadata are refreshed, a machine's model stays and gets a new metaDataObject.

namespace kelo {

// A machine of the lobby. Whether it is downloaded is never cached: each call looks for the files.
class IMobileSlotModel : public rt::Object {
public:
    IMobileSlotModel(Ref<LobbyMetaDataSlotSkin> skin, Ref<MobileAssetURLResolver> resolver)
        : metaDataObject(std::move(skin)), addresses(std::move(resolver)) {}

    Ref<LobbyMetaDataSlotSkin> metaDataObject;
    const Ref<MobileAssetURLResolver> addresses;
    bool isRecentlyUnlocked = false;      // by a new level or by a present of the operator
    bool isReadyAndNotYetPlayed = false;  // it was downloaded and hasn't been played since
    bool opensByItself = false;           // a developer's link leads there as soon as it is downloaded

    const std::string& id() const { return metaDataObject->skinID; }
    const std::string& name() const { return metaDataObject->skinName; }
    const std::string& version() const { return isTessel() ? assetsVersion() : metaDataObject->skinVersion; }
    const std::string& assetsVersion() const { return metaDataObject->skinAssetVersion; }
    const std::string& wrapperVersion() const { return metaDataObject->wrapperVersion; }
    unsigned requiredLevel() const { return unsigned(metaDataObject->minimumLevel); }
    SoftwareVersion availableFromAppVersion() const {
        return SoftwareVersion(metaDataObject->minimumVersion);
    }
    bool isNew() const { return metaDataObject->hasFlag(FlagTypes::IS_NEW_SLOT); }
    bool isComingSoon() const { return metaDataObject->isPreview; }
    bool isFeatured() const { return metaDataObject->hasFlag(FlagTypes::FEATURED); }
    bool isP2POnly() const { return metaDataObject->hasFlag(FlagTypes::P2P_SLOT); }
    bool isTessel() const { return metaDataObject->isTessel; }  // a page in a web view
    bool isTableGame() const;

    SlotRelease release() const { return {id(), version(), assetsVersion(), wrapperVersion(), isTessel()}; }

    virtual bool isDownloaded() const = 0;
    virtual bool hasModule() const { return true; }  // false: its code is part of the app
    // The module and its assets. The files are those that came with the app, or else the downloaded ones.
    std::string slotUrl() const { return addresses->getGameUrl(release()); }
    std::string assetsUrl() const { return addresses->slotAssetsUrl(release()); }
    rt::Path slotFile() const;
    rt::Path assetsFile() const;
    rt::Path lobbyIconFolder() const { return kelo::lobbyIconFolder() / id(); }
};

class AndroidSlotModel final : public IMobileSlotModel {
public:
    using IMobileSlotModel::IMobileSlotModel;
    bool isDownloaded() const override;
};

class TesselSlotModel final : public IMobileSlotModel {
public:
    using IMobileSlotModel::IMobileSlotModel;
    bool isDownloaded() const override;
};

class IosSlotModel final : public IMobileSlotModel {
public:
    using IMobileSlotModel::IMobileSlotModel;
    bool isDownloaded() const override;
    bool hasModule() const override { return false; }
};

class SlotsProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "SlotsProxy";

    // In the order of the tiles in the lobby.
    void setSlots(List<IMobileSlotModel> slots);
    const List<IMobileSlotModel>& slots() const { return _slots; }
    bool containsSlot(std::string_view id) const { return _byId.contains(id); }
    Ref<IMobileSlotModel> getSlotById(std::string_view id) const;  // null when there is none
    List<IMobileSlotModel> getSlotsByLevel(unsigned level) const;
    bool hasTesselSlots() const;

    // Nothing in the app calls these yet. They are for a view that shows what has been unlocked.
    Ref<IMobileSlotModel> getSlotByLevel(unsigned level) const;  // the first one that this level unlocks
    List<IMobileSlotModel> getRecentlyUnlockedSlots() const;

    std::vector<std::string> giftedSlotIds;  // unlocked by a present, whatever the player's level

private:
    List<IMobileSlotModel> _slots;
    std::map<std::string, Ref<IMobileSlotModel>, std::less<>> _byId;
};

// Puts the machines into the order of their tiles. A column has two cells. A tall or wide tile has to start at the
// top of a column; while a column is half full, it waits for the next square tile.
List<IMobileSlotModel> sortSlotIcons(const List<IMobileSlotModel>& slots);

// Makes the machines of the current metadata and has their tiles built.
class ProcessSlotModelsCommand : public rt::Simple<> {
    void run() override;
};

}  // namespace kelo
