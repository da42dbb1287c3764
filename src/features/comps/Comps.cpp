#include "features/comps/Comps.hpp"

#include "common/utils/Text.hpp"
#include "features/vip/VipOverlayState.hpp"
#include "model/machines/Slots.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "model/player/VipProxy.hpp"
#include "shell/screen/StartupItems.hpp"

namespace kelo {

namespace {

constexpr struct {
    CompType type;
    StartupItem item;
} ITEMS[] = {{CompType::COINS, StartupItem::COIN_COMPS},
             {CompType::MERGE_BONUS, StartupItem::MERGE_BONUS_COMP},
             {CompType::SLOT, StartupItem::SLOT_COMPS},
             {CompType::VIP_POINTS, StartupItem::VIP_COMPS}};

bool isOfType(const CompVO& comp, CompType type) {
    const std::string_view text = comp.Type;
    if (type == CompType::SLOT) return text.find(valueOf(type)) != text.npos;
    return text == valueOf(type) || (type == CompType::COINS && text == valueOf(CompType::CHIPS));
}

bool haveChangedTier(const VipProxy& vip, double points) {
    const double now = vip.vipProfile()->tierPoints;
    return vip.getTierByVipPoints(now) != vip.getTierByVipPoints(std::max(0., now - points));
}

}  // namespace

std::string slotOf(const CompVO& comp) {
    const auto parts = StringTools::split(comp.Type, '|');
    return parts.size() > 1 ? parts[1] : "";
}

void CheckForCompGiftsCommand::run() {
    auto& items = core().proxy<StartUpProcedureProxy>();
    const SlotsProxy& slots = core().proxy<SlotsProxy>();
    for (const auto& [type, item] : ITEMS) {
        ShowCompOverlayVO presents{.type = type, .comps = {}, .total = 0};
        for (const Ref<CompVO>& comp : core().proxy<PlayerProfileProxy>().compVOs()) {
            if (!isOfType(*comp, type)) continue;
            presents.comps.push_back(comp);
            presents.total += double(comp->Amount);
            if (type != CompType::SLOT) continue;
            if (auto slot = slots.getSlotById(slotOf(*comp))) slot->isRecentlyUnlocked = true;
        }
        if (presents.comps.empty()) continue;
        if ((type == CompType::COINS || type == CompType::MERGE_BONUS) && items.isWaiting(item))
            presents.coins = core().proxy<BalanceProxy>().withholdAward(presents.total);
        if (type == CompType::VIP_POINTS && haveChangedTier(core().proxy<VipProxy>(), presents.total))
            items.attachNotificationBody(
                StartupItem::VIP_LEVEL_UP,
                std::optional<Ref<VipOverlayVO>>(rt::make<VipOverlayVO>(VipOverlayState::NEW_TIER_STATE)));
        items.attachNotificationBody(item, std::move(presents));
    }
    // An item that has a body from an earlier check stays, too: the player hasn't seen those presents yet.
    for (StartupItem item : {StartupItem::COIN_COMPS, StartupItem::SLOT_COMPS, StartupItem::VIP_COMPS,
                             StartupItem::VIP_LEVEL_UP, StartupItem::MERGE_BONUS_COMP})
        if (!items.hasNotificationBody(item)) items.removeFromQueue(item);
}

}  // namespace kelo
