#include "slots/canyonrush/Wins.hpp"

#include "slots/canyonrush/Configuration.hpp"

namespace canyonrush {

using namespace slots;

WinningSymbolsLayerMediator_canyonrush::WinningSymbolsLayerMediator_canyonrush(Ref<WinningSymbolsLayer> view)
    : WinningSymbolsLayerMediator(std::move(view)) {
    using Self = WinningSymbolsLayerMediator_canyonrush;
    on(NotesComponent_canyonrush::GREEN_WIN_SHOW, &Self::resume);
    on(NotesComponent_canyonrush::BONUS_INTRO_DIALOG_SHOWN, &Self::showIntro);
    on(NotesComponent_canyonrush::BONUS_INTRO_DIALOG_HIDDEN, &Self::hideIntro);
}

void WinningSymbolsLayerMediator_canyonrush::playWinAnimationHandler() {
    if (states().isSpinning() && states().currentState() != SlotGameState::PLAYING_OUTRO_REEL_ANIMATIONS)
        return;  // the next automatic free spin has already started
    _isScatterNews = true;
    WinningSymbolsLayerMediator::playWinAnimationHandler();
}

// If scatters have won free spins, a round begins, or free spins are added to the current one.
bool WinningSymbolsLayerMediator_canyonrush::checkWinVOInABounsRoundWin(const WinVO& win) {
    if (!dynamic_cast<const ScatterWinVO*>(&win) || !data().isSpinFree()) return true;
    if (states().isFreeSpins()) return !addFreeSpins();
    _isScatterNews = false;
    states().setCurrentMode(SlotGameMode::FREE_SPINS);
    return true;
}

bool WinningSymbolsLayerMediator_canyonrush::addFreeSpins() {
    if (!std::exchange(_isScatterNews, false) || _isIntroShowing) return false;
    _isWaiting = true;
    states().showingBonusWin = false;  // lets the next tap on the reels start a spin
    send(NotesComponent_canyonrush::ADD_FREE_SPIN, int(data().lastSpinResult()->scatters.size()));
    return true;
}

void WinningSymbolsLayerMediator_canyonrush::resume() {
    if (std::exchange(_isWaiting, false)) goOn();
}

void WinningSymbolsLayerMediator_canyonrush::stopWinAnimation() {
    _isWaiting = false;
    WinningSymbolsLayerMediator::stopWinAnimation();
}

// A player who skips the scatter win is still told of the free spins that it adds.
void WinningSymbolsLayerMediator_canyonrush::skipWinAnimations() {
    const auto& spin = data().lastSpinResult();
    if (states().isFreeSpins() && spin && spin->isBonusGame && addFreeSpins()) return stopShowing();
    WinningSymbolsLayerMediator::skipWinAnimations();
}

}  // namespace canyonrush
