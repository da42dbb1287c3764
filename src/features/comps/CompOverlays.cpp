#include "features/comps/CompOverlays.hpp"

#include <algorithm>
#include <cmath>

#include "common/notes/PlayerNotes.hpp"
#include "common/utils/Dates.hpp"
#include "common/utils/Numbers.hpp"
#include "model/locale/Locale.hpp"
#include "runtime/display/ScrollView.hpp"
#include "runtime/display/Tween.hpp"
#include "shell/screen/AssetsManagerProxy.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;
using Id = TextureId;

// ---- ComplimentaryOverlay

SKINNABLE(ComplimentaryOverlay, BaseSlotsOverlayView,
          "com.kelo.mobile.slots.nox.view.overlay.comps::ComplimentaryCoinsOverlay", panelBox, listBox,
          totalBox, rowHeight, rowGap, amountSize, totalLabelX, totalIconX, totalX, collectMiddle, titleStyle,
          dateStyle, amountStyle, totalLabelStyle, totalStyle);

void ComplimentaryOverlay::init() {
    applyComponentSkin(*this);
    giveRoom();
    BaseSlotsOverlayView::init();
    fillScreen();
    if (closeButton) closeButton->setX(closeButton->x() + _background->x());
    setVisible(false);
    addPanels();
    auto list = add(make<ScrollView>(Size{listBox.width, listBox.height}, Axis::y));
    list->setPosition({listBox.x, listBox.y});
    for (const Ref<CompVO>& comp : presents.comps) list->content().add(*_rows.emplace_back(createRow(*comp)));
    list->lineUp(rowGap);
    addTotal();
    for (const auto& button : {closeButton, actionButton})
        if (button) add(*button);  // above the panels
}

// With few rows the list needs less room, so the panel shrinks and the large present above it grows.
void ComplimentaryOverlay::giveRoom() {
    const double row = rowHeight + rowGap, rows = std::floor((listBox.height + rowGap) / row),
                 free = std::max(rows - double(presents.comps.size()), 0.) * row, part = std::floor(free / 2);
    _growth = (panelBox.y + part) / panelBox.y;
    panelBox.y += part;
    listBox.y += part;
    listBox.height -= part;
    if (panelBox.height == 0) {  // the panel reaches the screen's lower edge
        listBox.y += std::floor(part / 2);
        return;
    }
    panelBox.height -= 2 * part;
    listBox.height -= part;
    totalBox.y -= part;
    collectMiddle.y -= part;
}

Ref<Container> ComplimentaryOverlay::createBackground() {
    constexpr std::uint32_t DUSK = 0x2E0A10;
    auto background = make<Container>();
    background->add(make<Image>(stageDimensions, DUSK));
    return background;
}

Ref<CompatibleButton> ComplimentaryOverlay::createActionButton() {
    auto button = getScalableButton(actionButtonStyle, gettext("compVip.collect"));
    centre(*button, {0, 0, 2 * collectMiddle.x, 2 * collectMiddle.y});
    return button;
}

Ref<Container> ComplimentaryOverlay::createRow(const CompVO& comp) const {
    constexpr double MARGIN = 22, EDGE = 11, ICON = 78, TITLE = 0.6;  // of the height
    const double width = listBox.width, height = rowHeight, left = width - EDGE - amountSize.x;
    auto row = make<Container>();
    row->add(getPanel(darkBox(), {width, height}));
    auto write = [&](const Rect& area, const FontStyle& style, std::string_view text) {
        auto field = row->add(make<Text>(Size{area.width, area.height}, style, text));
        field->setAutoScale(true);
        field->setPosition({area.x, area.y});
    };
    write({MARGIN, 4, left - 2 * MARGIN, TITLE * height}, titleStyle, comp.Message);
    write({MARGIN, TITLE * height - 4, left - 2 * MARGIN, (1 - TITLE) * height}, dateStyle,
          comp.Created.isNone() ? "" : DateUtils::format("d/m/Y", comp.Created));
    const TiledSkin plate{.ids = {Id::COMP_COINS_COUNTER_LEFT_001, Id::COMP_COINS_COUNTER_MIDDLE_001},
                          .flipLeftToRight = true};
    const Rect amount{left, std::floor((height - amountSize.y) / 2), amountSize.x, amountSize.y};
    row->add(getPanel(plate, {amount.width, amount.height}))->setPosition({amount.x, amount.y});
    auto icon = row->add(createIcon(false));
    centre(*icon, {amount.x, amount.y, ICON, amount.height});
    write({amount.x + ICON, amount.y, amount.width - ICON - EDGE, amount.height}, amountStyle,
          format(double(comp.Amount)));
    return row;
}

void ComplimentaryOverlay::addTotal() {
    auto place = [&](const Ref<Node>& part, double middle) {
        add(*part);
        part->setTouchable(false);
        centre(*part, {0, totalBox.y, 2 * middle, totalBox.height});
    };
    const double height = totalBox.height;
    place(make<Text>(Size{160, height}, totalLabelStyle, gettext("compVip.total")), totalLabelX);
    place(createIcon(true), totalIconX);
    _total = make<Text>(Size{260, height}, totalStyle, format(presents.total));
    _total->setAutoScale(true);
    place(_total, totalX);
}

// The present appears first, then what is in it, row by row. Meanwhile the total counts up.
void ComplimentaryOverlay::appear(const Texture& backdrop) {
    static constexpr Ms FADE = 250_ms, APART = 80_ms, COUNT = 600_ms;
    if (backdrop) {
        auto picture = _background->add(make<Image>(backdrop));  // has room on both sides for wide screens
        picture->setScale(_growth);
        picture->setY(_growth * (stageDimensions.height - backdrop.height()) / 2);
        centreX(*picture, {0, 0, stageDimensions.width, 0});
        _background->setClip(Rect{0, 0, stageDimensions.width, stageDimensions.height});
    }
    setAlpha(0);
    fade(*this, 1, FADE);
    Ms delay = FADE;
    for (const Ref<Container>& row : _rows) {
        row->setAlpha(0);
        fade(*row, 1, FADE).delay(delay);
        delay += APART;
    }
    const std::string total = _total->text();
    rt::count(*_total, 0, presents.total, COUNT, [this](double amount) { return format(amount); });
}

Tween* ComplimentaryOverlay::hide() {
    return &fade(*this, 0, 250_ms);
}

// ---- Coins

static ShowCompOverlayVO lastOneFirst(ShowCompOverlayVO presents) {
    std::reverse(presents.comps.begin(), presents.comps.end());
    return presents;
}

SKINNABLE(ComplimentaryCoinsOverlay, ComplimentaryOverlay,
          "com.kelo.mobile.slots.nox.view.overlay.comps::ComplimentaryCoinsOverlay");

ComplimentaryCoinsOverlay::ComplimentaryCoinsOverlay(const CompatibleAssetsManager& assets,
                                                     ShowCompOverlayVO presents)
    : ComplimentaryOverlay(assets, lastOneFirst(std::move(presents))) {}

void ComplimentaryCoinsOverlay::addPanels() {
    const TiledSkin frame{
        .ids = {Id::COMP_FRAME_LEFT_001, Id::COMP_FRAME_MIDDLE_001, "", Id::COMP_FRAME_LEFT_002,
                Id::COMP_FRAME_MIDDLE_002, "", Id::COMP_FRAME_LEFT_003, Id::COMP_FRAME_MIDDLE_003},
        .flipLeftToRight = true};
    const TiledSkin total{.ids = {Id::COMP_TOTAL_COUNTER_LEFT, Id::COMP_TOTAL_COUNTER_MIDDLE},
                          .flipLeftToRight = true};
    add(getPanel(frame, {panelBox.width, panelBox.height}))->setPosition({panelBox.x, panelBox.y});
    add(getPanel(total, {totalBox.width, totalBox.height}))->setPosition({totalBox.x, totalBox.y});
}

Ref<Node> ComplimentaryCoinsOverlay::createIcon(bool isLarge) const {
    auto coin = getImage(Id::COMP_SMALL_COIN);
    coin->setScale(isLarge ? 1.5 : 1.15);
    return coin;
}

std::string ComplimentaryCoinsOverlay::format(double amount) const {
    return formatCoins(amount);
}

// ---- VIP points

SKINNABLE(ComplimentaryVipOverlay, ComplimentaryOverlay,
          "com.kelo.mobile.slots.nox.view.overlay.comps::ComplimentaryVipOverlay");

void ComplimentaryVipOverlay::addPanels() {
    constexpr std::uint32_t TOP = 0x7C2029, FOOT = 0x2E0A10, RED_LIGHT = 0xFF5A3C, RED = 0xD30005,
                            RED_DEEP = 0x8A0A14, GOLD = 0xFFC500, GOLD_EDGE = 0x7A3A00;
    auto fill = [&](double y, double height, std::uint32_t above, std::uint32_t below) {
        auto band = add(make<Image>(Size{stageDimensions.width, height}, above));
        band->setCorner(Corner::bottomLeft, below);
        band->setCorner(Corner::bottomRight, below);
        band->setPosition({_background->x(), y});
    };
    auto rule = [&](double y) {
        fill(y - 4, 8, GOLD_EDGE, GOLD_EDGE);
        fill(y - 3, 5, GOLD, GOLD);
    };
    fill(panelBox.y, totalBox.y - panelBox.y, TOP, FOOT);
    fill(totalBox.y, totalBox.height / 2, RED_LIGHT, RED);
    fill(totalBox.y + totalBox.height / 2, totalBox.height / 2, RED, RED_DEEP);
    rule(panelBox.y);
    rule(totalBox.y);
    const TiledSkin plate{.ids = {Id::COMP_VIP_COINS_COUNTER_LEFT, Id::COMP_VIP_COINS_COUNTER_MIDDLE},
                          .flipLeftToRight = true};
    auto box = add(getPanel(plate, {panelBox.width, 0}));
    centreY(*box, totalBox);
    box->setX(panelBox.x);
}

Ref<Node> ComplimentaryVipOverlay::createIcon(bool isLarge) const {
    auto card = getImage(Id::COMP_BIG_LOGO);
    if (!isLarge) card->setScale(0.7);
    return card;
}

std::string ComplimentaryVipOverlay::format(double amount) const {
    return formatNumber(amount);
}

// ---- Their mediator

void ComplimentaryOverlayMediator::onRegister() {
    BaseSlotsOverlayMediator::onRegister();
    _pictures->enqueue(core().proxy<MobileAssetsManagerProxy>().embeddedAssets / "comps");
    _pictures->load(this, [this](double progress) {
        if (progress == 1) _view->appear(_pictures->texture(_view->backdropId()));
    });
}

void ComplimentaryOverlayMediator::onRemove() {
    BaseSlotsOverlayMediator::onRemove();
    _pictures->close();
    _coins = nullptr;
    _startupItem = nullptr;
}

void ComplimentaryOverlayMediator::onSigAction() {
    if (const auto coins = std::exchange(_coins, nullptr))
        send(NotesAnimation::DO_COINS_TO_BALANCE, {_view->globalAnimationPosition(), coins->coins, coins});
    BaseSlotsOverlayMediator::onSigAction();
}

}  // namespace kelo
