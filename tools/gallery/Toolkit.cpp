/*
 * Fills a page with cards that show the widgets at work. init walks a table of titles and member
 * functions and hands each function a new card, into which it puts widgets made by _make or
 * straight from _assets. Most labelled buttons come from addButton, which fits them to the card's
 * width. Click handlers hold raw pointers to the widgets they change and are registered with an
 * owner object. The reward animations are added to the page itself, not to a card, as they fly
 * beyond it.
 */
#include "gallery/Toolkit.hpp"

#include "runtime/display/Tween.hpp"
#include "shell/screen/CommonControls.hpp"
#include "shell/widgets/RewardAnimations.hpp"
#include "texture_ids.hpp"

namespace gallery {

using namespace kelo;
using namespace rt;
using Id = TextureId;

static constexpr double MARGIN = 12, SCALE = 0.75;  // SCALE: of the buttons

// Changes a copy of the skin's font, so the size and outline set here stay with the caller's
// button.
static TextStyle lettering(double size) {
    TextStyle style = SkinMap::getFontStyle("DefaultSmallButtonFont");
    style.size = size;
    style.outline = WINE;
    return style;
}

// _make is built from the member _assets, not from the parameter, which has been moved from by
// then. This relies on _assets being declared before _make in the class.
Toolkit::Toolkit(Ref<CompatibleAssetsManager> assets, Size size)
    : Page("Toolkit", size), _assets(std::move(assets)), _make(*_assets) {}

void Toolkit::init() {
    static constexpr struct {
        const char* title;
        Exhibit show;
    } EXHIBITS[] = {
        {"Large buttons", &Toolkit::showLargeButtons},
        {"Small buttons", &Toolkit::showSmallButtons},
        {"Buttons of whole pictures", &Toolkit::showPictureButtons},
        {"Buttons with icons", &Toolkit::showIcons},
        {"Disabled and selected", &Toolkit::showStates},
        {"Sheen", &Toolkit::showSheen},
        {"Panels", &Toolkit::showPanels},
        {"Rewards", &Toolkit::showRewards},
        {"Toggles", &Toolkit::showToggles},
        {"Tabs", &Toolkit::showTabs},
        {"Counting", &Toolkit::showCounter},
        {"Sparkles", &Toolkit::showSparkles},
    };
    // The order of the table is the order in which the cards are added. A new exhibit needs a row
    // there and a member function of type Exhibit.
    for (auto [title, show] : EXHIBITS) (this->*show)(addCard(title));
}

// ---- Buttons

ButtonStyle Toolkit::wide(ButtonStyle style) const {
    // totalWidth is measured before addButton scales the button down, hence the division. On a
    // card 300 wide, 276 remain between the margins; 276 / 0.75 gives 368, which is drawn 276 wide
    // again.
    style.totalWidth = int((_card.width - 2 * MARGIN) / SCALE);
    return style;
}

// Overrides the style's own width by way of wide(), so the styles passed in matter for their skin
// and font.
Ref<CompatibleButton> Toolkit::addButton(Container& card, double y, const ButtonStyle& style,
                                         std::string_view text) {
    auto button = card.add(_make.getScalableButton(wide(style), text));
    button->setPosition({MARGIN, y});
    button->setScale(SCALE);
    // The label doubles as the name, so a button without text gets an empty name.
    button->name = text;
    return button;
}

void Toolkit::showLargeButtons(Container& card) {
    const CommonButtons styles;
    addButton(card, 0, styles.defaultLarge, "PLAY NOW");
    addButton(card, 80, styles.coinsLarge, "COLLECT");
}

void Toolkit::showSmallButtons(Container& card) {
    const CommonButtons styles;
    addButton(card, 4, styles.defaultSmall, "INVITE FRIENDS");
    // The label is too long on purpose, to show what a button does with text that doesn't fit.
    addButton(card, 60, styles.coinsSmall, "A label that is far too long for it");
    // Made without addButton, so it keeps the style's own width and its full scale.
    card.add(placed(_make.getScalableButton(styles.coinsTiny, "BUY COINS"), {MARGIN, 126}));
}

void Toolkit::showPictureButtons(Container& card) {
    const ButtonTextures blue{.up = Id::BTN_SMALL_BLUE, .down = Id::BTN_SMALL_BLUE_OVER};
    card.add(placed(_make.getButton({.up = Id::BTN_CLOSE_GOLD, .down = Id::BTN_CLOSE_GOLD_OVER}), {8, 36}));
    auto settings = card.add(placed(_make.getButton(blue), {88, 46}));
    settings->setIcon(_make.getImage(Id::SB_SETTINGS_ICON));
    auto disabled = card.add(placed(_make.getButton(blue), {176, 46}));
    disabled->setIcon(_make.getImage(Id::SB_ICON_BACK_TO_LOBBY));
    disabled->setEnabled(false);
}

void Toolkit::showIcons(Container& card) {
    const CommonButtons styles;
    addButton(card, 4, styles.defaultSmall, "LEFT")->setIcon(_make.getImage(Id::LOGIN_ICON_FB), Align::left);
    addButton(card, 60, styles.defaultSmall, "RIGHT")
        ->setIcon(_make.getImage(Id::LOGIN_ICON_HN), Align::right);
    // Without a label the icon stands alone, so no alignment is given.
    addButton(card, 116, styles.coinsSmall, "")->setIcon(_make.getImage(Id::SB_SETTINGS_ICON));
}

// The lower two buttons act on the first one. Each click reads the present state and sets the
// opposite, so a second click undoes the first.
void Toolkit::showStates(Container& card) {
    const CommonButtons styles;
    auto shown = addButton(card, 4, styles.coinsSmall, "THIS ONE");
    shown->feedback.alphaWhenDisabled = 0.5;
    addButton(card, 60, styles.defaultSmall, "DISABLE IT")->sigClick.add(shown.get(), [shown = shown.get()] {
        shown->setEnabled(!shown->enabled());
    });
    addButton(card, 116, styles.defaultSmall, "SELECT IT")->sigClick.add(shown.get(), [shown = shown.get()] {
        shown->setSelected(!shown->isSelected());
    });
}

void Toolkit::showSheen(Container& card) {
    ButtonStyle style{
        .skins = {{Id::PLUS_BTN_BUY_LEFT}, {Id::PLUS_BTN_BUY_MIDDLE}, {Id::PLUS_BTN_BUY_RIGHT}, false},
        .font = lettering(28)};
    auto button = addButton(card, 30, style, "GET PLUS");
    auto sheen = make<Container>();
    // The band moves inside a container of its own, so the tween shifts the sheen and leaves the
    // button where it is.
    auto band = sheen->add(make<Image>(Size{30, 120}, 0xFFFFFF));
    band->setAlpha(0.5);
    band->setRotation(0.4);
    button->addToFace(*sheen);
    tween(*band, 1.5_s).from(Prop::x, -20).to(Prop::x, _card.width + 40).ease(ease::linear).repeat(-1, 1_s);
}

// ---- Panels and controls

void Toolkit::showPanels(Container& card) {
    // The ids run row by row: left, middle, right. The right ones are empty, since flipLeftToRight
    // has the left pieces serve for that side.
    const TiledSkin frame{.ids = {Id::FS_MAIN_FRAME_L1, Id::FS_MAIN_FRAME_M1, "", Id::FS_MAIN_FRAME_L2,
                                  Id::FS_MAIN_FRAME_M2, "", Id::FS_MAIN_FRAME_L3, Id::FS_MAIN_FRAME_M3, ""},
                          .flipLeftToRight = true};
    // Asks for twice the width and draws at half scale: on a card 300 wide, 552 become 276. The
    // height of 84 becomes 42, so the frame ends at 46, above the strip at 50.
    auto panel = card.add(placed(_make.getPanel(frame, {2 * (_card.width - 2 * MARGIN), 84}), {MARGIN, 4}));
    panel->setScale(0.5);
    const TiledSkin strip{.ids = {Id::POPUPS_BADGES_GROWL_BG_LEFT, Id::POPUPS_BADGES_GROWL_BG_MIDDLE},
                          .flipLeftToRight = true};
    auto growing = card.add(placed(_make.getPanel(strip, {100, 0}), {MARGIN, 50}));
    // backOut overshoots its end value before it settles. The strip starts at MARGIN and ends at
    // the card's width less 4 * MARGIN, which leaves 36 units on the right for that.
    tween(*growing, 2_s)
        .from(Prop::width, 60)
        .to(Prop::width, _card.width - 4 * MARGIN)
        .ease(ease::backOut)
        .repeat(-1, 0.5_s)
        .yoyo();
}

void Toolkit::showToggles(Container& card) {
    auto box = card.add(placed(make<ToggleButtonComponent>(*_assets, Id::POPUP_GFX_TICK_UNSELECTED,
                                                           Id::POPUP_GFX_TICK_SELECTED, true),
                               {20, 20}));
    box->name = "box";
    ToggleSwitchComponent::Look look{.offTexture = Id::FS_RADIO_OFF, .onTexture = Id::FS_RADIO_ON};
    card.add(placed(make<ToggleSwitchComponent>(*_assets, look), {110, 18}))->name = "switch";
    // Assigns a whole new Look, so fields not named here go back to their defaults instead of
    // keeping the first switch's values.
    look = {.offTexture = Id::SB_SETTINGS_SWITCH_OFF,
            .onTexture = Id::SB_SETTINGS_SWITCH_ON,
            .knobTexture = Id::SB_SETTINGS_SWITCH_KNOB};
    card.add(placed(make<ToggleSwitchComponent>(*_assets, look, true), {110, 84}))->name = "knob";
}

void Toolkit::showTabs(Container& card) {
    const ButtonSkins skins{
        {Id::VIP_BG_BTN_TAB_LEFT, "", Id::VIP_BG_BTN_TAB_LEFT_OVER, Id::VIP_BG_BTN_TAB_LEFT_OVER},
        {Id::VIP_BG_BTN_TAB_MIDDLE, "", Id::VIP_BG_BTN_TAB_MIDDLE_OVER, Id::VIP_BG_BTN_TAB_MIDDLE_OVER},
        {}};
    // The cast comes before the division, so this is integer division: a card 300 wide gives 276 /
    // 3 = 92 for each tab, and a remainder is dropped.
    const int width = int(_card.width - 2 * MARGIN) / 3;
    CompatibleToggleTabBarViewComponent::Tabs tabs;
    for (const char* text : {"ONE", "TWO", "THREE"})
        tabs.push_back(_make.getScalableButton({skins, lettering(18), width}, text));
    auto bar = card.add(placed(make<CompatibleToggleTabBarViewComponent>(), {MARGIN, 20}));
    bar->setTabButtons(tabs);
    // Starts with the first tab's label, because the handler is added after setTabButtons and
    // would miss a signal sent during that call.
    auto page = card.add(placed(make<Text>(Size{_card.width, 40}, bold(24), "ONE"), {0, 100}));
    bar->sigFocusButtonChanged.add(
        page.get(), [page = page.get()](const Ref<CompatibleButton>& tab) { page->setText(tab->text()); });
}

// ---- Animations

void Toolkit::showCounter(Container& card) {
    // The text shown at first equals the start of the count, so the first click causes no jump.
    // Each click counts from 1000 again.
    auto total = card.add(placed(make<Text>(Size{_card.width, 60}, bold(36, GOLD), "1,000"), {0, 16}));
    auto button = addButton(card, 100, CommonButtons().coinsSmall, "COUNT");
    button->sigClick.add(total.get(),
                         [total = total.get()] { animateNumbericText(*total, 1000, 250000, 2_s); });
}

void Toolkit::showSparkles(Container& card) {
    const Size area{_card.width - 2 * MARGIN, 90};
    auto field = card.add(placed(make<SparkleField>(*_assets, area), {MARGIN, 8}));
    // The points are in the field's own coordinates: on a card 300 wide the area is 276 wide and
    // they lie at x 40, 138 and 236.
    field->addFadeAnimation({{40, 40}, {area.width / 2, 24}, {area.width - 40, 50}});
    addButton(card, 110, CommonButtons().defaultSmall, "SPARKLE")
        ->sigClick.add(field.get(), &SparkleField::startAnimation);
}

// Each click makes a new animation, so several can run at once. Start and goal are turned into
// stage coordinates, because the button and the page measure from different origins.
void Toolkit::showRewards(Container& card) {
    static constexpr Point BALANCE{20, 8};
    const CommonButtons styles;
    auto coins = addButton(card, 30, styles.coinsSmall, "COINS");
    coins->sigClick.add(this, [this, coins = coins.get()] {
        auto flight = add(make<CoinToBalanceAnimation>(*_assets, CoinToBalanceSkin().valueFont));
        // Connected before start(), so the end can't be missed. The handler holds a raw pointer,
        // since a Ref kept in the object's own signal would make it own itself.
        flight->sigComplete.add(flight.get(), [flight = flight.get()] { flight->close(); });
        flight->start(coins->toStage({100, 0}), toStage(BALANCE), 5, 250000);
    });
    auto icons = addButton(card, 100, styles.defaultSmall, "ICONS");
    icons->sigClick.add(this, [this, icons = icons.get()] {
        auto collection = add(make<CollectionAnimation>(*_assets));
        collection->sigComplete.add(collection.get(),
                                    [collection = collection.get()] { collection->close(); });
        collection->doAnimation({.iconId = Id::OVERLAY_ANIM_COIN_SPIN,
                                 .from = icons->toStage({100, 0}),
                                 .to = toStage(BALANCE),
                                 .count = 5,
                                 .interval = 100_ms});
    });
}

}  // namespace gallery
