#pragma once
#include "features/vip/VipPictures.hpp"
#include "model/player/VipTiers.hpp"
#include "shell/growl/GrowlView.hpp"

namespace kelo {

enum class PlusModeGrowlType { ACTIVATED, FIVE_MINS_REMAINING };

// Shows how much time is left of plus mode and what it adds to the player's tier. It points at the plus mark of the
// profile bar, or warns that five minutes are left.
class PlusModeGrowlView final : public BaseSlotsGrowlView {
public:
    struct Facts {
        Ref<VipTierModel> tier;
        int days;  // whole days that are left
        std::string timeLeft;
    };
    PlusModeGrowlView(const CompatibleAssetsManager& assets, PlusModeGrowlType growlType, Facts facts)
        : BaseSlotsGrowlView(assets, growlType == PlusModeGrowlType::FIVE_MINS_REMAINING),
          _growlType(growlType),
          _facts(std::move(facts)) {}
    void init() override;
    void placeWithin(const rt::Rect& area) override;

    rt::Signal<> sigCloseGrowlOpenCoinCart;

    // In a game, a tap on the reels beside the growl only closes it, and doesn't spin.
    void guardReels(bool isInGame) { _glass->setTouchable(isInGame); }

    rt::Rect reels;              // covers the reels of every game, but not their buttons
    int growlY = 0, arrowX = 0;  // arrowX is measured from the middle
    int titleY = 0, counterY = 0, boxesY = 0;
    int coinsInfoWidth = 0, othersInfoWidth = 0;
    FontStyle timeLeft_5Mins_FontStyle, leftOfVipFontStyle, coinPurchaseTitleStyle, coinPurchaseValueStyle,
        genericTitleStyle, genericValueStyle, getCoinsFontStyle;

private:
    rt::Ref<rt::Node> createBackground() override;
    void makeGlass();
    void addTitle();
    void addBoxes();
    rt::Ref<rt::Container> createBox(PlusModeBenefitType type, const char* title) const;

    const PlusModeGrowlType _growlType;
    const Facts _facts;
    rt::Ref<rt::Node> _glass;
};

void bindPlusGrowls(rt::Core& core);

}  // namespace kelo
