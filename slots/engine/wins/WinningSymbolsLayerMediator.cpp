#include "slots/engine/wins/WinningSymbolsLayerMediator.hpp"

#include "runtime/loop/Loop.hpp"

namespace slots {

WinningSymbolsLayerMediator::WinningSymbolsLayerMediator(Ref<WinningSymbolsLayer> view)
    : Mediator(ComponentTypes::WINNING_SYMBOLS_LAYER), _view(std::move(view)) {
    on(NotesComponent::SPIN_CLICKED, &WinningSymbolsLayerMediator::handleSpinClicked);
    on(NotesComponent::SHIFTING_REELS_STARTED, &WinningSymbolsLayerMediator::stopWinAnimation);
    on(NotesComponent::SHOW_BET_LINES, &WinningSymbolsLayerMediator::stopWinAnimationAndReset);
    on(NotesComponent::BET_ONE_CLICKED, &WinningSymbolsLayerMediator::stopWinAnimationAndReset);
    on(NotesComponent::BET_LINES_MINUS_CLICKED, &WinningSymbolsLayerMediator::stopWinAnimationAndReset);
    on(NotesComponent::BET_LINES_PLUS_CLICKED, &WinningSymbolsLayerMediator::stopWinAnimationAndReset);
    on(NotesComponent::SKIP_WIN_ANIMATIONS, &WinningSymbolsLayerMediator::skipWinAnimations);
    on(NotesApplication::APPLICATION_RESET_GAME, &WinningSymbolsLayerMediator::stopWinAnimation);
    on(NotesComponent::FINAL_REEL_SPIN_COMPLETE, &WinningSymbolsLayerMediator::handleSpinComplete);
    on(NotesComponent::DISPLAY_ALL_WINNING_LINES_COMPLETE,
       &WinningSymbolsLayerMediator::playWinAnimationHandler);
}

void WinningSymbolsLayerMediator::onRegister() {
    _view->sigOnCurrentWinComplete.add(this, &WinningSymbolsLayerMediator::handleCurrentAnimationComplete);
}

void WinningSymbolsLayerMediator::handleSpinClicked() {
    stopWinAnimation();
    _newsHold = core().service<SlotRequestService>()->holdNews();
}

void WinningSymbolsLayerMediator::handleSpinComplete() {
    if (!data().lastSpinResult()->isWinningSpin() && !states().isSpinning()) _newsHold = nullptr;
    if (!core().mediator(ComponentTypes::WIN_LINES)) playWinAnimationHandler();
}

// ---- From win to win

void WinningSymbolsLayerMediator::playWinAnimationHandler() {
    if (!data().lastSpinResult()->isWinningSpin()) return;
    states().setCurrentState(SlotGameState::PLAYING_SYMBOL_ANIMATIONS);
    playNextAnimation();
}

void WinningSymbolsLayerMediator::playNextAnimation() {
    constexpr rt::Ms PAUSE = 100_ms;
    rt::loop().after(this, PAUSE, [this] {
        if (states().currentState() != SlotGameState::PLAYING_SYMBOL_ANIMATIONS) return;
        _view->playWinningSymbolAnimations(*data().winVoIterator().next());
        data().setWinningSymbolBounds(_view->getWinningSymbolBoxBounds());
        send(NotesComponent::NEXT_WIN_ANIMATION);
    });
}

void WinningSymbolsLayerMediator::handleCurrentAnimationComplete() {
    const Ref<WinVO> win = data().winVoIterator().current();
    send(NotesComponent::A_WINNING_SYMBOL_ANIMATION_COMPLETE, int(++_played));
    if (_played >= data().winVoIterator().totalWins()) _newsHold = nullptr;
    const bool goesOn = !data().lastSpinResult()->isBonusGame || checkWinVOInABounsRoundWin(*win);
    if (win.as<ScatterWinVO>()) data().countFreespinsGained();
    if (!goesOn) return;
    send(NotesComponent::HIDE_WINLINE);
    goOn();
}

void WinningSymbolsLayerMediator::goOn() {
    if (states().currentState() != SlotGameState::PLAYING_SYMBOL_ANIMATIONS) return;
    const std::size_t all =
        data().winVoIterator().totalWins() * std::size_t(_view->numberFreespinAnimationsLoops());
    if (!states().isFreeSpins() || _played < all) return playNextAnimation();
    _played = 0;
    if (!data().isSpinFree())
        finishFreeSpinRoundIfnecessary();
    else if (states().isAutoSpin)
        send(NotesComponent::FREE_AUTO_SPIN_PRESSED);
    else
        playNextAnimation();
}

// ---- The end

void WinningSymbolsLayerMediator::stopWinAnimation() {
    _played = 0;
    _newsHold = nullptr;
    data().countFreespinsGained();
    _view->stopWinningSymbolAnimations();
    finishFreeSpinRoundIfnecessary();
}

void WinningSymbolsLayerMediator::stopWinAnimationAndReset() {
    states().setCurrentState(SlotGameState::STANDING_BY);
    stopWinAnimation();
}

// The player has pressed to skip the wins. Free spins that were won then begin, a round that is over ends, and automatic
// spins go on.
void WinningSymbolsLayerMediator::skipWinAnimations() {
    states().setCurrentMode(SlotGameMode::FREE_SPINS);
    stopWinAnimationAndReset();
    if (data().isSpinFree() && states().isAutoSpin) send(NotesComponent::FREE_AUTO_SPIN_PRESSED);
}

void WinningSymbolsLayerMediator::finishFreeSpinRoundIfnecessary() {
    if (!states().isFreeSpins() || data().isSpinFree() || states().isShiftingReels) return;
    send(NotesApplication::APPLICATION_COUNT_UP_WINNING_REQUEST);
    states().setCurrentMode(SlotGameMode::NORMAL_SPINS);
    if (!states().isSpinning()) states().setCurrentState(SlotGameState::STANDING_BY);
}

}  // namespace slots
