#pragma once
#include "model/offers/Offers.hpp"
#include "shell/skin/ComponentSkins.hpp"
#include "shell/widgets/BaseComponent.hpp"

// The offers of the coin store: a row for each package of coins, and a column across the rows with the multiplier of
// the player's tier.

namespace kelo {

// What the offers show about the player who looks at them.
struct StoreVisitor {
    std::string tierName = "BRONZE";
    std::string multiplier = "?";  // the tier's, for all packages
    bool hasPlusFeature = false, isPlusOn = false;
    bool wantsPlus = false;  // has come for a package that brings plus mode
    int plusDays = 0;        // whole days that are left
    std::string plusTime = {};
};

class CoinOfferItem final : public BaseComponent, public Skinned {
public:
    CoinOfferItem(const CompatibleAssetsManager& assets, Ref<IPurchasableItem> item,
                  const StoreVisitor& visitor, bool isBest, double room)  // room: the greatest height
        : BaseComponent(assets), item(std::move(item)), _visitor(visitor), _isBest(isBest), _room(room) {}
    void init() override;
    rt::Rect localBounds() const override { return {0, 0, rowSize.x, rowSize.y}; }
    void keepPressed() { _button->setSelected(true); }  // while it is being bought

    const Ref<IPurchasableItem> item;
    rt::Signal<CoinOfferItem&> sigSelected;  // by a tap anywhere on the row

    rt::Point rowSize;
    // These are middles, except for quantityX, which is a left edge.
    int coinX = 0, quantityX = 0, extraX = 0, equalsX = 0, percentageOffX = 0;
    rt::Rect totalColumn, priceColumn;  // only x and width are used
    FontStyle baseQuantityStyle, totalQuantityStyle, nominalValueStyle, oldValueStyle, pointsStyle;
    FontStyle extraStyle, percentageOffStyle, tagStyle;
    ButtonStyle buyButton, buyPlusButton;

private:
    void fitInto(double room);
    void addQuantity();
    void addTotal();
    void addPrice();
    void addBuyButton();
    void addRibbon(const char* id, double middle, const std::string& value, const char* label,
                   const FontStyle& style);

    const StoreVisitor _visitor;
    const bool _isBest;
    const double _room;
    Ref<CompatibleButton> _button;
};

class MultiplierColumn final : public BaseComponent, public Skinned {
public:
    // `rows` has the vertical middles of the offers, in the column's coordinates.
    MultiplierColumn(const CompatibleAssetsManager& assets, const StoreVisitor& visitor,
                     std::vector<double> rows)
        : BaseComponent(assets), _visitor(visitor), _rows(std::move(rows)) {}
    void init() override;

    FontStyle multiplierFont, multiplierPlusFont, tierNameFont, tooltipFont;
    rt::Point vipTierIconPosition, helpPosition;
    rt::Rect tierNameArea, tooltipArea;
    double vipTierIconScale = 1;
    int footHeight = 0;  // below the last row

private:
    void showHelp();

    const StoreVisitor _visitor;
    const std::vector<double> _rows;
    Ref<rt::Container> _tooltip;
    rt::Id _end = 0;  // the timer that hides the tooltip
};

}  // namespace kelo
