#pragma once
#include "features/vip/VipPictures.hpp"
#include "model/player/VipTiers.hpp"
#include "shell/growl/GrowlView.hpp"

namespace kelo {

enum class PlusModeGrowlType { ACTIVATED, FIVE_MINS_REMAINING };

// How long plus mode still lasts, and what it adds to the player's tier. It hangs from the plus mark, or warns.
class PlusModeGrowlView final : public BaseSlotsGrowlView {
public:
    struct Facts {
        Ref<VipTierModel> tier;
        int days;  // whole ones
        std::string timeLeft;
    };
    PlusModeGrowlView(const CompatibleAssetsManager& assets, PlusModeGrowlType growlType, Facts facts)
        : BaseSlotsGrowlView(assets, growlType == PlusModeGrowlType::FIVE_MINS_REMAINING),
          _growlType(growlType),
          _facts(std::move(facts)) {}
    void init() override;
    void placeWithin(const rt::Rect& area) override;

    rt::Signal<> sigCloseGrowlOpenCoinCart;

    int growlY = 0, arrowX = 0;  // the arrow from the middle
    int titleY = 0, counterY = 0, boxesY = 0;
    int coinsInfoWidth = 0, othersInfoWidth = 0;
    FontStyle timeLeft_5Mins_FontStyle, leftOfVipFontStyle, coinPurchaseTitleStyle, coinPurchaseValueStyle,
        genericTitleStyle, genericValueStyle, getCoinsFontStyle;

private:
    rt::Ref<rt::Node> createBackground() override;
    void addTitle();
    void addBoxes();
    rt::Ref<rt::Container> createBox(PlusModeBenefitType type, const char* title) const;

    const PlusModeGrowlType _growlType;
    const Facts _facts;
};

void bindPlusGrowls(rt::Core& core);

}  // namespace kelo
