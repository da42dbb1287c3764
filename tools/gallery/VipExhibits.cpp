/*
 * Shows the tier overlay, the presents and the views of plus mode for one sample player. The tier
 * exhibits copy the shared GOLD facts, change what sets them apart and pass them to open, which
 * queues the view and then sets its flags. Presents are built by presents() and queued by
 * openPresents, and the plus views go through a second open that takes a finished view. Growls go
 * to the GrowlProxy, the rest to the OverlayProxy, and the core must hold both.
 */
#include "gallery/VipExhibits.hpp"

#include "common/utils/Dates.hpp"
#include "features/comps/CompOverlays.hpp"
#include "features/lobby/screen/OwnSlotOverlay.hpp"
#include "features/vip/PlusGrowl.hpp"
#include "features/vip/PlusOverlays.hpp"
#include "features/vip/VipOverlay.hpp"
#include "gallery/Machines.hpp"
#include "shell/overlay/OverlayProxy.hpp"

namespace gallery {

using namespace kelo;
using namespace rt;

namespace {

using Assets = CompatibleAssetsManager;

// Builds the tiers in rising order of points. The order matters, as the profiles below name a tier
// by its place in this list.
List<VipTierModel> tiers() {
    struct Tier {
        const char* name;
        unsigned points;
        const char *coins, *spin, *bonus, *plusCoins, *plusSpin, *plusBonus;
    };
    constexpr const char* NONE = "NO EXTRA";
    constexpr Tier TIERS[] = {{"BRONZE", 0, NONE, NONE, NONE, "x1.5", "x1.5", "x1.5"},
                              {"SILVER", 1000, "x1.1", "x1.1", NONE, "x1.6", "x1.5", "x1.5"},
                              {"GOLD", 2000, "x1.25", "x1.2", "x1.1", "x1.75", "x1.6", "x1.5"},
                              {"PLATINUM", 5000, "x1.4", "x1.35", "x1.2", "x1.9", "x1.8", "x1.6"},
                              {"SAPPHIRE", 9000, "x1.6", "x1.5", "x1.35", "x2.1", "x2", "x1.8"},
                              {"EMERALD", 15000, "x1.8", "x1.75", "x1.5", "x2.3", "x2.2", "x2"},
                              {"DIAMOND", 30000, "x2", "x2", "x1.75", "x2.5", "x2.5", "x2.2"}};
    List<VipTierModel> tiers;
    for (const Tier& tier : TIERS) {
        auto model = make<VipTierModel>();
        // The size before the push gives the ids 0 for BRONZE to 6 for DIAMOND, equal to the index
        // in the list.
        model->tierID = int(tiers.size());
        model->tierName = tier.name;
        model->qtp = tier.points;
        // Lists the multipliers without plus mode as text; the bonuses below hold the same values
        // together with those of plus mode.
        model->benefits = {{"", "Chip packages", tier.coins},
                           {"", "Daily bonus", tier.spin},
                           {"", "Hourly bonus", tier.bonus}};
        model->bonus(PlusModeBenefitType::COIN_PURCHASES) = {1, 1, tier.coins, tier.plusCoins};
        model->bonus(PlusModeBenefitType::DAILY_BONUS) = {1, 1, tier.spin, tier.plusSpin};
        model->bonus(PlusModeBenefitType::HOURLY_BONUS) = {1, 1, tier.bonus, tier.plusBonus};
        tiers.push_back(model);
    }
    return tiers;
}

// With 3260 points the player is between GOLD at 2000 and PLATINUM at 5000, 1740 short of it. This
// is built during static initialization, so tiers() must not rely on such objects in other source
// files.
const VipFacts GOLD{.tiers = tiers(), .profile = make<VipProfile>(2, "GOLD", 3260u), .balance = 128'450'000};

// An empty page leaves the choice of the first page to the view. The flags are set after the view
// has been queued.
void open(Core& core, const Assets& assets, const VipFacts& facts, std::optional<VipOverlayState> page) {
    auto view = make<BaseVipOverlayView>(assets, facts, page);
    core.proxy<OverlayProxy>().addOverlay(
        make<BaseSlotsOverlayMediator>(BaseSlotsOverlayMediator::uniqueMediatorName(), view));
    view->updateFlags({.isPlusActive = facts.hasPlus});
}

}  // namespace

void showTiers(Core& core, const Assets& assets) {
    open(core, assets, GOLD, {});
}

// DIAMOND, id 6, is the last tier and 41'000 is beyond its 30'000 points, so there is no next tier
// to show.
void showTopTier(Core& core, const Assets& assets) {
    VipFacts facts = GOLD;
    // Puts a new profile in place rather than changing the old one, which the copy shares with
    // GOLD through its Ref.
    facts.profile = make<VipProfile>(6, "DIAMOND", 41'000u);
    open(core, assets, facts, {});
}

void showBenefits(Core& core, const Assets& assets) {
    VipFacts facts = GOLD;
    facts.isPlusOffered = false;
    open(core, assets, facts, {});
}

void showPlusBenefits(Core& core, const Assets& assets) {
    VipFacts facts = GOLD;
    facts.hasPlus = true;
    open(core, assets, facts, {});
}

// 40 points are well below the 1000 of SILVER, as for a player who has just begun.
void showVipWelcome(Core& core, const Assets& assets) {
    VipFacts facts = GOLD;
    facts.profile = make<VipProfile>(0, "BRONZE", 40u);
    open(core, assets, facts, VipOverlayState::WELCOME_STATE);
}

// 5040 points are just past the 5000 at which PLATINUM begins.
void showNewTier(Core& core, const Assets& assets) {
    VipFacts facts = GOLD;
    facts.profile = make<VipProfile>(3, "PLATINUM", 5040u);
    open(core, assets, facts, VipOverlayState::NEW_TIER_STATE);
}

// Passes default facts instead of a copy of GOLD, to show the overlay without a player's data.
void showNoVipData(Core& core, const Assets& assets) {
    open(core, assets, {}, {});
}

// Takes up to three amounts, one for each message, and adds them up: 150, 500 and 75 make a total
// of 725.
static ShowCompOverlayVO presents(CompType type, std::initializer_list<double> amounts) {
    constexpr const char* MESSAGES[] = {"Thank you for your patience", "Happy anniversary!",
                                        "Weekend present"};
    ShowCompOverlayVO presents{.type = type, .comps = {}, .total = 0};
    for (double amount : amounts) {
        auto comp = make<CompVO>();
        // Uses the number of presents so far as the index, so it must run before the push: the
        // first present gets message 0.
        comp->Message = MESSAGES[presents.comps.size()];
        comp->Created = DateUtils::now();
        comp->Amount = amount;
        presents.comps.push_back(comp);
        presents.total += amount;
    }
    return presents;
}

// View is given explicitly by the caller and must be constructible from the assets and the
// presents.
template <class View>
static void openPresents(Core& core, const Assets& assets, const ShowCompOverlayVO& presents) {
    core.proxy<OverlayProxy>().addOverlay(
        make<ComplimentaryOverlayMediator>("presents", make<View>(assets, presents), nullptr, nullptr));
}

void showChipsPresent(Core& core, const Assets& assets) {
    openPresents<ComplimentaryCoinsOverlay>(core, assets,
                                            presents(CompType::COINS, {2'500'000, 10'000'000, 5'000'000}));
}

void showOnePresent(Core& core, const Assets& assets) {
    openPresents<ComplimentaryCoinsOverlay>(core, assets, presents(CompType::COINS, {2'500'000}));
}

void showPointsPresent(Core& core, const Assets& assets) {
    openPresents<ComplimentaryVipOverlay>(core, assets, presents(CompType::VIP_POINTS, {150, 500, 75}));
}

void showSlotPresent(Core& core, const Assets& assets) {
    auto machine = squareMachine("pearlreef");
    // Set before the view is made, so the name is in place when its constructor gets the machine.
    machine->slot->metaDataObject->skinName = "Pearl Reef";
    core.proxy<OverlayProxy>().addOverlay(make<BaseSlotsOverlayMediator>(
        BaseSlotsOverlayMediator::uniqueMediatorName(), make<CompingSlotOverlayView>(assets, machine)));
}

// ---- Plus mode

static void open(Core& core, const Ref<AbstractPlusOverlayView>& view) {
    core.proxy<OverlayProxy>().addOverlay(
        make<BaseSlotsOverlayMediator>(BaseSlotsOverlayMediator::uniqueMediatorName(), view));
}

void showPlusInfo(Core& core, const Assets& assets) {
    open(core, make<PlusModeInfoOverlayView>(assets, false));
}

void showPlusBoost(Core& core, const Assets& assets) {
    // Index 2 is the GOLD tier, whose coin multiplier in plus mode is x1.75, the text that
    // showPlusReminder passes.
    open(core, make<PlusModeBoostBenefitsOverlayView>(assets, GOLD.tiers[2], false));
}

void showPlusEnded(Core& core, const Assets& assets) {
    open(core, make<PlusModeHasEndedOverlayView>(assets, false));
}

void showPlusRunningOut(Core& core, const Assets& assets) {
    // 20540 seconds are 5 hours, 42 minutes and 20 seconds.
    constexpr Ms LEFT = 20540_s;
    open(core, make<RunningOutOfPlusOverlayView>(assets, LEFT, true));
}

void showPlusReminder(Core& core, const Assets& assets) {
    open(core, make<PlusModeMultiplierOverlayView>(assets, "x1.75", true));
}

void showTellMeMore(Core& core, const Assets& assets) {
    open(core, make<TellMeMoreOverlayView>(assets, false));
}

static void openGrowl(Core& core, const Assets& assets, PlusModeGrowlType type, int days) {
    core.proxy<GrowlProxy>().addGrowl(make<BaseGrowlMediator>(make<PlusModeGrowlView>(
        assets, type, PlusModeGrowlView::Facts{GOLD.tiers[2], days, "6 DAYS LEFT OF VIP"})));
}

void showPlusGrowl(Core& core, const Assets& assets) {
    openGrowl(core, assets, PlusModeGrowlType::ACTIVATED, 5);
}

// Zero days go with a type that counts the last minutes.
void showPlusWarning(Core& core, const Assets& assets) {
    openGrowl(core, assets, PlusModeGrowlType::FIVE_MINS_REMAINING, 0);
}

}  // namespace gallery
