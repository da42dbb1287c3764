#include "features/bonus/BonusCountdownComponent.hpp"

#include "common/notes/PlayerNotes.hpp"
#include "common/utils/Numbers.hpp"
#include "common/utils/Text.hpp"
#include "model/awards/Rewards.hpp"
#include "model/locale/Locale.hpp"
#include "model/player/VipProxy.hpp"
#include "shell/screen/ViewUtils.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

// ---- The view

SKINNABLE(BonusCountdownComponent, Skinned, "com.kelo.mobile.slots.nox.view.bonus::BonusCountdownComponent",
          width, coinsX, textX, dividerX, labelFont, timeFont, amountFont, readyLabelFont, readyAmountFont,
          collectButtonStyle);

void BonusCountdownComponent::init() {
    constexpr double MARGIN = 12;
    applyComponentSkin(*this);
    name = "bonus";
    _waiting = add(make<Container>());
    auto plate = _waiting->add(
        getPanel({.ids = {TextureId::BONUS_OFF_LEFT, TextureId::BONUS_OFF_MIDDLE}, .flipLeftToRight = true},
                 {double(width), 0}));
    _height = plate->height();
    addTexts(*_waiting, textX, dividerX - MARGIN, labelFont, timeFont, _next, _time);
    _next->setText("NEXT BONUS IN ");
    FontStyle label = labelFont;
    label.align = Align::center;
    addTexts(*_waiting, dividerX + MARGIN, width - 2 * MARGIN, label, amountFont, _label, _coins);
    constexpr double DIVIDER = 0.5;  // of the height
    auto divider = _waiting->add(make<Image>(Size{2, std::floor(DIVIDER * _height)}, timeFont.colour));
    divider->setAlpha(0.4);
    divider->setX(dividerX);
    centreY(*divider, localBounds());

    _ready = add(make<Container>());
    _ready->add(
        getPanel({.ids = {TextureId::BONUS_ON_LEFT, TextureId::BONUS_ON_MIDDLE, TextureId::BONUS_ON_RIGHT}},
                 {double(width), 0}));
    _collect =
        _ready->add(getScalableButton(collectButtonStyle, gettext("ui.collectBonusButton.collect.collect")));
    _collect->setX(width - _collect->width() - 0.75 * MARGIN);
    centreY(*_collect, localBounds());
    addTexts(*_ready, textX, _collect->x() - MARGIN, readyLabelFont, readyAmountFont, _title, _readyCoins);

    auto coins = add(getImage(TextureId::BONUS_COINS));
    coins->setX(coinsX);
    centreY(*coins, localBounds());
    onTap(*this, this, [this] { sigCounterClicked.dispatch(); });
}

// Adds a small label above a larger value.
void BonusCountdownComponent::addTexts(Container& face, double left, double right,
                                       const FontStyle& labelStyle, const FontStyle& valueStyle,
                                       Ref<Text>& label, Ref<Text>& value) {
    auto line = [&](const FontStyle& style, double top, double bottom) {  // parts of the height
        auto text = face.add(make<Text>(Size{right - left, (bottom - top) * _height}, style));
        text->setPosition({left, top * _height});
        text->setAutoScale(true);
        return text;
    };
    label = line(labelStyle, 0.06, 0.48);
    value = line(valueStyle, 0.34, 0.94);
}

void BonusCountdownComponent::setBonusCounterModel(const Ref<BonusCounterModel>& counter) {
    if (_counter == counter) return show();
    _counter = counter;
    for (Signal<>* signal : {&counter->sigCountdownStart, &counter->sigTick, &counter->sigCountdownComplete})
        signal->add(this, &BonusCountdownComponent::show);
    show();
}

void BonusCountdownComponent::setAllocation(double coins, std::string_view title, std::string_view label) {
    _title->setText(title);
    _label->setText(label);
    for (const Ref<Text>& text : {_coins, _readyCoins}) text->setText(formatCoins(coins));
}

void BonusCountdownComponent::show() {
    const bool isReady = _counter->bonusAvailable();
    _ready->setVisible(isReady);
    _waiting->setVisible(!isReady);
    if (isReady) return;
    const std::string time = CountdownTimeFormatter(":").format(_counter->remaining(), true);
    _time->setText(StringUtils::padLeft(time, 8, "0"));
}

Point BonusCountdownComponent::globalAnimationPosition() const {
    return _ready->toStage({_collect->x() + _collect->width() / 2, _height / 2});
}

// ---- Its mediator

BonusViewMediator::BonusViewMediator(Ref<BonusCountdownComponent> view, std::string name)
    : Mediator(std::move(name)), _view(std::move(view)) {
    on(NotesBonus::UPDATE_ALLOCATION_COUNTER, &BonusViewMediator::update);
    on(NotesVip::UPDATE_VIP_TIER_VIEWS, &BonusViewMediator::update);
    on(NotesPlusMode::PLUS_MODE_ENABLED, &BonusViewMediator::update);
    on(NotesPlusMode::PLUS_MODE_DISABLED, &BonusViewMediator::update);
    on(NotesBonus::BONUS_COINS_AWARDED, &BonusViewMediator::awarded);
}

void BonusViewMediator::onRegister() {
    _view->sigCounterClicked.add(this, [this] { send(NotesBonus::COLLECT_BONUS, name()); });
    _view->setBonusCounterModel(core().proxy<BonusAllocationProxy>().bonusCounterModel);
    update();
}

void BonusViewMediator::update() {
    constexpr int HOUR = 60;
    const auto& bonus = core().proxy<BonusAllocationProxy>();
    const int minutes = int(bonus.interval() / 60_s);
    const std::string title = bonus.isDoubled()     ? gettext("bonusTitleDouble")
                              : minutes == HOUR     ? gettext("bonusTitleHourly")
                              : minutes % HOUR == 0 ? gettext("bonusTitleHours", {{"hours", minutes / HOUR}})
                                                    : gettext("bonusTitleMinutes", {{"minutes", minutes}});
    _view->setAllocation(bonus.coins(), title, bonus.isDoubled() ? gettext("bonusTitleDouble") : tierLabel());
}

// "GOLD VIP x1.25"
std::string BonusViewMediator::tierLabel() const {
    const auto& vip = core().proxy<VipProxy>();
    if (vip.vipProfile() == VipProfile::MISSING) return gettext("bonusAmount");
    constexpr auto BONUS = PlusModeBenefitType::HOURLY_BONUS;
    const TierBonus& bonus = vip.currentTierModel()->bonus(BONUS);
    const std::string tier = gettext("bonusTier", {{"tier", vip.vipProfile()->tierName}});
    if (vip.multiplier(BONUS) == 1) return tier;
    return tier + " " + (vip.plusModeEnabled() ? bonus.plusDisplay : bonus.display);
}

void BonusViewMediator::awarded(double coins) {
    if (core().proxy<BonusAllocationProxy>().mediatorNameThatClaimedBonus != name()) return;
    constexpr Ms WAIT = 1_s;  // so that the coins land when the balance grows
    send(NotesAnimation::DO_COINS_TO_BALANCE, {_view->globalAnimationPosition(), coins, {}, WAIT});
}

}  // namespace kelo
