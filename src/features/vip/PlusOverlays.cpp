#include "features/vip/PlusOverlays.hpp"

#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/utils/Dates.hpp"
#include "common/utils/Numbers.hpp"
#include "common/utils/Text.hpp"
#include "model/locale/Locale.hpp"
#include "model/player/VipProxy.hpp"
#include "shell/overlay/OverlayCommands.hpp"
#include "shell/screen/StartupItems.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;
using Id = TextureId;

// ---- AbstractPlusOverlayView

SKINNABLE(AbstractPlusOverlayView, BaseSlotsOverlayView,
          "com.kelo.mobile.slots.nox.view.plus::AbstractPlusOverlayView", getPlusMiddle, noThanksMiddle,
          tellMeMoreMiddle, getPlusScale, getPlusStyle, noThanksStyle, tellMeMoreStyle);

void AbstractPlusOverlayView::init() {
    BaseSlotsOverlayView::init();
    fillScreen();
    addContent();
    addButtons();
}

Ref<Container> AbstractPlusOverlayView::createBackground() {
    constexpr std::uint32_t WINE = 0x2E0A10;
    auto background = make<Container>();
    background->add(make<Image>(stageDimensions, WINE))->setAlpha(0.8);  // the pop-ups' glass lies below it
    return background;
}

const OverlayTransitions& AbstractPlusOverlayView::transitions() const {
    static constexpr Ms FADE = 250_ms;
    static const OverlayTransitions TRANSITIONS{[](Node& view) -> Tween& {
                                                    view.setAlpha(0);
                                                    return fade(view, 1, FADE);
                                                },
                                                [](Node& view) -> Tween& { return fade(view, 0, FADE); }};
    return TRANSITIONS;
}

const char* AbstractPlusOverlayView::getPlusPicture() const {
    return Id::PLUS_RUNNING_OUT_GET_PLUS_BG;
}

void AbstractPlusOverlayView::place(Node& part, Point middle, double scale) {
    const Rect own = part.localBounds();
    part.setPivot({std::floor(own.x + own.width / 2), std::floor(own.y + own.height / 2)});
    part.setPosition(middle);
    part.setScale(scale);
    add(part);
}

void AbstractPlusOverlayView::addButtons() {
    constexpr double SMALLER = 0.8;
    constexpr std::uint32_t PALE = 0xFFF7C8;
    _getPlus = addAround(getButton({.up = getPlusPicture()}), getPlusMiddle, getPlusScale);
    _getPlus->name = "get plus";
    FontStyle regular = getPlusStyle;
    regular.size *= SMALLER;
    regular.colour = PALE;
    const char* key =
        _isInPlus ? "_multiplierOverlayButtonBoldInPlus" : "_multiplierOverlayButtonBoldNotInPlus";
    _getPlus->setText(gettext(key), getPlusStyle);
    _getPlus->label().setText(
        {{gettext("_multiplierOverlayButtonRegular") + " ", regular}, {gettext(key), getPlusStyle}});
    _getPlus->sigClick.add(this, [this] { answer(sigGetPlus); });

    const Size LINK{230, leastTouch().height};
    FontStyle underlined = noThanksStyle;
    underlined.underline = true;
    auto noThanks = addAround(make<Text>(LINK, underlined, "NO THANKS"), noThanksMiddle);
    onTap(*noThanks, this, [this] { answer(sigClosed); });

    if (tellMeMoreMiddle == Point()) return;
    auto tellMeMore = addAround(
        getButton({.up = Id::PLUS_OVERLAY_TELL_ME_MORE_BTN, .down = Id::PLUS_OVERLAY_TELL_ME_MORE_BTN_OVER}),
        tellMeMoreMiddle);
    tellMeMore->setText(gettext("TELL ME MORE"), tellMeMoreStyle);
    tellMeMore->sigClick.add(this, [this] { answer(sigTellMeMore); });
}

void AbstractPlusOverlayView::answer(Signal<>& signal) {
    setTouchable(false);
    signal.dispatch();
}

// The button that leads to plus mode appears last and then pulses.
void AbstractPlusOverlayView::show() {
    static constexpr Ms LATER = 500_ms, COMING = 250_ms, THERE = 750_ms, BREATH = 1_s;
    BaseSlotsOverlayView::show();
    _getPlus->setAlpha(0);
    fade(*_getPlus, 1, COMING).delay(LATER);
    tween(*_getPlus, BREATH).to(Prop::scale, 1.03 * getPlusScale).delay(THERE).repeat(-1).yoyo();
}

// ---- PlusModeInfoOverlayView

SKINNABLE(PlusModeInfoOverlayView, AbstractPlusOverlayView,
          "com.kelo.mobile.slots.nox.view.plus::PlusModeInfoOverlayView", titleY, counterY, titleScale,
          counterScale, titleTextStyle, subtitleTextStyle);

void PlusModeInfoOverlayView::addContent() {
    constexpr double BEHIND = 20;  // how far the lower strip reaches under the upper one
    const Size upper = phoneOrTablet(Size{860, 98}, Size{790, 98}),
               lower = phoneOrTablet(Size{1020, 96}, Size{960, 96});
    auto title = make<Container>();
    auto addStrip = [&](std::array<std::string, 9> ids, Size size, double y, const FontStyle& style,
                        std::string_view text) {
        auto strip = title->add(getPanel({.ids = std::move(ids)}, size));
        strip->setPosition({(lower.width - size.width) / 2, y});
        return make<Text>(size, style, text);
    };
    const double y = upper.height - BEHIND;
    auto subtitleText = addStrip(
        {Id::PLUS_TITLE_HEADER_2_LEFT, Id::PLUS_TITLE_HEADER_2_MIDDLE, Id::PLUS_TITLE_HEADER_2_RIGHT}, lower,
        y, subtitleTextStyle, subtitle());
    auto titleText = addStrip({Id::PLUS_TITLE_HEADER_INTRO_LEFT, Id::PLUS_TITLE_HEADER_INTRO_MIDDLE,
                               Id::PLUS_TITLE_HEADER_INTRO_RIGHT},
                              upper, 0, titleTextStyle, this->title());
    for (const auto& [text, top] : {std::pair{subtitleText, y + 1}, std::pair{titleText, -4.}}) {
        title->add(*text);
        text->setPosition({(lower.width - text->localBounds().width) / 2, top});
    }
    addAround(title, middle(titleY), titleScale);
    _counter = make<PlusModeCounterComponent>(_assets, PlusModeCounterComponent::LARGE);
    _counter->setDaysRemaining(daysRemaining());
    addAround(_counter, middle(counterY), counterScale);
}

void PlusModeInfoOverlayView::show() {
    AbstractPlusOverlayView::show();
    _counter->lightUp();
}

SKINNABLE(PlusModeHasEndedOverlayView, PlusModeInfoOverlayView,
          "com.kelo.mobile.slots.nox.view.plus::PlusModeHasEndedOverlayView");

void PlusModeHasEndedOverlayView::addContent() {
    auto rays = addAround(getImage(Id::PLUS_OVERLAY_BENEFITS_BG), middle(counterY), 1.5);
    rays->setTouchable(false);
    rays->setAlpha(0.9);
    PlusModeInfoOverlayView::addContent();
}

// ---- PlusModeBoostBenefitsOverlayView

SKINNABLE(PlusModeBoostBenefitsOverlayView, PlusModeInfoOverlayView,
          "com.kelo.mobile.slots.nox.view.plus::PlusModeBoostBenefitsOverlayView", panelBox,
          containerTitleStyle, valueLabelStyle, containerInitialValueLabelStyle, containerNewValueLabelStyle);

void PlusModeBoostBenefitsOverlayView::addContent() {
    // FIRST and SECOND are the rows' middles, as parts of the panel's height.
    constexpr double ARROWS = 206, MARGIN = 20, GAP = 10, FIRST = 0.52, SECOND = 0.79;
    const TiledSkin skin{.ids = {Id::PLUS_INFO_BG_TOP_LEFT, Id::PLUS_INFO_BG_TOP_CENTRE},
                         .flipLeftToRight = true};
    add(getPanel(skin, {panelBox.width, panelBox.height}))->setPosition({panelBox.x, panelBox.y});
    PlusModeInfoOverlayView::addContent();
    addRow(Id::PLUS_INFO_CURRENT_ARROW_BG, "INSTEAD OF", panelBox.y + FIRST * panelBox.height);
    addRow(Id::PLUS_INFO_NEW_ARROW_BG, "YOU'LL GET", panelBox.y + SECOND * panelBox.height);
    constexpr std::pair<const char*, PlusModeBenefitType> COLUMNS[] = {
        {"plus.growl.infoBoxCoinPurchase", PlusModeBenefitType::COIN_PURCHASES},
        {"plus.growl.infoBoxDailyBonus", PlusModeBenefitType::DAILY_BONUS},
        {"plus.growl.infoBoxHourlyBonus", PlusModeBenefitType::HOURLY_BONUS}};
    const double width = std::floor((panelBox.width - ARROWS - MARGIN - GAP * double(std::size(COLUMNS))) /
                                    std::size(COLUMNS));
    double x = panelBox.x + ARROWS + GAP;
    for (const auto& [title, type] : COLUMNS) {
        addColumn({x, panelBox.y + 2 * MARGIN, width, panelBox.height - 3 * MARGIN}, title,
                  _tier->bonus(type));
        x += width + GAP;
    }
}

void PlusModeBoostBenefitsOverlayView::addRow(const char* arrow, std::string_view label, double y) {
    constexpr double MARGIN = 18, POINT = 20;
    auto picture = add(getImage(arrow));
    picture->setPosition({panelBox.x + MARGIN, std::floor(y - picture->height() / 2)});
    addText({picture->x(), picture->y(), picture->width() - POINT, picture->height()}, valueLabelStyle,
            label);
}

void PlusModeBoostBenefitsOverlayView::addColumn(const Rect& area, const char* title,
                                                 const TierBonus& bonus) {
    constexpr double MARGIN = 16, TITLE = 50, LABEL = 50;
    const TiledSkin box{.ids = {Id::PLUS_INFO_CONTAINER_BG_TOP_LEFT, Id::PLUS_INFO_CONTAINER_BG_TOP_CENTRE},
                        .flipLeftToRight = true};
    add(getPanel(box, {area.width, area.height}))->setPosition({area.x, area.y});
    addText({area.x + 6, area.y + 6, area.width - 12, TITLE}, containerTitleStyle, gettext(title));
    auto addLabel = [&](double middle, const TiledSkin& skin, const FontStyle& style,
                        std::string_view value) {
        const Rect place{area.x + MARGIN, std::floor(panelBox.y + middle * panelBox.height - LABEL / 2),
                         area.width - 2 * MARGIN, LABEL};
        add(getPanel(skin, {place.width, place.height}))->setPosition({place.x, place.y});
        addText(place, style, value);
        return place;
    };
    addLabel(0.52,
             {.ids = {Id::LABEL_PLUS_SHADED_BG_TOP_LEFT, Id::LABEL_PLUS_SHADED_BG_TOP_CENTRE},
              .flipLeftToRight = true},
             containerInitialValueLabelStyle, bonus.display);
    const Rect place = addLabel(
        0.79,
        {.ids = {Id::LABEL_UPGRADE_BG_TOP_LEFT, Id::LABEL_UPGRADE_BG_TOP_CENTRE}, .flipLeftToRight = true},
        containerNewValueLabelStyle, bonus.plusDisplay);
    auto mark = add(getImage(Id::PLUS_ACTIVATED_ICON));
    mark->setX(place.right() - mark->width() - 4);
    centreY(*mark, place);
}

// ---- RunningOutOfPlusOverlayView

SKINNABLE(RunningOutOfPlusOverlayView, AbstractPlusOverlayView,
          "com.kelo.mobile.slots.nox.view.plus::RunningOutOfPlusOverlayView", timerY, iconY, iconScale,
          plusFontStyle, timerFontStyle);

void RunningOutOfPlusOverlayView::addContent() {
    auto rays = addAround(getImage(Id::PLUS_OVERLAY_BENEFITS_BG), middle(iconY), 0.7);
    rays->setAlpha(0.6);
    rays->setTouchable(false);
    addAround(getImage(Id::PLUS_RUNNING_OUT_ICON), middle(iconY), iconScale);
    auto plate = addAround(getImage(Id::PLUS_RUNNING_OUT_TIMER_BG), middle(timerY));
    const Rect area = plate->bounds();
    addText({area.x, area.y + 10, area.width, area.height / 2 - 10}, plusFontStyle, gettext("_plus"));
    _timer =
        addText({area.x, area.y + area.height / 2 - 4, area.width, area.height / 2 - 10}, timerFontStyle, "");
}

void RunningOutOfPlusOverlayView::show() {
    AbstractPlusOverlayView::show();
    loop().every(this, 1_s, &RunningOutOfPlusOverlayView::tick);
    // This pop-up may have waited in the queue until plus mode was over. The first tick then closes it.
    loop().after(this, 0_ms, &RunningOutOfPlusOverlayView::tick);
}

void RunningOutOfPlusOverlayView::tick() {
    const Ms left = _end - loop().runMs();
    const auto [days, hours, minutes, seconds] = DateUtils::millisecondsToDHMS(std::max(0_ms, left));
    auto digits = [](int number) { return NumberTools::numberLength(number, 2, true); };
    _timer->setText(
        gettext("_plusEndsIn",
                {{"hour", digits(24 * days + hours)}, {"min", digits(minutes)}, {"sec", digits(seconds)}}));
    if (left <= 0_ms) sigClosed.dispatch();
}

// ---- PlusModeMultiplierOverlayView

SKINNABLE(PlusModeMultiplierOverlayView, AbstractPlusOverlayView,
          "com.kelo.mobile.slots.nox.view.plus::PlusModeMultiplierOverlayView", panelY, numberY, numberScale);

void PlusModeMultiplierOverlayView::addContent() {
    addAround(getImage(Id::PLUS_MULTIPLIER_REMINDER_BG), middle(panelY));
    auto number = make<Container>();
    double x = 0;
    for (char letter : StringTools::toUpperCase(_multiplier)) {
        const std::string id = letter == '.' ? Id::PLUS_MULTIPLIER_REMINDER_DOT
                                             : StringTools::replace(Id::PLUS_MULTIPLIER_REMINDER_NUMBER,
                                                                    "[NUMBER]", std::string(1, letter));
        if (!_assets.assetPack->texture(id)) continue;  // the multiplier is a word, which has no pictures
        auto picture = number->add(getImage(id));
        picture->setX(x);
        x += picture->width();
    }
    addAround(number, middle(numberY), numberScale);
    auto glow = addAround(getImage(Id::PLUS_MULTIPLIER_REMINDER_GET_PLUS_BG), getPlusMiddle);
    glow->setTouchable(false);
}

const char* PlusModeMultiplierOverlayView::getPlusPicture() const {
    return Id::PLUS_RUNNING_OUT_GET_PLUS_BG_SMALL;
}

// ---- TellMeMoreOverlayView

SKINNABLE(TellMeMoreOverlayView, AbstractPlusOverlayView,
          "com.kelo.mobile.slots.nox.view.plus::TellMeMoreOverlayView", listY, listItemYPadding,
          titleFontStyle, contentFontStyle);

void TellMeMoreOverlayView::addContent() {
    constexpr int ITEMS = 4;
    constexpr double WIDTH = 800, MARGIN = 26;
    const TiledSkin card{.ids = {Id::PLUS_MODE_TELL_ME_MORE_BG_TOP_LEFT,
                                 Id::PLUS_MODE_TELL_ME_MORE_BG_TOP_CENTRE,
                                 Id::PLUS_MODE_TELL_ME_MORE_BG_TOP_RIGHT}};
    const double left = std::floor((skinWidth() - WIDTH) / 2);
    double y = listY;
    for (int i = 0; i < ITEMS; ++i) {
        auto panel = add(getPanel(card, {WIDTH, 0}));
        panel->setPosition({left, y});
        const Rect area = panel->bounds();
        auto star = add(getImage(Id::PLUS_MODE_TELL_ME_MORE_LIST_ICON));
        star->setX(left + MARGIN);
        centreY(*star, area);
        const double x = star->bounds().right() + MARGIN, width = area.right() - x - MARGIN,
                     half = area.height / 2 + 6;
        const std::string number = std::to_string(i);
        addText({x, y + 12, width, half - 12}, titleFontStyle, gettext("_plusModeTellMeMoreTitle" + number));
        addText({x, y + half, width, area.height - half - 14}, contentFontStyle,
                gettext("_plusModeTellMeMoreContent" + number));
        y += area.height + listItemYPadding;
    }
}

const char* TellMeMoreOverlayView::getPlusPicture() const {
    return Id::PLUS_RUNNING_OUT_GET_PLUS_BG_SMALL;
}

// ---- Opening the pop-ups

namespace {

class PlusOverlayMediator final : public BaseSlotsOverlayMediator {
public:
    PlusOverlayMediator(const char* name, const Ref<AbstractPlusOverlayView>& view, Ref<Object> startupItem)
        : BaseSlotsOverlayMediator(name, view), _view(view), _startupItem(std::move(startupItem)) {}
    void onRegister() override {
        BaseSlotsOverlayMediator::onRegister();
        _view->sigGetPlus.add(this, [this] {
            send(NotesPayment::OPEN_PAYMENT_OFFERS, PaymentsOpener::PLUS);
            dismissOverlay(true);
        });
        _view->sigTellMeMore.add(this, [this] {
            send(NotesShowSlotsOverlay::SHOW_PLUS_MODE_TELL_ME_MORE_OVERLAY);
            dismissOverlay(true);
        });
    }
    void onRemove() override {
        BaseSlotsOverlayMediator::onRemove();
        _startupItem = nullptr;
    }

private:
    const Ref<AbstractPlusOverlayView> _view;
    Ref<Object> _startupItem;  // the next start-up item waits for the player's answer
};

using Assets = CompatibleAssetsManager;
using View = Ref<AbstractPlusOverlayView>;

template <class T>
View createPlain(const Assets& assets, const VipProxy& vip) {
    return make<T>(assets, vip.plusModeEnabled());
}

View createComparison(const Assets& assets, const VipProxy& vip) {
    return make<PlusModeBoostBenefitsOverlayView>(assets, vip.currentTierModel(), vip.plusModeEnabled());
}

View createCountdown(const Assets& assets, const VipProxy& vip) {
    return make<RunningOutOfPlusOverlayView>(assets, vip.plusModeTimeLeft(), vip.plusModeEnabled());
}

View createReminder(const Assets& assets, const VipProxy& vip) {
    return make<PlusModeMultiplierOverlayView>(
        assets, vip.currentTierModel()->bonus(PlusModeBenefitType::COIN_PURCHASES).plusDisplay,
        vip.plusModeEnabled());
}

class ShowPlusOverlayCommand : public AbstractOverlayCommand {
public:
    using Create = View (*)(const Assets&, const VipProxy&);
    ShowPlusOverlayCommand(Create create, const char* name) : _create(create), _name(name) {}

private:
    OverlayVO createOverlayVO(const Notification&) override {
        return make<PlusOverlayMediator>(_name, _create(assets(), core().proxy<VipProxy>()),
                                         core().proxy<StartUpProcedureProxy>().hold());
    }
    const Create _create;
    const char* const _name;
};

}  // namespace

void bindPlusOverlays(Core& core) {
    using Notes = NotesShowSlotsOverlay;
    // These two are crossed on purpose: the notification for information opens the comparison of benefits, and the
    // one for boosting the benefits opens the introduction.
    core.bind<ShowPlusOverlayCommand>(Notes::SHOW_PLUS_MODE_INFO_OVERLAY, createComparison,
                                      "PlusModeBoostBenefitsOverlayMediator");
    core.bind<ShowPlusOverlayCommand>(Notes::SHOW_PLUS_MODE_BOOST_BENEFITS_OVERLAY,
                                      createPlain<PlusModeInfoOverlayView>, "PlusModeInfoOverlayMediator");
    core.bind<ShowPlusOverlayCommand>(Notes::SHOW_PLUS_MODE_ENDED_OVERLAY,
                                      createPlain<PlusModeHasEndedOverlayView>,
                                      "PlusModeHasEndedOverlayMediator");
    core.bind<ShowPlusOverlayCommand>(Notes::SHOW_RUNNING_OUT_OF_PLUS_MODE_OVERLAY, createCountdown,
                                      "RunningOutOfPlusOverlayMediator");
    core.bind<ShowPlusOverlayCommand>(Notes::SHOW_PLUS_MODE_MULTIPLIER_REMINDER_OVERLAY, createReminder,
                                      "PlusModeMultiplierOverlayMediator");
    core.bind<ShowPlusOverlayCommand>(Notes::SHOW_PLUS_MODE_TELL_ME_MORE_OVERLAY,
                                      createPlain<TellMeMoreOverlayView>, "TellMeMoreOverlayMediator");
}

}  // namespace kelo
