#include "slots/engine/controlbar/ControlBarMediator.hpp"

namespace slots {

ControlBarMediator::ControlBarMediator(Ref<ControlBar> view)
    : Mediator(ComponentTypes::CONTROL_BAR), _view(std::move(view)) {
    using Self = ControlBarMediator;
    on(NotesGameDataUpdate::NUMBER_LINE_CHANGED, &Self::handleNumberLinesChanged);
    on(NotesGameDataUpdate::COIN_SIZE_CHANGED, &Self::handleCoinSizeChanged);
    on(NotesGameDataUpdate::AVAILIABLE_COIN_SIZES_CHANGED, &Self::handleCoinSizeChanged);
    on(NotesGameDataUpdate::NUMBER_FREE_SPIN_CHANGED, &Self::handleFreeSpinsChanged);
    on(NotesComponent::DISPLAY_WIN_LINE_COUNT, &Self::displayWinLineCount);
    on(NotesComponent::SHOW_GAMBLE_BUTTON, &Self::showGambleButton);
    on(NotesComponent::FINAL_REEL_SPIN_COMPLETE, &Self::handleSpinComplete);
    on(NotesComponent::NEXT_WIN_ANIMATION, &Self::handleWinAnimationStart);
    on(NotesComponent::SHOW_BET_LINES, &Self::resetTexts);
    on(NotesApplication::APPLICATION_RESET_GAME, &Self::handleGameReset);
    on(NotesApplication::SLOT_GAME_STATE_CHANGED, &Self::onGameStateChanged);
    on(NotesApplication::SLOT_GAME_MODE_CHANGED, &Self::onGameModeChanged);
    _view->setButtonsEnable(false);
}

void ControlBarMediator::onRegister() {
    using Self = ControlBarMediator;
    _view->sigOnSpin.add(this, &Self::onSpin);
    _view->sigOnBetMax.add(this, &Self::onBetMax);
    _view->sigOnBetMaxLines.add(this, &Self::onBetMaxLines);
    _view->sigOnBetOne.add(this, &Self::onBetOne);
    _view->sigOnBetLinePlusClicked.add(this, &Self::onBetLinePlus);
    _view->sigOnBetLineMinusClicked.add(this, &Self::onBetLineMinus);
    _view->sigOnAutoSpinButtonClicked.add(this, &Self::onAutoSpin);
    _view->sigOnCoinSizeWindowClicked.add(this, &Self::onCoinSizeWindow);
    _view->sigOnGambleClicked.add(this, &Self::onGamble);
    _view->sigOnCoinsPlus.add(this, &Self::onCoinsPlus);
    _view->sigOnCoinsMinus.add(this, &Self::onCoinsMinus);
    _view->sigOnPaytableClicked.add(this, &Self::onPaytableClicked);
    _view->sigOnFreeSpinPressed.add(this, &Self::freeSpinPressHandler);
    _view->sigOnAutoFreeSpinPressed.add(this, &Self::autoFreeSpinPressHandler);
}

// ---- The player

// Sends this notification, which starts a spin, and returns true. While a bonus win or the end of a free-spin round
// is shown, a press skips that instead, and while the reels are shifting, it shifts them. Then this returns false.
bool ControlBarMediator::press(const rt::Note<>& note) {
    const bool isRoundOver = states().isFreeSpins() && !data().isSpinFree();
    if (states().isShiftingReels)
        send(NotesComponent::SHIFT_REELS);
    else if (states().showingBonusWin || isRoundOver)
        send(NotesComponent::SKIP_WIN_ANIMATIONS);
    else
        return send(note), true;
    return false;
}

void ControlBarMediator::onBetMax() {
    if (press(NotesComponent::BET_MAX_CLICKED)) send(NotesSound::PLAY_BETMAX_SOUND);
}

void ControlBarMediator::onBetMaxLines() {
    if (press(NotesComponent::BET_MAX_LINES_CLICKED)) send(NotesSound::PLAY_BETMAX_SOUND);
}

void ControlBarMediator::onBetLinePlus() {
    send(NotesComponent::BET_LINES_PLUS_CLICKED);
    send(NotesSound::PLAY_BETLINES_PLUS_SOUND);
}

void ControlBarMediator::onBetLineMinus() {
    send(NotesComponent::BET_LINES_MINUS_CLICKED);
    send(NotesSound::PLAY_BETLINES_MINUS_SOUND);
}

void ControlBarMediator::onGamble() {
    send(NotesComponent::GAMBLE_BUTTON_CLICKED);
    _view->setGambleButtonVisible(false);
}

void ControlBarMediator::onBetOne() {
    send(NotesComponent::BET_ONE_CLICKED);
    send(NotesSound::PLAY_BETONE_SOUND);
    send(NotesSound::PLAY_BETLINES_PLUS_SOUND);
}

// Sets the coin size first, because the sound depends on it.
void ControlBarMediator::onCoinsPlus(double coinSize) {
    data().setCoinSize(coinSize);
    send(NotesComponent::COIN_PLUS_BUTTON_CLICKED);
    send(NotesSound::PLAY_BET_COINS_PLUS_SOUND);
}

void ControlBarMediator::onCoinsMinus(double coinSize) {
    data().setCoinSize(coinSize);
    send(NotesComponent::COIN_MINUS_BUTTON_CLICKED);
    send(NotesSound::PLAY_BET_COINS_MINUS_SOUND);
}

void ControlBarMediator::onPaytableClicked() {
    send(NotesComponent::PAYTABLE_BUTTON_CLICKED);
    send(NotesSound::PLAY_OPEN_PAYTABLE_SOUND);
}

// Unlike press(), this starts the next free spin even while a bonus win is being shown.
void ControlBarMediator::pressFreeSpin(const rt::Note<>& note) {
    if (states().isShiftingReels)
        send(NotesComponent::SHIFT_REELS);
    else
        send(data().isSpinFree() ? note : NotesComponent::SKIP_WIN_ANIMATIONS);
}

void ControlBarMediator::freeSpinPressHandler() {
    if (!canToggleAutoSpin()) states().isAutoSpin = false;
    pressFreeSpin(NotesComponent::FREE_SPIN_PRESSED);
}

// Where the player can toggle automatic spins, a press starts none as long as the last one is running or shows its wins:
// the next one will start by itself.
void ControlBarMediator::autoFreeSpinPressHandler() {
    states().isAutoSpin = !canToggleAutoSpin() || !states().isAutoSpin;
    const bool goesOn = states().isSpinning() ||
                        (states().isReadyToSpin() && states().currentState() != SlotGameState::STANDING_BY);
    if (!canToggleAutoSpin() || (states().isAutoSpin && !goesOn))
        pressFreeSpin(NotesComponent::FREE_AUTO_SPIN_PRESSED);
    setButtons();
}

// ---- The game

void ControlBarMediator::setButtons() {
    const bool isReady = states().isReadyToSpin(), isFree = states().isFreeSpins();
    if (states().showingBonusWin && states().currentState() == SlotGameState::PLAYING_SYMBOL_ANIMATIONS)
        _view->enableButtonExceptions();
    else
        _view->setButtonsEnable(isReady && !states().showingBonusWin &&
                                states().currentMode() == SlotGameMode::NORMAL_SPINS);
    _view->setFreeSpinButtonsEnabled(isFree && isReady, isFree && (isReady || canToggleAutoSpin()));
    _view->toggleAutoFreeSpinButtons(states().isAutoSpin);
}

void ControlBarMediator::onGameStateChanged(SlotGameState state) {
    if (state == SlotGameState::PLAYING_LOOP_REEL_ANIMATIONS) _view->updateTextsOnSpin();
    if (state == SlotGameState::STANDING_BY && states().previousState() == SlotGameState::INITIALIZING)
        _view->resetTexts();
    if (state == SlotGameState::SHOWING_ALL_WINNING_LINES && !data().lastSpinResult()->isBonusGame)
        _view->setFreeSpinValue(data().freeSpinRemaining());
    setButtons();
}

void ControlBarMediator::onGameModeChanged(SlotGameMode mode) {
    if (mode == SlotGameMode::FREE_SPINS || mode == SlotGameMode::FEATURE_SELECTING)
        _view->clearTextOnWinAnimation();
    if (mode == SlotGameMode::FREE_SPINS) {
        _view->setState(ControlBar::FREESPIN_STATE);
        _view->setFreeSpinValue(data().freeSpinRemaining());
    }
    if (mode == SlotGameMode::NORMAL_SPINS) {
        _view->setState(ControlBar::NORMAL_STATE);
        _view->resetTexts();
    }
    if (states().previousMode() == SlotGameMode::FREE_SPINS) states().isAutoSpin = false;
    setButtons();
}

// Free spins that the current spin has won are left out until the player has seen the win.
void ControlBarMediator::handleFreeSpinsChanged() {
    _view->setFreeSpinValue(data().freeSpinRemaining() - data().freespinsGained());
}

void ControlBarMediator::handleWinAnimationStart() {
    _view->showWinSummary(*data().winVoIterator().current());
}

void ControlBarMediator::handleSpinComplete() {
    const SpinResponseVO& spin = *data().lastSpinResult();
    _view->updateStateWithResult(spin.isWinningSpin(), spin.grossWin, states().isFreeSpins());
}

}  // namespace slots
