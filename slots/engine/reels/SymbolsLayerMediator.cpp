#include "slots/engine/reels/SymbolsLayerMediator.hpp"

#include <algorithm>

namespace slots {

SymbolsLayerMediator::SymbolsLayerMediator(Ref<SymbolsLayer> view)
    : Mediator(ComponentTypes::SYMBOLS_LAYER), _view(std::move(view)) {
    on(NotesComponent::SPIN_CLICKED, &SymbolsLayerMediator::handleSpinClicked);
    on(NotesComponent::STOP_SPIN_CLICKED, &SymbolsLayerMediator::handleStopClicked);
    on(NotesGameDataUpdate::SPIN_RESPONSE_RECIEVED, &SymbolsLayerMediator::updateResult);
    on(NotesApplication::APPLICATION_RESET_GAME, &SymbolsLayerMediator::handleGameReset);
    on(NotesApplication::SLOT_GAME_MODE_CHANGED, &SymbolsLayerMediator::changeStrips);
}

void SymbolsLayerMediator::onRegister() {
    _view->sigClick.add(this, &SymbolsLayerMediator::onViewClick);
    _view->sigLoopReelAnimationsStarted.add(this, &SymbolsLayerMediator::onLoopReelAnimationsStarted);
    _view->sigAllLoopingReelAnimationsStarted.add(this,
                                                  &SymbolsLayerMediator::onAllLoopReelAnimationsStarted);
    _view->sigReelStopping.add(this, &SymbolsLayerMediator::onReelStopping);
    _view->sigReelSpinComplete.add(this, &SymbolsLayerMediator::onReelSpinComplete);
    _view->sigSymbolLandingAnimationsComplete.add(this,
                                                  &SymbolsLayerMediator::onSymbolLandingAnimationsComplete);
}

void SymbolsLayerMediator::onViewClick() {
    if (!states().isReadyToSpin()) return;
    const bool isOver = states().isFreeSpins() && !data().isSpinFree();
    send(states().showingBonusWin || isOver ? NotesComponent::SKIP_WIN_ANIMATIONS
                                            : NotesComponent::SPIN_CLICKED);
}

void SymbolsLayerMediator::changeStrips() {
    const SlotContext& game = *core().proxy<SlotContextProxy>().slotContext;
    if (game.freeSpinsRoundReelSymbolIDsOrder.empty()) return;
    _view->setRollingOrder(states().isFreeSpins() ? game.freeSpinsRoundReelSymbolIDsOrder
                                                  : game.symbolsRollingOrder);
}

// ---- The reels turn

void SymbolsLayerMediator::handleSpinClicked() {
    states().setCurrentState(SlotGameState::PLAYING_INTRO_REEL_ANIMATIONS);
    _isSoundPlayed = false;
    _view->playReelAnimation();
}

void SymbolsLayerMediator::onAllLoopReelAnimationsStarted() {
    states().setCurrentState(SlotGameState::PLAYING_LOOP_REEL_ANIMATIONS);
}

// ---- They stop, one after the other

void SymbolsLayerMediator::onReelStopping(int reel) {
    states().setCurrentState(SlotGameState::PLAYING_OUTRO_REEL_ANIMATIONS);
    send(NotesSound::PLAY_SPIN_FINISHING_SOUND);
    if (reel == _view->lastReel()) {
        send(NotesSound::PLAY_FINAL_REEL_HITS_BOTTOM);
        send(NotesComponent::FINAL_REEL_SPIN_HIT_BOTTOM);
    } else {
        if (!_view->isStopForced()) announceAnticipation(reel + 1);
        send(NotesSound::PLAY_REEL_HITS_BOTTOM, reel);
        send(NotesComponent::REEL_SPIN_HIT_BOTTOM, reel);
    }
    playSymbolLandingAnimation(reel);
}

void SymbolsLayerMediator::playSymbolLandingAnimation(int reel) {
    if (states().isFreeSpins() || !isReelLandingAnimationAvailableOnReel(reel)) return;
    if (_view->playSymbolLandingAnimationsOnReel(reel, checkBonusElegibility(reel)))
        send(NotesSound::PLAY_REEL_LAND_BOTTOM_SOUND, reel);
}

void SymbolsLayerMediator::onSymbolLandingAnimationsComplete(int reel) {
    send(NotesComponent::SYMBOL_LANDING_ANIMATIONS_COMPLETE, reel);
}

void SymbolsLayerMediator::announceAnticipation(int reel) {
    const std::vector<int>& reels = data().lastSpinResult()->anticipationReels;
    if (std::find(reels.begin(), reels.end(), reel) == reels.end()) return;
    send(NotesComponent::ANTICIPATION_REEL_STOPPING);
    if (!std::exchange(_isSoundPlayed, true)) send(NotesSound::PLAY_SPIN_ANTICIPATION_SOUND);
    _view->playAnticipationAnimation(reel);
}

void SymbolsLayerMediator::onReelSpinComplete(int reel) {
    if (reel == _view->lastReel())
        onSpinComplete();
    else
        send(NotesComponent::REEL_SPIN_COMPLETE, reel);
}

// ---- The end of a spin

void SymbolsLayerMediator::onSpinComplete() {
    if (data().lastSpinResult()->isWinningSpin()) {
        send(NotesApplication::APPLICATION_COUNT_UP_WINNING_REQUEST);
        send(NotesSound::PLAY_WIN_SOUND);
    } else {
        endLostSpin();
    }
    send(NotesComponent::FINAL_REEL_SPIN_COMPLETE);
    if (updateBalanceNow()) send(NotesApplication::APPLICATION_SPIN_COMPLETE_UPDATE_REQUEST);
}

bool SymbolsLayerMediator::updateBalanceNow() const {
    return _updateWinningPerSpinDuringFreeSpins || !states().isFreeSpins() || !data().isSpinFree();
}

// An automatic free spin starts from here. The notifications that onSpinComplete() sends after this still belong to
// the spin that has ended.
void SymbolsLayerMediator::endLostSpin() {
    states().setCurrentState(SlotGameState::STANDING_BY);
    if (!states().isFreeSpins()) return;
    if (!data().isSpinFree())
        states().setCurrentMode(SlotGameMode::NORMAL_SPINS);
    else if (states().isAutoSpin)
        send(NotesComponent::FREE_AUTO_SPIN_PRESSED);
}

}  // namespace slots
