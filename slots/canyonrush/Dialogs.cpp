#include "slots/canyonrush/Dialogs.hpp"

#include <algorithm>

#include "runtime/value/Number.hpp"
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
    constexpr rt::Size LINE{500, 90};
    const auto& skin = componentSkin<BonusWinFrameSkin>();
    auto picture = add(getImage(skin.TextureBonusWinGreen));
    picture->setPosition({-std::floor(picture->width() / 2), -std::floor(picture->height() / 2)});
    for (double top = -120; auto& line : _lines) {
        line = add(getTextField(LINE, skin.words, "", true));
        line->setPosition({-LINE.width / 2, top});
        top += LINE.height;
    }
    const rt::Rect& game = slotContext.gameBounds;
    setPosition({std::floor(game.width / 2), std::floor(game.height / 2) - 30});
    setVisible(false);
}

void BonusGame_canyonrush::show(Kind kind, double value) {
    static constexpr rt::Ms GROWING = 1700_ms, SHRINKING = 2_s;
    const std::string number = rt::numberText(value);
    const std::array<std::string, 3> texts =
        kind == Kind::intro ? std::array{std::string("You Won"), number, std::string("FREE SPINS")}
        : kind == Kind::retrigger
            ? std::array{std::string("RETRIGGER"), "+" + number, std::string("FREE SPINS")}
            : std::array{std::string("Bonus Complete"), std::string("You Won"), number};
    const auto& skin = componentSkin<BonusWinFrameSkin>();
    const std::size_t numberLine = kind == Kind::summary ? 2 : 1;
    for (std::size_t i = 0; i < texts.size(); ++i) {
        _lines[i]->setStyle(i == numberLine ? skin.number : skin.words);
        _lines[i]->setText(texts[i]);
    }
    _kind = kind;
    rt::Tween::endAll(*this);
    setVisible(true);
    setScale(0);
    setAlpha(0);
    fade(1, {});
    auto grow = getTween(*this, GROWING);
    grow->to(rt::Prop::scale, 1);
    grow->sigDone.add(this, [this] { shrink(SHRINKING); });
    grow->play();
}

void BonusGame_canyonrush::hide() {
    if (!visible()) return;
    rt::Tween::endAll(*this);
    shrink(FADING);
}

void BonusGame_canyonrush::shrink(rt::Ms duration) {
    fade(0, duration - FADING);
    auto tween = getTween(*this, duration);
    tween->to(rt::Prop::scale, 0).ease(rt::ease::cubicIn);  // there is time to read it
    tween->sigDone.add(this, [this] {
        setVisible(false);
        sigHidden.dispatch(_kind);
    });
    tween->play();
}

// Only while it is small: words over symbols can't be read.
void BonusGame_canyonrush::fade(double alpha, rt::Ms delay) {
    auto tween = getTween(*this, FADING);
    tween->to(rt::Prop::alpha, alpha).delay(delay);
    tween->play();
}

// ---- Its mediator

BonusGameMediator_canyonrush::BonusGameMediator_canyonrush(Ref<BonusGame_canyonrush> view)
    : Mediator(ComponentTypes::BONUS_SELECTOR), _view(std::move(view)) {
    on(NotesApplication::SLOT_GAME_MODE_CHANGED, &BonusGameMediator_canyonrush::changeMode);
    on(NotesComponent_canyonrush::ADD_FREE_SPIN, &BonusGameMediator_canyonrush::addFreeSpins);
    on(NotesComponent::SPIN_CLICKED, &BonusGameMediator_canyonrush::hideDialog);
}

void BonusGameMediator_canyonrush::onRegister() {
    _view->sigHidden.add(this, &BonusGameMediator_canyonrush::announceEnd);
}

// A round that the player comes back to has no intro.
void BonusGameMediator_canyonrush::changeMode(SlotGameMode mode) {
    auto& states = core().proxy<SlotStatesProxy>();
    const auto& spin = data().lastSpinResult();
    if (mode == SlotGameMode::FREE_SPINS) {
        if (!spin || !spin->isBonusGame) return;
        _isIntroShowing = true;
        _view->show(Kind::intro, data().freeSpinRemaining());
        send(NotesComponent_canyonrush::BONUS_INTRO_DIALOG_SHOWN);
    } else if (states.previousMode() == SlotGameMode::FREE_SPINS) {
        states.isAutoSpin = false;
        _view->show(Kind::summary, data().accumulativeWins());
        send(NotesComponent_canyonrush::BONUS_SUMMARY_DIALOG_SHOWN);
    }
}

void BonusGameMediator_canyonrush::addFreeSpins(int scatters) {
    constexpr int ADDED[] = {0, 0, 5, 7, 15, 20};
    if (!_isIntroShowing) _view->show(Kind::retrigger, ADDED[std::clamp(scatters, 0, 5)]);
}

void BonusGameMediator_canyonrush::announceEnd(Kind kind) {
    if (kind == Kind::retrigger) return send(NotesComponent_canyonrush::GREEN_WIN_SHOW);
    if (kind == Kind::summary) return send(NotesComponent_canyonrush::BONUS_SUMMARY_DIALOG_HIDDEN);
    _isIntroShowing = false;
    send(NotesComponent_canyonrush::BONUS_INTRO_DIALOG_HIDDEN);
}

}  // namespace canyonrush
