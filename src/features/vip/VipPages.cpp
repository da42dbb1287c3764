#include "features/vip/VipPages.hpp"

#include "common/utils/Numbers.hpp"
#include "common/utils/Text.hpp"
#include "features/vip/VipBenefits.hpp"
#include "features/vip/VipUtils.hpp"
#include "model/locale/Locale.hpp"
#include "runtime/display/Markup.hpp"
#include "runtime/display/Tween.hpp"
#include "shell/overlay/OverlayBackgrounds.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;
using Id = TextureId;

constexpr std::uint32_t SHADE = 0x2E0A10;  // covers the end of a text that scrolls

std::size_t VipFacts::position() const {
    std::size_t position = 0;
    while (position < tiers.size() && tiers[position]->tierID != profile->tierID) ++position;
    return position;
}

// Begins with the lowest tier. If the player's would be close to the end then, it begins with that one, or earlier to fill
// the page.
std::size_t VipFacts::firstOf(std::size_t count) const {
    const std::size_t own = position();
    const bool isInFirst = own + 2 < count || own == tiers.size();
    return isInFirst || tiers.size() <= count ? 0 : std::min(own, tiers.size() - count);
}

// ---- BaseVipContentView

SKINNABLE(BaseVipContentView, Skinned, "com.kelo.mobile.slots.nox.view.vip::BaseVipContentView", headerHeight,
          logoX, tierBox, pointsBox, balanceBox, topPanelLabelFont, topPanelValueFont, buyCoinsButtonStyle,
          plusButtonStyle);

void BaseVipContentView::init() {
    constexpr double FRAME = 27;  // the width of the panel's rim on phones
    applyComponentSkin(*this);
    const double margin = phoneOrTablet(FRAME, 23);
    auto strip = add(getImage(Id::VIP_TOP_BAR_BG));
    strip->setX(margin);
    strip->setWidth(pageWidth() - 2 * margin);
    addLogo();
    addBoxes();
}

void BaseVipContentView::addLogo() {
    auto logo = add(make<VipLogo>(_assets, _facts.profile->tierName));
    centre(*logo, {0, 0, 2. * logoX, double(headerHeight)});
}

void BaseVipContentView::addBoxes() {
    constexpr double GAP = 12;
    btnBuyCoins = make<BuyButton>(_assets, buyCoinsButtonStyle, plusButtonStyle);
    const double width = btnBuyCoins->width(), height = btnBuyCoins->height();
    addBox(Id::VIP_TOP_BAT_LEFT_TIER, tierBox, "vip.base.currentTier",
           StringTools::toUpperCase(_facts.profile->tierName));
    addBox(Id::VIP_TOP_BAT_LEFT_POINTS, pointsBox, "vip.base.myPoints",
           formatNumber(_facts.profile->tierPoints));
    addBox(Id::VIP_TOP_BAT_LEFT_BALANCE, balanceBox, "vip.base.myBalance", formatCoins(_facts.balance),
           width + GAP / 2);
    auto card = add(make<VipTierIcon>(_assets, _facts.profile->tierName, VipTierIcon::SMALL));
    centre(*card, {tierBox.x + 10, tierBox.y, 46, tierBox.height});
    add(*btnBuyCoins);
    btnBuyCoins->setPosition(
        {balanceBox.right() - GAP - width, balanceBox.y + std::floor((balanceBox.height - height) / 2)});
    btnBuyCoins->sigClick.add(this, [this] {
        btnBuyCoins->setTouchable(false);
        sigAction.dispatch(VipContentViewActions::ACTION_OPEN_BUY_COINS);
    });
}

void BaseVipContentView::addBox(const char* leftId, const Rect& box, const char* label,
                                std::string_view value, double free) {
    constexpr double ICON = 62, MARGIN = 8, MIDDLE = 0.46;  // MIDDLE: between label and value
    const TiledSkin skin{.ids = {leftId, Id::VIP_TOP_BAR_BOX_MIDDLE, Id::VIP_TOP_BAR_BOX_RIGHT}};
    add(getPanel(skin, {box.width, 0}))->setPosition({box.x, box.y});
    const double width = box.width - ICON - MARGIN - free, middle = MIDDLE * box.height;
    addText({box.x + ICON, box.y + MARGIN, width, middle - MARGIN}, topPanelLabelFont, gettext(label));
    addText({box.x + ICON, box.y + middle, width, box.height - middle - MARGIN}, topPanelValueFont, value);
}

void BaseVipContentView::addPlate(const Rect& area) {
    TiledSkin skin;
    const char* const parts[] = {Id::VIP_LABEL_SHINY_LEFT, Id::VIP_LABEL_SHINY_MIDDLE,
                                 Id::VIP_LABEL_SHINY_RIGHT};
    for (std::size_t i = 0; i < std::size(parts); ++i)
        skin.ids[i] = VipUtils::tierPicture(_assets, parts[i], _facts.profile->tierName);
    add(getPanel(skin, {area.width, area.height}))->setPosition({area.x, area.y});
}

Ref<CompatibleButton> BaseVipContentView::addAnswer(const ButtonStyle& style, std::string_view text, double y,
                                                    VipContentViewActions action) {
    auto button = add(getScalableButton(style, text));
    button->setY(y);
    centreX(*button, row(0, 0));
    button->sigClick.add(this, [this, action, &button = *button] {
        button.setTouchable(false);
        sigAction.dispatch(action);
    });
    return button;
}

// ---- VipOverviewContentView

SKINNABLE(VipOverviewContentView, BaseVipContentView,
          "com.kelo.mobile.slots.nox.view.vip::VipOverviewContentView", cardY, barY, timelineY, timelineWidth,
          tierStyle, nextTierStyle, pointsStyle, explanationStyle, stepStyle, ownStepStyle);

void VipOverviewContentView::init() {
    BaseVipContentView::init();
    addProgress();
    addTimeline();
}

Ref<Container> VipOverviewContentView::addCard(const VipTierModel& tier, const FontStyle& style) {
    constexpr double GAP = 6, HEIGHT = 44;
    auto card = add(make<Container>());
    auto icon = card->add(make<VipTierIcon>(_assets, tier.tierName, VipTierIcon::LARGE));
    auto name = card->add(make<Text>(Size{icon->width(), HEIGHT}, style, tier.tierName));
    name->setAutoScale(true);
    name->setY(icon->height() + GAP);
    card->setY(cardY);
    return card;
}

void VipOverviewContentView::addProgress() {
    constexpr double GAP = 20;
    const std::size_t own = _facts.position(), next = own < _facts.tiers.size() ? own + 1 : 0;
    Ref<Container> card, nextCard;
    if (own < _facts.tiers.size()) card = addCard(*_facts.tiers[own], tierStyle);
    if (next < _facts.tiers.size()) nextCard = addCard(*_facts.tiers[next], nextTierStyle);
    if (!card || !nextCard) {
        for (const auto& single : {card, nextCard})
            if (single) centreX(*single, row(0, 0));
        if (!card) return;
        constexpr double BELOW_HEADER = 0.75;
        auto laurel = getImage(Id::VIP_REWARD_LARGE_SPARKLE_BG);  // the player has the highest tier
        addAt(*laurel, 0);
        laurel->setScale(BELOW_HEADER);
        centre(*laurel, row(cardY, card->childAt(0).height()));
        return;
    }
    const double width = getImage(Id::VIP_BG_PROGRESS_BG)->width(),
                 left = std::floor((pageWidth() - width) / 2);
    card->setX(left - GAP - card->width());
    nextCard->setX(left + width + GAP);
    addBar({left, double(barY), width, 0},
           progressBetween(*_facts.tiers[own], *_facts.tiers[next], _facts.profile->tierPoints));
}

void VipOverviewContentView::addBar(const Rect& place, const TierProgress& progress) {
    static constexpr Ms FILL = 600_ms, FLASH = 400_ms;
    constexpr double POINTS = 70, LINE = 34;
    auto trough = add(getImage(Id::VIP_BG_PROGRESS_BG));
    trough->setPosition({place.x, place.y});
    const double y = place.y + trough->height() + phoneOrTablet(4, 12);
    const char* unit =
        progress.pointsLeft == 1 ? "vip.overlay.overview.pointSingular" : "vip.overlay.overview.pointPlural";
    addText({place.x, y, place.width, POINTS}, pointsStyle,
            formatNumber(progress.pointsLeft) + " " + gettext(unit));
    addText({place.x, y + POINTS - 2, place.width, LINE}, explanationStyle,
            gettext("vip.overlay.overview.progressBarText"));
    if (progress.part <= 0) return;

    const TiledSkin skin{.ids = {Id::VIP_BG_PROGRESS_FILL_LEFT, Id::VIP_BG_PROGRESS_FILL_MIDDLE},
                         .flipLeftToRight = true};
    auto fill = add(getPanel(skin, {1, 0}));
    fill->setPosition({place.x, place.y});
    auto spark =
        add(getImage(VipUtils::tierPicture(_assets, Id::VIP_PROGRESS_GRADIENT, _facts.profile->tierName)));
    spark->setPivot({spark->width() / 2, spark->height() / 2});
    spark->setY(place.y + trough->height() / 2);
    const double least = trough->height(), end = least + (place.width - least) * progress.part;
    tween(*fill, FILL).value("length", least, end, this, [fill, spark, place](double length) {
        constexpr double ROUND = 16;  // from the fill's end to the spark
        fill->setWidth(length);
        spark->setX(place.x + length - ROUND);
    });
    tween(*spark, FLASH).from(Prop::scale, 1.8).to(Prop::scale, 1).delay(FILL);
}

void VipOverviewContentView::addTimeline() {
    constexpr std::size_t STEPS = 6;
    constexpr double OVERLAP = 20;
    const std::size_t first = _facts.firstOf(STEPS), count = std::min(STEPS, _facts.tiers.size()),
                      own = _facts.position();
    const double step = std::floor((timelineWidth - OVERLAP) / double(STEPS)),
                 left = std::floor((pageWidth() - step * double(count) - OVERLAP) / 2);
    auto add = [&](std::size_t i) {
        addStep(i, {left + step * double(i - first), double(timelineY), step + OVERLAP, 0});
    };
    for (std::size_t i = first; i < first + count; ++i)
        if (i != own) add(i);
    if (own >= first && own < first + count) add(own);  // last, so that it overlaps its neighbours
}

void VipOverviewContentView::addStep(std::size_t position, const Rect& place) {
    // CARD and NAME are parts of the step's height.
    constexpr double PASSED = 0.5, LARGER = 1.17, CARD = 0.41, NAME = 0.8, LINE = 30;
    const std::size_t own = _facts.position();
    const bool isFirst = position == 0, isLast = position + 1 == _facts.tiers.size() && !isFirst,
               isOwn = position == own, isPassed = own < _facts.tiers.size() && position < own;
    const std::string lit = isOwn ? "_Highlight" : "";
    const TiledSkin skin{
        .ids = {(isFirst ? Id::VIP_OVERVIEW_LEFT_FLAT : Id::VIP_OVERVIEW_LEFT_POINT) + lit,
                Id::VIP_OVERVIEW_MIDDLE + lit,
                (isLast ? Id::VIP_OVERVIEW_RIGHT_FLAT : Id::VIP_OVERVIEW_RIGHT_POINT) + lit}};
    auto step = add(make<Container>());
    step->setPosition({place.x, place.y});
    auto panel = step->add(getPanel(skin, {place.width, 0}));
    const double height = panel->height();
    const VipTierModel& tier = *_facts.tiers[position];
    auto card = step->add(make<VipTierIcon>(_assets, tier.tierName, VipTierIcon::MEDIUM));
    if (isOwn) card->setScale(LARGER);
    centre(*card, {0, 0, place.width, 2 * CARD * height});
    const double margin = 24;
    auto name = step->add(make<Text>(Size{place.width - 2 * margin, LINE}, isOwn ? ownStepStyle : stepStyle,
                                     StringTools::toUpperCase(tier.tierName)));
    name->setAutoScale(true);
    name->setPosition({margin, std::floor(NAME * height - LINE / 2)});
    if (isPassed)
        for (Node* part : std::initializer_list<Node*>{card.get(), name.get()}) part->setAlpha(PASSED);
}

// ---- VipWelcomeFirstTimeContentView

SKINNABLE(VipWelcomeFirstTimeContentView, BaseVipContentView,
          "com.kelo.mobile.slots.nox.view.vip::VipWelcomeFirstTimeContentView", titleBox, cardBox, pointsRow,
          plate, explanationY, buttonY, titleStyle, tierNameStyle, tierPointsStyle, tierExplanationStyle,
          btnKeepPlayingStyle);

void VipWelcomeFirstTimeContentView::init() {
    constexpr double EXPLANATION = 0.64, LINES = 90;
    BaseVipContentView::init();
    const std::string tier = StringTools::toUpperCase(_facts.profile->tierName);
    addText(titleBox, titleStyle, gettext("vip.welcomeTitle"));
    auto card = add(make<VipTierIcon>(_assets, tier, VipTierIcon::LARGE));
    card->setScale(cardBox.width / card->width());
    card->setPosition({cardBox.x, cardBox.y});
    addPlate(plate);
    addText(plate, tierNameStyle, gettext("vip.welcomeTierMemberName", {{"tier", tier}}));
    auto box = add(getPanel(darkBox(), {pointsRow.width, pointsRow.height}));
    box->setPosition({pointsRow.x, pointsRow.y});
    addText(pointsRow, tierPointsStyle,
            gettext("vip.welcomePoints", {{"points", formatNumber(_facts.profile->tierPoints)}}));
    const double width = std::floor(EXPLANATION * pageWidth());
    addText({std::floor((pageWidth() - width) / 2), double(explanationY), width, LINES}, tierExplanationStyle,
            gettext("vip.welcomeExplanation"));
    addAnswer(btnKeepPlayingStyle, gettext("vip.keepPlayingBtn"), buttonY,
              VipContentViewActions::ACTION_CLOSE_OVERLAY);
}

// ---- NewTierContentView

SKINNABLE(NewTierContentView, BaseVipContentView, "com.kelo.mobile.slots.nox.view.vip::NewTierContentView",
          feast, cardWidth, cardY, pointsY, buttonY, plate, pointsStyle, tierInfoStyle, btnBenefitsStyle);

void NewTierContentView::init() {
    static constexpr Ms LANDING = 300_ms;
    constexpr Size POINTS{280, 46};
    BaseVipContentView::init();
    addAt(*createFeast(_assets, feast, {pageWidth() / 2, double(cardY)}), 0);
    auto laurel = add(getImage(Id::VIP_REWARD_LARGE_SPARKLE_BG));
    centre(*laurel, row(cardY, 0));
    auto card = add(make<VipTierIcon>(_assets, _facts.profile->tierName, VipTierIcon::LARGE));
    card->setPivot({card->width() / 2, card->height() / 2});
    card->setPosition({pageWidth() / 2, double(cardY)});
    card->setScale(cardWidth / card->width());
    tween(*card, LANDING).from(Prop::scale, 1.3 * card->scaleX());

    const Rect points{(pageWidth() - POINTS.width) / 2, pointsY - POINTS.height / 2, POINTS.width,
                      POINTS.height};
    add(getPanel(darkBox(), POINTS))->setPosition({points.x, points.y});
    addText(points, pointsStyle, formatNumber(_facts.profile->tierPoints) + " POINTS");
    addPlate(plate);
    auto sentence = addText(plate, tierInfoStyle, "");
    FontStyle plain = tierInfoStyle;
    plain.family = FontNames::PROXIMA_NOVA_REGULAR;
    sentence->setText({{"You are now a ", plain},
                       {"VIP " + std::string(_facts.profile->tierName) + " member!", tierInfoStyle}});
    addAnswer(btnBenefitsStyle, "VIEW MY BENEFITS", buttonY, VipContentViewActions::ACTION_SHOW_BENEFITS);
}

// ---- VipDataMissingContentView

SKINNABLE(VipDataMissingContentView, BaseVipContentView,
          "com.kelo.mobile.slots.nox.view.vip::VipDataMissingContentView", infoBox, infoStyle);

void VipDataMissingContentView::init() {
    BaseVipContentView::init();
    auto mark = add(getImage(Id::VIP_LOGO_DATA_MISSING));
    centre(*mark, {0, double(headerHeight), pageWidth(), infoBox.y - headerHeight});
    add(getPanel(darkBox(), {infoBox.width, infoBox.height}))->setPosition({infoBox.x, infoBox.y});
    addText({infoBox.x + infoBox.width / 5, infoBox.y, 0.6 * infoBox.width, infoBox.height}, infoStyle,
            "Sorry, there has been an error in retrieving your information.");
}

// ---- VipFaqContentView

SKINNABLE(VipFaqContentView, BaseVipContentView, "com.kelo.mobile.slots.nox.view.vip::VipFaqContentView",
          faqBox, questionStyle, scrollTextStyle, promptStyle);

void VipFaqContentView::init() {
    constexpr double MARGIN = 36, TOP = 20, FADE = 70;
    BaseVipContentView::init();
    add(getPanel(darkBox(), {faqBox.width, faqBox.height}))->setPosition({faqBox.x, faqBox.y});
    std::vector<TextRun> runs = parseMarkup(gettext("_vipOverlayFAQ"), scrollTextStyle);
    for (TextRun& run : runs)
        if (run.style.bold) run.style = questionStyle;
    auto text = make<Text>(Size{faqBox.width - 2 * MARGIN, 0}, scrollTextStyle);
    text->setAutoSize(AutoSize::vertical);
    text->setText(std::move(runs));
    text->setY(TOP);

    const Size view{faqBox.width - 2 * MARGIN, faqBox.height - 8};
    auto scroll = add(make<ScrollView>(view, Axis::y));
    scroll->setPosition({faqBox.x + MARGIN, faqBox.y + 4});
    scroll->content().add(*text);
    const double end = text->bounds().bottom();
    if (end > view.height)  // the last line can be scrolled out of the shade
        scroll->content().add(make<Image>(Size{view.width, end + FADE}))->setAlpha(0);
    scroll->measure();
    if (end <= view.height) return;
    auto shade = add(make<Image>(Size{view.width, FADE}, SHADE));
    shade->setCorner(Corner::topLeft, SHADE, 0);
    shade->setCorner(Corner::topRight, SHADE, 0);
    shade->setTouchable(false);
    shade->setPosition({scroll->x(), scroll->y() + view.height - FADE});
    addPrompt(*scroll);
}

// Tells the player that the text can be scrolled. The prompt disappears when the player scrolls.
void VipFaqContentView::addPrompt(ScrollView& scroll) {
    static constexpr Ms FADE = 150_ms;
    static constexpr double NEAR_THE_TOP = 30;
    constexpr Size SIZE{220, 44};
    const TiledSkin skin{
        .ids = {Id::LABEL_PLUS_BG_TOP_LEFT, Id::LABEL_PLUS_BG_TOP_CENTRE, Id::LABEL_PLUS_BG_TOP_RIGHT}};
    auto prompt = add(make<Container>());
    prompt->setTouchable(false);
    prompt->add(getPanel(skin, SIZE));
    prompt->add(make<Text>(SIZE, promptStyle, gettext("_vipOverlayFAQScrollPrompt")));
    prompt->setPosition({faqBox.right() - SIZE.width - 16, faqBox.y - SIZE.height / 2});
    scroll.sigStarted.add(prompt.get(), [&prompt = *prompt] { fade(prompt, 0, FADE); });
    scroll.sigFinished.add(prompt.get(), [&prompt = *prompt, &scroll] {
        if (scroll.scrollPosition() < NEAR_THE_TOP) fade(prompt, 1, FADE);
    });
}

// ---- Creating a page

Ref<BaseVipContentView> createVipPage(const CompatibleAssetsManager& assets, VipOverlayState state,
                                      const VipFacts& facts) {
    switch (state) {
        case VipOverlayState::OVERVIEW_STATE: return make<VipOverviewContentView>(assets, facts);
        case VipOverlayState::BENEFITS_STATE:
            if (facts.isPlusOffered) return make<PlusModeVipBenefitsContentView>(assets, facts);
            return make<VipBenefitsContentView>(assets, facts);
        case VipOverlayState::FAQ_STATE: return make<VipFaqContentView>(assets, facts);
        case VipOverlayState::NEW_TIER_STATE: return make<NewTierContentView>(assets, facts);
        case VipOverlayState::WELCOME_STATE: return make<VipWelcomeFirstTimeContentView>(assets, facts);
        case VipOverlayState::VIP_DATA_MISSING_STATE: break;
    }
    return make<VipDataMissingContentView>(assets, facts);
}

}  // namespace kelo
