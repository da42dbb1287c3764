#include "features/store/CoinOffers.hpp"

#include "common/contracts/Device.hpp"
#include "common/utils/Numbers.hpp"
#include "common/utils/Text.hpp"
#include "features/vip/VipPictures.hpp"
#include "features/vip/VipUtils.hpp"
#include "model/locale/Locale.hpp"
#include "runtime/display/Tween.hpp"
#include "runtime/value/Number.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

using Id = TextureId;

// ---- A package

static std::string percentage(double part) {  // empty for NaN and infinity
    return std::isfinite(part) ? numberText(part) + "%" : "";
}

SKINNABLE(CoinOfferItem, Skinned, "com.kelo.mobile.slots.nox.view.payment::CoinOfferItem", rowSize, coinX,
          quantityX, extraX, equalsX, percentageOffX, totalColumn, priceColumn, baseQuantityStyle,
          totalQuantityStyle, nominalValueStyle, oldValueStyle, pointsStyle, extraStyle, percentageOffStyle,
          tagStyle, buyButton, buyPlusButton);

void CoinOfferItem::init() {
    applyComponentSkin(*this);
    fitInto(_room);
    name = item->sku;
    const bool isHighlit = _isBest || item->mostPopular;
    const char* colours = isHighlit ? "paymentVip.PaymentCoinOfferHighlight" : "paymentVip.PaymentCoinOffer";
    add(make<Image>(Size{rowSize.x, rowSize.y}, VipUtils::tierColour(colours, _visitor.tierName)));
    auto line = add(make<Image>(Size{rowSize.x, 2}, 0));
    line->setY(rowSize.y - line->height());
    line->setAlpha(0.3);

    addQuantity();
    addTotal();
    addPrice();
    addBuyButton();
    if (isHighlit) {
        constexpr double ACROSS = 0.33;  // the part of the tag above the row's edge
        auto tag = add(getImage(VipUtils::tierPicture(_assets, Id::BC2_HIGHLIGHT_TAG, _visitor.tierName)));
        tag->setPosition({coinX - 20., std::floor(-ACROSS * tag->height())});
        addText({tag->x() + 12, tag->y(), tag->width() - 28, tag->height() - 3}, tagStyle,
                gettext(_isBest ? "_PaymentOverlay_BestValue" : "_PaymentOverlay_MostPopular"));
    }
    onTap(*this, this, [this] { sigSelected.dispatch(*this); });
}

// A lower row has smaller parts, but the same columns.
void CoinOfferItem::fitInto(double room) {
    const double scale = std::min(1., room / rowSize.y);
    setScale(scale);
    rowSize.x /= scale;
    for (int* x : {&coinX, &quantityX, &extraX, &equalsX, &percentageOffX}) *x = int(*x / scale);
    for (Rect* column : {&totalColumn, &priceColumn}) {
        column->x /= scale;
        column->width /= scale;
    }
}

void CoinOfferItem::addQuantity() {
    const double base = item->quantity - item->bonus;
    auto coin = add(getImage(Id::BC2_ROW_EL_COIN_ICON_SMALL));
    coin->setX(std::floor(coinX - coin->width() / 2));
    centreY(*coin, localBounds());
    addText({double(quantityX), 0, extraX - quantityX - 40., rowSize.y}, baseQuantityStyle,
            formatNumber(base));
    if (item->bonus <= 0) return;
    const std::string extra = percentage(std::trunc(100. * item->bonus / base));
    if (!extra.empty()) addRibbon(Id::BC2_ROW_EL_BADGE_EXTRA, extraX, "+" + extra, "EXTRA", extraStyle);
}

// Adds a ribbon that shows a value above its label.
void CoinOfferItem::addRibbon(const char* id, double middle, const std::string& value, const char* label,
                              const FontStyle& style) {
    auto ribbon = add(getImage(id));
    ribbon->setX(std::floor(middle - ribbon->width() / 2));
    const double line = 0.31 * ribbon->height(), margin = 0.13 * ribbon->width();
    Rect area{ribbon->x() + margin, 0.08 * ribbon->height(), ribbon->width() - 2 * margin, line};
    for (const std::string& text : {value, std::string(label)}) {
        addText(area, style, text);
        area.y += line;
    }
}

void CoinOfferItem::addTotal() {
    constexpr double GAP = 8, MARGIN = 8, PLATE = 3;  // the plate's distance from the lower edge
    const Rect column{totalColumn.x, 0, totalColumn.width, rowSize.y};
    auto white = add(make<Image>(Size{column.width, column.height - 2}));
    white->setX(column.x);
    white->setAlpha(0.7);
    constexpr double SIGN = 40;
    FontStyle sign = oldValueStyle;
    sign.size = totalQuantityStyle.size;
    addText({equalsX - SIGN / 2, 0, SIGN, column.height}, sign, "=");

    const double points = item->vipTierPointsAwardForPurchase;
    const bool hasPoints = points > 0;
    const bool raisesTier = item->vipInfo.changesTier();
    auto plate =
        getImage(raisesTier ? Id::BC2_ROW_EL_REWARD_POINTS_BG_UPGRADE : Id::BC2_ROW_EL_REWARD_POINTS_BG);
    const double above = hasPoints ? column.height - plate->height() - PLATE : column.height;

    auto coin = add(getImage(Id::BC2_ROW_EL_COIN_ICON_LARGE));
    const double room = column.width - 2 * MARGIN - coin->width() - GAP;
    auto total = addText({0, 0, room, above}, totalQuantityStyle, formatNumber(item->tierTotalQuantity));
    const double width = total->textBounds().width;
    coin->setX(std::floor(column.x + (column.width - coin->width() - GAP - width) / 2));
    centreY(*coin, {0, 0, 0, above});
    total->setX(coin->x() + coin->width() + GAP);

    if (!hasPoints) return;
    add(*plate);
    centreX(*plate, column);
    plate->setY(column.height - plate->height() - PLATE);
    auto text = addText(plate->bounds(), pointsStyle, "");
    TextStyle amount = pointsStyle;
    if (!raisesTier) amount.colour = totalQuantityStyle.colour;
    text->setText({{"+" + formatNumber(points), amount}, {" VIP POINTS", pointsStyle}});
}

void CoinOfferItem::addPrice() {
    const std::string off =
        percentage(std::floor((1 - item->nominalValue / item->defaultNominalValue) * 100 + 0.5));
    const bool isReduced = item->nominalValue != item->defaultNominalValue && !off.empty();
    if (!isReduced) {
        constexpr double MARGIN = 10;
        addText({priceColumn.x + MARGIN, 0, priceColumn.width - 2 * MARGIN, rowSize.y}, nominalValueStyle,
                item->nominalValueAsString);
        return;
    }
    // UPPER and LOWER are parts of the row's height. SMALLER is relative to the size of a price that stands alone.
    constexpr double UPPER = 0.7, LOWER = 0.4, SMALLER = 0.9;
    addRibbon(Id::BC2_ROW_EL_BADGE_DISCOUNT, percentageOffX, off, "OFF", percentageOffStyle);
    const Rect area{priceColumn.x, 0, percentageOffX - priceColumn.x - 42, rowSize.y};
    FontStyle style = nominalValueStyle;
    style.size = std::floor(SMALLER * style.size);
    addText({area.x, 0, area.width, UPPER * area.height}, style, item->nominalValueAsString);
    addText({area.x, (1 - LOWER) * area.height - 8, area.width, LOWER * area.height}, oldValueStyle,
            "WAS\u00A0" + item->defaultNominalValueAsString);
}

// Covers the button's face with a fine pattern that moves up endlessly.
static void addSheen(Button& button, const Texture& pattern) {
    const Size tile = pattern.size();
    auto sheen = make<Container>();
    auto tiles = sheen->add(make<Image>(pattern));
    tiles->setTiles(int(std::ceil(button.width() / tile.width)),
                    int(std::ceil(button.height() / tile.height)) + 1);
    tween(*tiles, 4_s).to(Prop::y, -tile.height).ease(ease::linear).repeat(-1);
    button.addToFace(*sheen);
}

void CoinOfferItem::addBuyButton() {
    const bool bringsPlus = _visitor.hasPlusFeature && item->willTriggerPlus;
    _button = add(getScalableButton(bringsPlus ? buyPlusButton : buyButton, gettext("vip.base.buyCoins")));
    _button->setX(priceColumn.right());
    centreY(*_button, localBounds());
    if (!bringsPlus) return;
    _button->setIcon(getImage(Id::PLUS_BONUS_ICON_SMALL), Align::left, 16);
    addSheen(*_button, _assets.getTexture(Id::PLUS_PATTERN_TILE));
    if (!_visitor.wantsPlus) return;
    const Point middle{_button->width() / 2, _button->height() / 2};
    _button->setPivot(middle);
    _button->setPosition(_button->position() + middle);
    tween(*_button, 0.4_s).to(Prop::scale, 1.12).repeat(-1).yoyo();
}

// ---- The multiplier of the player's tier

SKINNABLE(MultiplierColumn, Skinned, "com.kelo.mobile.slots.nox.view.payment::MultiplierColumn",
          multiplierFont, multiplierPlusFont, tierNameFont, tooltipFont, vipTierIconPosition, helpPosition,
          tierNameArea, tooltipArea, footHeight, vipTierIconScale);

void MultiplierColumn::init() {
    applyComponentSkin(*this);
    auto column =
        add(getImage(_visitor.isPlusOn ? Id::PLUS_MULTIPLIER_COLUMN : Id::BC2_EE_MULTIPLIER_COLUMN));
    const double width = column->width();
    const bool isKnown = _visitor.multiplier != "?";
    auto card = add(make<VipTierIcon>(_assets, isKnown ? _visitor.tierName : "BRONZE", VipTierIcon::MEDIUM,
                                      _visitor.isPlusOn, _visitor.plusDays < 1));
    card->setPosition(vipTierIconPosition);
    card->setScale(vipTierIconScale);
    card->setTouchable(false);
    addText(tierNameArea, tierNameFont, isKnown ? _visitor.tierName : "?");
    constexpr double LINE = 60;
    constexpr std::uint32_t GOLD = 0xD98A00;
    for (std::size_t i = 0; i < _rows.size(); ++i) {
        addText({8, _rows[i] - LINE / 2, width - 16, LINE},
                _visitor.isPlusOn ? multiplierPlusFont : multiplierFont, _visitor.multiplier);
        if (i == 0) continue;
        auto border = add(make<Image>(Size{width - 24, 2}, GOLD));
        border->setPosition({12, std::floor((_rows[i - 1] + _rows[i]) / 2)});
        border->setAlpha(0.5);
    }
    if (!_rows.empty()) column->setHeight(_rows.back() + footHeight);

    auto help = add(getButton({.up = Id::BC2_EE_BTN_HELP, .down = Id::BC2_EE_BTN_HELP_OVER}));
    help->name = "help";
    help->setPosition(helpPosition);
    help->setTouchSize(phoneOrTablet(Size{88, 88}, Size{44, 44}));
    help->sigClick.add(this, &MultiplierColumn::showHelp);

    _tooltip = add(make<Container>());
    _tooltip->setPosition({tooltipArea.x, tooltipArea.y});
    _tooltip->setTouchable(false);
    _tooltip->add(getPanel({.ids = {Id::BC2_EE_HELP_TOOLTIP_BG_LEFT, Id::BC2_EE_HELP_TOOLTIP_BG_MIDDLE},
                            .flipLeftToRight = true},
                           {tooltipArea.width, tooltipArea.height}));
    constexpr double MARGIN = 12, RIM = 4;
    auto arrow = _tooltip->add(getImage(Id::BC2_EE_HELP_TOOLTIP_ARROW));
    const double middle = help->y() + help->height() / 2 - tooltipArea.y;
    arrow->setPosition({RIM - arrow->height(), middle + arrow->width() / 2});
    arrow->setRotation(-M_PI / 2);  // towards the button
    auto text = _tooltip->add(make<Text>(Size{tooltipArea.width - 2 * MARGIN, tooltipArea.height},
                                         tooltipFont, gettext("vip.paymentsToolTip")));
    text->setAutoScale(true);
    text->setX(MARGIN);
    _tooltip->setAlpha(0);
}

void MultiplierColumn::showHelp() {
    end(_end);
    fade(*_tooltip, 1, 0.15_s);
    _end = loop().after(this, 3.15_s, [this] { fade(*_tooltip, 0, 0.15_s); });
}

}  // namespace kelo
