#include "model/machines/SlotStatus.hpp"

#include "model/machines/MetaDataProxy.hpp"
#include "model/offers/OfferLoads.hpp"
#include "model/player/LevelProgress.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "services/native/ToolsExtProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"

namespace kelo {

bool SlotPlayableStatus::hasSlotBeenGifted(const IMobileSlotModel& slot) const {
    const auto& gifted = _core.proxy<SlotsProxy>().giftedSlotIds;
    return std::find(gifted.begin(), gifted.end(), slot.id()) != gifted.end();
}

bool SlotPlayableStatus::isOpenToAll(const IMobileSlotModel& slot) const {
    return _core.proxy<MetaDataProxy>().hasFlag(FlagTypes::ALL_SLOTS_TEMP_UNLOCKED) ||
           hasSlotBeenGifted(slot);
}

bool SlotPlayableStatus::isLevelLocked(const IMobileSlotModel& slot) const {
    const auto& level = _core.proxy<LevelProgressProxy>().levelProgress();
    return isLevelLocked(slot, level.value_or(PlayerLevelProgressModel{.currentLevel = 1}));
}

bool SlotPlayableStatus::isLevelLocked(const IMobileSlotModel& slot,
                                       const PlayerLevelProgressModel& level) const {
    return !isOpenToAll(slot) && slot.requiredLevel() > level.currentLevel;
}

bool SlotPlayableStatus::isP2PLocked(const IMobileSlotModel& slot) const {
    if (isOpenToAll(slot)) return false;
    auto profile = _core.proxy<PlayerProfileProxy>().playerProfile();
    return slot.isP2POnly() && !(profile && profile->NumberOfGameDeposits > 0);
}

bool SlotPlayableStatus::isPurchasable(const IMobileSlotModel& slot) const {
    return _core.proxy<PaymentsProxy>().slotKey() && slot.metaDataObject->hasFlag(FlagTypes::PURCHASABLE) &&
           isLevelLocked(slot);
}

bool SlotPlayableStatus::hasPrice(const IMobileSlotModel& slot) const {
    return _core.proxy<PaymentsProxy>().getPurchaseOfferOfType(SlotsPurchaseOfferTypes::PURCHASABLE_SLOT) &&
           isPurchasable(slot);
}

bool SlotPlayableStatus::needsNewerAndroid() const {
    const Ref<LobbyMetaData>& lobby = _core.proxy<MetaDataProxy>().metaData();
    const int needed = lobby && lobby->hasFlag(FlagTypes::TESSEL_MINIMUM_OS)
                           ? lobby->getFlagValue(FlagTypes::TESSEL_MINIMUM_OS).toInt()
                           : int(_core.proxy<MobileSessionProxy>().minTesselAndroidSdkVersion());
    return std::atoi(_core.proxy<ToolsExtProxy>().tools->getAndroidVersion().c_str()) < needed;
}

}  // namespace kelo
