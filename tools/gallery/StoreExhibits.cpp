/*
 * Queues the coin store and the overlays that follow a purchase, filled with fixed sample data.
 * The store functions go through openStore, which gives a view its countdown, balance and
 * packages, queues it and returns it, so that a caller can then switch it to another state. The
 * last two functions build their own views and queue them the same way. The core must already hold
 * an OverlayProxy.
 */
#include "gallery/StoreExhibits.hpp"

#include "features/lobby/screen/OwnSlotOverlay.hpp"
#include "features/store/CoinStore.hpp"
#include "features/store/PurchaseComplete.hpp"
#include "gallery/Machines.hpp"
#include "model/locale/Locale.hpp"
#include "shell/overlay/OverlayProxy.hpp"

namespace gallery {

using namespace kelo;
using namespace rt;

namespace {

using Assets = CompatibleAssetsManager;

// Gives the standing before and after a purchase. The figures are fixed, not worked out from a
// package: 1450 points become 1470 within tier 2, or 1950 in tier 3.
VipInfo standing(bool isLifted) {
    auto now = make<VipProfile>(2, "GOLD", 1450u);
    return {now, isLifted ? make<VipProfile>(3, "PLATINUM", 1950u) : make<VipProfile>(2, "GOLD", 1470u)};
}

// The multiplier scales the coins alone into tierTotalQuantity and the bonus stays apart: 12'000
// coins at 1.25 give 15'000.
Ref<PurchaseOffer> offer(double multiplier) {
    struct Package {
        int coins, bonus, points;
        double price, before;
    };
    constexpr Package PACKAGES[] = {{12'000, 0, 20, 1.99, 1.99},
                                    {35'000, 0, 50, 4.99, 4.99},
                                    {100'000, 20'000, 100, 9.99, 9.99},
                                    {300'000, 100'000, 200, 19.99, 29.99},
                                    {750'000, 250'000, 500, 49.99, 49.99}};
    // std::to_string writes six decimals and the cut keeps two: 4.99 becomes "4.990000", then
    // "4.99", while 19.99 needs five characters. This holds for prices below 100.
    auto text = [](double price) { return "$" + std::to_string(price).substr(0, price < 10 ? 4 : 5); };
    List<IPurchasableItem> items;
    for (const auto& [coins, bonus, points, price, before] : PACKAGES) {
        auto item = make<IPurchasableItem>();
        item->quantity = coins;
        item->bonus = bonus;
        item->tierTotalQuantity = coins * multiplier;
        item->vipTierPointsAwardForPurchase = points;
        // The points pick out the rows here: 500 is the last package and 100 the third, so new
        // points in the table move these marks too.
        item->willTriggerPlus = points == 500;
        item->mostPopular = points == 100;
        // Reads willTriggerPlus, so it has to follow the line that sets it.
        item->vipInfo = standing(item->willTriggerPlus);
        item->nominalValue = 100 * price;
        item->defaultNominalValue = 100 * before;
        item->nominalValueAsString = text(price);
        item->defaultNominalValueAsString = text(before);
        item->currencyFormat = "USD";
        items.push_back(item);
    }
    return make<PurchaseOffer>("Coins", std::move(items));
}

Ref<PaymentOverlayView> openStore(Core& core, const Assets& assets, const StoreVisitor& visitor,
                                  Ms untilBonus) {
    auto view = make<PaymentOverlayView>(assets, true);
    auto counter = make<BonusCounterModel>();
    counter->countDown(untilBonus);
    view->bonusComponent->setBonusCounterModel(counter);
    view->bonusComponent->setAllocation(2'500'000, "HOURLY BONUS", "BONUS");
    if (view->balanceComponent) view->balanceComponent->update(125'430'000, false);
    // isPlusOn picks the number that scales the coins, while visitor.multiplier is a separate
    // text; callers must keep the two in step.
    view->showOffers(*offer(visitor.isPlusOn ? 1.75 : 1.25), visitor);
    core.proxy<OverlayProxy>().addOverlay(
        make<BaseSlotsOverlayMediator>(BaseSlotsOverlayMediator::uniqueMediatorName(), view));
    return view;
}

const StoreVisitor GOLD{.tierName = "GOLD", .multiplier = "x1.25", .hasPlusFeature = true};

}  // namespace

void showStore(Core& core, const Assets& assets) {
    openStore(core, assets, GOLD, 5076_s);
}

// Works on a copy, as GOLD is const and shared. The text x1.75 agrees with the factor that
// openStore takes once isPlusOn is set, so 12'000 coins give 21'000.
void showPlusStore(Core& core, const Assets& assets) {
    StoreVisitor visitor = GOLD;
    visitor.multiplier = "x1.75";
    visitor.isPlusOn = true;
    visitor.plusDays = 5;
    visitor.plusTime = "6 DAYS LEFT OF VIP";
    openStore(core, assets, visitor, 5076_s);
}

// A countdown of zero leaves no wait for the bonus to which the arrow belongs.
void showBonusInStore(Core& core, const Assets& assets) {
    openStore(core, assets, GOLD, 0_s)->showCollectTipArrow();
}

void showNoOffers(Core& core, const Assets& assets) {
    openStore(core, assets, GOLD, 0_s)->noOffersAvailable();
}

void showNoChips(Core& core, const Assets& assets) {
    openStore(core, assets, GOLD, 5076_s)->showNotEnoughCoinsMessage(true);
}

void showProcessing(Core& core, const Assets& assets) {
    openStore(core, assets, GOLD, 5076_s)->processingPayment();
}

void showPurchase(Core& core, const Assets& assets) {
    List<VipTierModel> tiers;
    for (const auto& [name, points, multiplier] : {std::tuple{"BRONZE", 0u, "NO EXTRA"},
                                                   {"SILVER", 100u, "x1.1"},
                                                   {"GOLD", 500u, "x1.25"},
                                                   {"PLATINUM", 1500u, "x1.4"},
                                                   {"SAPPHIRE", 4000u, "x1.5"}}) {
        auto tier = make<VipTierModel>();
        // The size before the push makes the ids run from 0, so GOLD gets 2 and PLATINUM 3, the
        // numbers that standing() uses.
        tier->tierID = int(tiers.size());
        tier->tierName = name;
        tier->qtp = points;
        tier->bonus(PlusModeBenefitType::COIN_PURCHASES) = {1, 2, multiplier, "x1.9"};
        tiers.push_back(tier);
    }
    // Both refer into models that the list owns, so tiers must live until the boxes below are
    // made.
    const TierBonus &now = tiers[2]->bonus(PlusModeBenefitType::COIN_PURCHASES),
                    &next = tiers[3]->bonus(PlusModeBenefitType::COIN_PURCHASES);
    using Boxes = std::vector<Ref<RewardBox>>;
    const VipInfo rise = standing(true);
    Boxes bonuses{make<VipPointsRenderer>(assets, rise, tiers, true, true)};
    // The three boxes share one pair of bonuses, because COIN_PURCHASES is the one benefit filled
    // in above.
    for (auto benefit : {PlusModeBenefitType::COIN_PURCHASES, PlusModeBenefitType::DAILY_BONUS,
                         PlusModeBenefitType::HOURLY_BONUS})
        bonuses.push_back(make<BonusRenderer>(assets, benefit, now, next, true));
    const BasePaymentCompleteOverlayView::Screens screens{
        make<PurchaseScreen>(
            assets, PurchaseScreen::PACKAGE,
            Boxes{make<CoinsRenderer>(assets, 93'750'000), make<VipPointsRenderer>(assets, rise, tiers),
                  make<VipPlusRenderer>(assets)}),
        make<PurchaseScreen>(assets, PurchaseScreen::WELCOME,
                             Boxes{make<VipPointsRenderer>(assets, rise, tiers, true),
                                   make<VipWelcomeRenderer>(assets, "PLATINUM")}),
        make<PurchaseScreen>(assets, PurchaseScreen::TIER_BENEFITS, bonuses)};
    core.proxy<OverlayProxy>().addOverlay(make<PaymentCompleteOverlayMediator>(
        make<BasePaymentCompleteOverlayView>(assets, screens), std::vector<Ref<WithheldCoins>>()));
}

void showBoughtSlot(Core& core, const Assets& assets) {
    auto view = make<SlotPurchaseCompleteOverlayView>(
        assets,
        Message{.title = kelo::gettext("slotpurchased.title"),
                .text = kelo::gettext("slotpurchased.description"),
                .action = kelo::gettext("compSlot.ctaText")},
        squareMachine("pearlreef"), SlotPurchaseCompleteOverlayView::Reward{"GOLD", 50});
    core.proxy<OverlayProxy>().addOverlay(
        make<BaseSlotsOverlayMediator>(BaseSlotsOverlayMediator::uniqueMediatorName(), view));
}

}  // namespace gallery
