#include "features/vip/VipBenefits.hpp"

#include "common/utils/Text.hpp"
#include "features/vip/VipUtils.hpp"
#include "model/locale/Locale.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;
using Id = TextureId;

constexpr std::string_view NONE = "NO EXTRA";

static bool isNone(std::string_view value) {
    return StringTools::toUpperCase(value) == NONE;
}

// ---- VipDataGrid

SKINNABLE(VipDataGrid, Skinned, "com.kelo.mobile.slots.nox.view.vip::VipDataGrid", labelSize, cellSize, gap,
          headerHeight, firstHeaderStyle, firstBodyStyle, otherHeaderStyle, ownHeaderStyle, otherBodyStyle,
          ownBodyStyle, nonExtraStyle);

void VipDataGrid::init() {
    applyComponentSkin(*this);
    if (_first >= _facts.tiers.size()) return;
    const auto& benefits = _facts.tiers[_first]->benefits;  // all tiers list the same benefits
    const Rect header{0, 0, labelSize.x, double(headerHeight)};
    addHeaderCell(header, false);
    write(header, firstHeaderStyle, "BENEFITS");
    for (std::size_t row = 0; row < benefits.size(); ++row)
        addLabel(row, {0, rowY(row), labelSize.x, labelSize.y},
                 StringTools::toUpperCase(benefits[row].displayName));
    const std::size_t end = std::min(_first + _count, _facts.tiers.size()), own = _facts.position();
    auto add = [&](std::size_t i) {
        addColumn(
            {*_facts.tiers[i], labelSize.x + gap.x + double(i - _first) * (cellSize.x + gap.x), i == own});
    };
    for (std::size_t i = _first; i < end; ++i)
        if (i != own) add(i);
    if (own >= _first && own < end) add(own);  // last, because its frame overlaps the neighbours
}

void VipDataGrid::addColumn(const Column& column) {
    constexpr double LARGER = 1.24, LOWER = 8;  // LOWER: how far the cards reach into the header
    const auto& benefits = column.tier.benefits;
    const Rect header{column.x, 0, cellSize.x, double(headerHeight)};
    if (column.isOwn) addFrame({column.x, 0, cellSize.x, rowY(benefits.size()) - gap.y});
    addHeaderCell(header, column.isOwn);
    write({header.x, header.y + LOWER, header.width, header.height - LOWER},
          column.isOwn ? ownHeaderStyle : otherHeaderStyle, StringTools::toUpperCase(column.tier.tierName));
    for (std::size_t row = 0; row < benefits.size(); ++row)
        addValue(column, row, {column.x, rowY(row), cellSize.x, cellSize.y}, benefits[row].displayValue);
    auto card = add(make<VipTierIcon>(_assets, column.tier.tierName, VipTierIcon::MEDIUM));
    card->setTouchable(false);
    if (column.isOwn) card->setScale(LARGER);
    centreX(*card, header);
    card->setY(LOWER - card->height());
}

void VipDataGrid::addCell(const Rect& area, double alpha) {
    const TiledSkin skin{.ids = {Id::VIP_GRID_CELL_LEFT, Id::VIP_GRID_CELL_MIDDLE}, .flipLeftToRight = true};
    auto cell = add(getPanel(skin, {area.width, area.height}));
    cell->setPosition({area.x, area.y});
    cell->setAlpha(alpha);
}

void VipDataGrid::addHeaderCell(const Rect& area, bool isOwn) {
    if (!isOwn) addCell(area);
}

void VipDataGrid::addLabel(std::size_t, const Rect& area, std::string_view text) {
    addCell(area);
    write(area, firstBodyStyle, text);
}

// Frames the column of the player's tier. The background has the colour of the tier's metal; the frame has no middle,
// so that the background stays visible.
void VipDataGrid::addFrame(const Rect& column) {
    constexpr double RIM = 8, INSET = 4;
    const TiledSkin skin{.ids = {Id::VIP_GRID_FRAME_LEFT_001, Id::VIP_GRID_FRAME_MIDDLE_001, "",
                                 Id::VIP_GRID_FRAME_LEFT_002, Id::VIP_GRID_FRAME_MIDDLE_002, "",
                                 Id::VIP_GRID_FRAME_LEFT_003, Id::VIP_GRID_FRAME_MIDDLE_003},
                         .flipLeftToRight = true};
    const Rect area{column.x - RIM, column.y - RIM, column.width + 2 * RIM, column.height + 2 * RIM};
    auto metal =
        add(getImage(VipUtils::tierPicture(_assets, Id::VIP_HIGHLIGHT_002, _facts.profile->tierName)));
    metal->setPosition({area.x + INSET, area.y + INSET});
    metal->setWidth(area.width - 2 * INSET);
    metal->setHeight(area.height - 2 * INSET);
    add(getPanel(skin, {area.width, area.height}))->setPosition({area.x, area.y});
}

void VipDataGrid::addValue(const Column& column, std::size_t, const Rect& area, std::string_view text) {
    constexpr double MARGIN = 12, LINE = 2;
    if (column.isOwn) {
        auto line = add(make<Image>(Size{area.width - 2 * MARGIN, LINE}, ownBodyStyle.colour));
        line->setPosition({area.x + MARGIN, area.y - LINE});
        line->setAlpha(0.6);
    } else {
        addCell(area);
    }
    const FontStyle& own = column.isOwn ? ownBodyStyle : otherBodyStyle;
    if (!isNone(text)) return write(area, own, text);
    FontStyle small = nonExtraStyle;
    if (column.isOwn) small.colour = own.colour;
    write({area.x + MARGIN, area.y, area.width - 2 * MARGIN, area.height}, small, text);
}

void VipDataGrid::write(const Rect& area, const FontStyle& style, std::string_view text) {
    constexpr double MARGIN = 6;
    addText({area.x + MARGIN, area.y, area.width - 2 * MARGIN, area.height}, style, text);
}

// ---- PlusModeVipDataGrid

SKINNABLE(PlusModeVipDataGrid, VipDataGrid, "com.kelo.mobile.slots.nox.view.vip::PlusModeVipDataGrid",
          plusLabelSize, plusStyle, ownPlusStyle);

void PlusModeVipDataGrid::addHeaderCell(const Rect& area, bool isOwn) {
    if (isOwn && !_facts.hasPlus) return;
    auto cell = add(getImage(Id::PLUS_MODE_BENEFIT_SOLID_BG));
    cell->setPosition({area.x, area.y});
    cell->setWidth(area.width);
    cell->setHeight(area.height);
    if (!isOwn && area.x > 0) cell->setAlpha(0.7);
}

void PlusModeVipDataGrid::addLabel(std::size_t row, const Rect& area, std::string_view text) {
    constexpr double MARGIN = 16, HELP = 46;
    addCell(area);
    const Rect words{area.x + MARGIN / 2, area.y, area.width - 2 * MARGIN - HELP, area.height};
    write(words, firstBodyStyle, text);
    auto help = add(getButton({.up = Id::VIP_BENEFITS_HELP_BTN_OFF, .down = Id::VIP_BENEFITS_HELP_BTN_OVER}));
    help->setTouchSize({2 * HELP, area.height});
    help->name = "help " + std::to_string(row + 1);
    help->setX(area.right() - MARGIN - help->width());
    centreY(*help, area);
    help->sigClick.add(this, [this, row, area] {
        sigOnHelpClicked.dispatch(row, toStage({area.right(), area.y + area.height / 2}));
    });
}

void PlusModeVipDataGrid::addFrame(const Rect& column) {
    constexpr double RIM = 8;
    if (!_facts.hasPlus) return VipDataGrid::addFrame(column);
    add(getPanel(plusPanel(), {column.width + 2 * RIM, column.height + 2 * RIM}))
        ->setPosition({column.x - RIM, column.y - RIM});
}

void PlusModeVipDataGrid::addValue(const Column& column, std::size_t row, const Rect& area,
                                   std::string_view text) {
    constexpr double MARGIN = 10;
    if (column.isOwn)
        add(make<Image>(Size{area.width, area.height}))->setPosition({area.x, area.y});
    else
        addCell(area, 0.5);
    // The three bonuses that plus mode raises come first, in the order of PlusModeBenefitType.
    const bool hasPlusValue = row < 3;
    const double right = hasPlusValue ? plusLabelSize.x + MARGIN : 0;
    const Rect left{area.x, area.y, area.width - right, area.height};
    FontStyle style = isNone(text) ? nonExtraStyle : column.isOwn ? ownBodyStyle : otherBodyStyle;
    if (column.isOwn) style.colour = ownBodyStyle.colour;
    write(left, style, isNone(text) ? NONE : text);
    if (!hasPlusValue) return;

    const bool isLit = column.isOwn && _facts.hasPlus;
    const TiledSkin label{
        .ids = {Id::LABEL_PLUS_BG_TOP_LEFT, Id::LABEL_PLUS_BG_TOP_CENTRE, Id::LABEL_PLUS_BG_TOP_RIGHT}};
    const Size plusLabel{plusLabelSize.x, plusLabelSize.y};
    const Rect place{left.right(), area.y + std::floor((area.height - plusLabel.height) / 2), plusLabel.width,
                     plusLabel.height};
    auto box = add(getPanel(label, plusLabel));
    box->setPosition({place.x, place.y});
    if (!column.isOwn) box->setAlpha(0.8);
    auto mark = add(getImage(isLit ? Id::PLUS_ACTIVATED_ICON : Id::PLUS_ACTIVATED_ICON_TABLE));
    mark->setX(place.right() - mark->width() + 4);
    centreY(*mark, place);
    write({place.x, place.y, mark->x() - place.x, place.height}, isLit ? ownPlusStyle : plusStyle,
          column.tier.bonus(PlusModeBenefitType(row)).plusDisplay);
}

// ---- The pages

SKINNABLE(VipBenefitsContentView, BaseVipContentView,
          "com.kelo.mobile.slots.nox.view.vip::VipBenefitsContentView", gridBox);

void VipBenefitsContentView::init() {
    constexpr std::size_t COLUMNS = 6;
    BaseVipContentView::init();
    auto grid = add(make<VipDataGrid>(_assets, _facts, _facts.firstOf(COLUMNS), COLUMNS));
    grid->setScale(std::min(1., gridBox.height / grid->localBounds().bottom()));
    centreX(*grid, gridBox);
    grid->setY(gridBox.y);
}

SKINNABLE(PlusModeVipBenefitsContentView, BaseVipContentView,
          "com.kelo.mobile.slots.nox.view.vip::PlusModeVipBenefitsContentView", gridBox,
          tooltipBackgroundSize, tooltipStyle);

void PlusModeVipBenefitsContentView::init() {
    constexpr double ABOVE = 70;  // room for the cards above the grid
    BaseVipContentView::init();
    // The grid begins at the tier below the player's. If the player has the highest tier, it only shows that one.
    const std::size_t own = _facts.position(), count = _facts.tiers.size(),
                      first = own == 0 || own == count ? 0
                              : own + 1 == count       ? own
                                                       : own - 1;
    _scroll = add(make<ScrollView>(Size{gridBox.width, gridBox.height + ABOVE}, Axis::x));
    _scroll->setPosition({gridBox.x, gridBox.y - ABOVE});
    auto grid = _scroll->content().add(make<PlusModeVipDataGrid>(_assets, _facts, first, count));
    grid->setY(ABOVE);
    grid->setScale(std::min(1., gridBox.height / grid->localBounds().bottom()));
    _scroll->measure();
    _scroll->sigStarted.add(this, &PlusModeVipBenefitsContentView::closeTooltip);
    _taps = make<PointerTracker>(*_scroll);
    _taps->sigReleased.add(this, [this](Point at) {
        if (!dynamic_cast<Button*>(_scroll->hit(at))) closeTooltip();
    });
    grid->sigOnHelpClicked.add(this, &PlusModeVipBenefitsContentView::toggleTooltip);
}

void PlusModeVipBenefitsContentView::toggleTooltip(std::size_t benefit, Point onStage) {
    constexpr double MARGIN = 14;
    const bool wasItsOwn = _tooltip && _explained == benefit;
    closeTooltip();
    if (wasItsOwn) return;
    _explained = benefit;
    const Size size{tooltipBackgroundSize.x, tooltipBackgroundSize.y};
    const TiledSkin skin{
        .ids = {Id::PLUS_TOOLTIP_LEFT_01, Id::PLUS_TOOLTIP_MIDDLE_01, Id::PLUS_TOOLTIP_RIGHT_01,
                Id::PLUS_TOOLTIP_LEFT_02, Id::PLUS_TOOLTIP_MIDDLE_02, Id::PLUS_TOOLTIP_RIGHT_02,
                Id::PLUS_TOOLTIP_LEFT_03, Id::PLUS_TOOLTIP_MIDDLE_03, Id::PLUS_TOOLTIP_RIGHT_03}};
    _tooltip = add(make<Container>());
    _tooltip->setTouchable(false);
    _tooltip->add(getPanel(skin, size));
    constexpr double RIM = 4;
    auto pointer = _tooltip->add(getImage(Id::PLUS_GROWL_TOOLTIP_ARROW));
    pointer->setPivot({std::floor(pointer->width() / 2), pointer->height()});
    pointer->setRotation(-M_PI / 2);
    pointer->setScale(0.6);
    pointer->setPosition({RIM, size.height / 2});
    const std::size_t known = std::min<std::size_t>(benefit + 1, 4);  // all further benefits share a text
    auto text = _tooltip->add(make<Text>(Size{size.width - 2 * MARGIN, size.height}, tooltipStyle,
                                         gettext("vipPlusTooltip" + std::to_string(known))));
    text->setAutoScale(true);
    text->setX(MARGIN);
    const Point place = fromStage(onStage);
    _tooltip->setPosition({place.x + 8, std::floor(place.y - size.height / 2)});
}

void PlusModeVipBenefitsContentView::closeTooltip() {
    if (_tooltip) std::exchange(_tooltip, nullptr)->close();
}

}  // namespace kelo
