#include "slots/canyonrush/Dialogs.hpp"

#include <algorithm>

#include "slots/canyonrush/Configuration.hpp"
#include "slots/engine/Notes.hpp"

namespace canyonrush {

using namespace slots;

// ---- The view

constexpr rt::Ms FADING = 300_ms;

BonusGame_canyonrush::BonusGame_canyonrush(ViewComponentFactory& parts, Ref<AbstractSlotComponentSkin> skin)
    : AbstractSlotComponent(parts, std::move(skin)) {
    setTouchable(false);
}

void BonusGame_canyonrush::init() {
    AbstractSlotComponent::init();
    const auto& skin = componentSkin<BonusWinFrameSkin>();
    auto picture = add(getImage(skin.TextureBonusWinGreen));
    picture->setPosition({-std::floor(picture->width() / 2), -std::floor(picture->height() / 2)});
    auto addLine = [this](rt::Size box, const rt::TextStyle& style) {
        auto line = add(getTextField(box, style, "", true));
        line->setPivot({box.width / 2, box.height / 2});
        return line;
    };
    _heading = addLine({500, 90}, skin.heading);
    _heading->setY(-75);
    _words = addLine({500, 90}, skin.words);
    _number = addLine({440, 180}, skin.number);
    _number->setY(24);
    _sum = add(getTextField({0, 180}, skin.sum));
    _sum->setY(88);
    const rt::Rect& game = slotContext.gameBounds;
    setPosition({std::floor(game.width / 2), std::floor(game.height / 2) - 30});
    setVisible(false);
}

void BonusGame_canyonrush::show(Kind kind, double value) {
    constexpr rt::Ms GROWING = 1700_ms;
    const bool isSum = kind == Kind::summary;
    _heading->setText(isSum ? "Bonus Complete" : kind == Kind::intro ? "You Won" : "RETRIGGER");
    _words->setText(isSum ? "You Won" : "FREE SPINS");
    _words->setY(isSum ? 0 : 108);
    _number->setText((kind == Kind::retrigger ? "+" : "") + shortAmount(value));
    _number->setVisible(!isSum);
    _sum->setVisible(isSum);
    if (isSum)
        countUp(*_sum, componentSkin<BonusWinFrameSkin>().sum, value, 440, 1.5_s,
                [value](double coins) { return shortAmount(coins < value ? std::floor(coins) : value); });
    _kind = kind;
    rt::Tween::endAll(*this);
    setVisible(true);
    setScale(0);
    setAlpha(0);
    fade(1, {});
    auto grow = getTween(*this, GROWING);
    grow->to(rt::Prop::scale, 1);
    grow->sigDone.add(this, &BonusGame_canyonrush::shrink);
    grow->play();
}

void BonusGame_canyonrush::shrink() {
    constexpr rt::Ms SHRINKING = 2_s;
    fade(0, SHRINKING - FADING);
    auto tween = getTween(*this, SHRINKING);
    tween->to(rt::Prop::scale, 0).ease(rt::ease::cubicIn);  // slowly at first, so that it can be read
    tween->sigDone.add(this, [this] {
        setVisible(false);
        sigHidden.dispatch(_kind);
    });
    tween->play();
}

// Fades the dialog only while it is small, because half-transparent words over symbols can't be read.
void BonusGame_canyonrush::fade(double alpha, rt::Ms delay) {
    auto tween = getTween(*this, FADING);
    tween->to(rt::Prop::alpha, alpha).delay(delay);
    tween->play();
}

// ---- Its mediator

BonusGameMediator_canyonrush::BonusGameMediator_canyonrush(Ref<BonusGame_canyonrush> view,
                                                           Ref<CoinShower> coins)
    : Mediator(ComponentTypes::BONUS_SELECTOR), _view(std::move(view)), _coins(std::move(coins)) {
    on(NotesApplication::SLOT_GAME_MODE_CHANGED, &BonusGameMediator_canyonrush::changeMode);
    on(NotesComponent_canyonrush::ADD_FREE_SPIN, &BonusGameMediator_canyonrush::addFreeSpins);
}

void BonusGameMediator_canyonrush::onRegister() {
    _view->sigHidden.add(this, &BonusGameMediator_canyonrush::announceEnd);
}

void BonusGameMediator_canyonrush::show(Kind kind, double value) {
    _newsHold = core().service<SlotRequestService>()->holdNews();
    _coins->endShower();  // its amount is as wide as the dialog
    _view->show(kind, value);
}

// There is no intro when the player comes back to a round that had already started.
void BonusGameMediator_canyonrush::changeMode(SlotGameMode mode) {
    const auto& spin = data().lastSpinResult();
    if (mode == SlotGameMode::FREE_SPINS) {
        if (!spin || !spin->isBonusGame) return;
        _isIntroShowing = true;
        show(Kind::intro, data().freeSpinRemaining());
        send(NotesComponent_canyonrush::BONUS_INTRO_DIALOG_SHOWN);
    } else if (core().proxy<SlotStatesProxy>().previousMode() == SlotGameMode::FREE_SPINS) {
        // If a handshake has ended the round, it no longer tells what the round has won.
        show(Kind::summary, spin ? spin->freeSpins.accumulativeWin : data().accumulativeWins());
        send(NotesComponent_canyonrush::BONUS_SUMMARY_DIALOG_SHOWN);
    }
}

void BonusGameMediator_canyonrush::addFreeSpins(int scatters) {
    constexpr int ADDED[] = {0, 0, 5, 7, 15, 20};
    if (!_isIntroShowing) show(Kind::retrigger, ADDED[std::clamp(scatters, 0, 5)]);
}

void BonusGameMediator_canyonrush::announceEnd(Kind kind) {
    _newsHold = nullptr;
    if (kind == Kind::retrigger) return send(NotesComponent_canyonrush::GREEN_WIN_SHOW);
    if (kind == Kind::summary) return send(NotesComponent_canyonrush::BONUS_SUMMARY_DIALOG_HIDDEN);
    _isIntroShowing = false;
    send(NotesComponent_canyonrush::BONUS_INTRO_DIALOG_HIDDEN);
}

}  // namespace canyonrush
