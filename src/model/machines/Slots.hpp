#pragma once
#include <map>

#include "common/utils/SoftwareVersion.hpp"
#include "model/machines/LobbyMetaData.hpp"
#include "runtime/core/Core.hpp"
#include "services/network/MobileAssetURLResolver.hpp"

// The machines of the lobby. A model outlives the metadata that it was made from: a refresh gives it a new entry.

namespace kelo {

// A machine, by what the rest of the lobby asks of it. Nothing of its files is remembered: each answer is the disk's.
class IMobileSlotModel : public rt::Object {
public:
    IMobileSlotModel(Ref<LobbyMetaDataSlotSkin> skin, Ref<MobileAssetURLResolver> resolver)
        : metaDataObject(std::move(skin)), _resolver(std::move(resolver)) {}

    Ref<LobbyMetaDataSlotSkin> metaDataObject;
    bool isRecentlyUnlocked = false;      // by a new level or a present
    bool isReadyAndNotYetPlayed = false;  // since its download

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
    const MobileAssetURLResolver& files() const { return *_resolver; }

    virtual bool isDownloaded() const = 0;
    virtual bool hasModule() const { return true; }  // or else its code is part of the app
    // A module and its assets: the copy that the app came with, else where a download puts it.
    std::string slotUrl() const { return _resolver->getGameUrl(release()); }
    std::string assetsUrl() const { return _resolver->slotAssetsUrl(release()); }
    rt::Path slotFile() const;
    rt::Path assetsFile() const;
    rt::Path lobbyIconFolder() const { return _resolver->lobbyIconFolder(id()); }

private:
    const Ref<MobileAssetURLResolver> _resolver;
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

    // In the order of the tiles.
    void setSlots(List<IMobileSlotModel> slots);
    const List<IMobileSlotModel>& slots() const { return _slots; }
    bool containsSlot(std::string_view id) const { return _byId.contains(id); }
    Ref<IMobileSlotModel> getSlotById(std::string_view id) const;  // none: there is no such
    List<IMobileSlotModel> getSlotsByLevel(unsigned level) const;
    bool hasTesselSlots() const;

    // Nothing in the app calls these yet. They are for a view that shows what has been unlocked.
    Ref<IMobileSlotModel> getSlotByLevel(unsigned level) const;  // the first that this level unlocks
    List<IMobileSlotModel> getRecentlyUnlockedSlots() const;

    std::vector<std::string> giftedSlotIds;  // open to this player, whatever the level

private:
    List<IMobileSlotModel> _slots;
    std::map<std::string, Ref<IMobileSlotModel>, std::less<>> _byId;
};

// Tall and wide tiles begin a column: those that would begin in its middle wait for the next.
List<IMobileSlotModel> sortSlotIcons(const List<IMobileSlotModel>& slots);

// Makes the machines of the current metadata and has their tiles built.
class ProcessSlotModelsCommand : public rt::Simple<> {
    void run() override;
};

}  // namespace kelo
