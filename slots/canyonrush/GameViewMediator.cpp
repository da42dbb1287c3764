#include "slots/canyonrush/GameViewMediator.hpp"

#include <algorithm>
#include <set>

#include "slots/canyonrush/Configuration.hpp"
#include "slots/canyonrush/ControlBar.hpp"
#include "slots/canyonrush/Paytable.hpp"
#include "slots/canyonrush/Reels.hpp"
#include "slots/canyonrush/Wins.hpp"

namespace canyonrush {

using namespace slots;

SlotGameViewMediator_canyonrush::SlotGameViewMediator_canyonrush(Ref<SlotGameView_canyonrush> view)
    : Mediator(ComponentTypes::MAIN_VIEW), _view(std::move(view)) {
    using Self = SlotGameViewMediator_canyonrush;
    on(NotesApplication::HANDSHAKE_COMPLETE, &Self::greet);
    on(NotesApplication::SLOT_GAME_MODE_CHANGED, &Self::changeMode);
    on(NotesComponent::SPIN_CLICKED, &Self::restBanner);
    on(NotesGameDataUpdate::SPIN_RESPONSE_RECIEVED, &Self::awaitScatters);
    on(NotesGameDataUpdate::NUMBER_FREE_SPIN_CHANGED, &Self::updateSpins);
    on(NotesComponent::REEL_SPIN_COMPLETE, &Self::startStampede);
    on(NotesComponent::FINAL_REEL_SPIN_COMPLETE, &Self::nameTheWin);
    on(NotesComponent_canyonrush::ADD_FREE_SPIN, &Self::showRetrigger);
}

void SlotGameViewMediator_canyonrush::onRegister() {
    // If the game is reset during free spins, the server's sum of their wins may differ from the one shown.
    core().service<SlotRequestService>()->sigHandShakeResponse.add(
        this, [this] { _view->updateAcc(data().accumulativeWins()); });
    core().add(rt::make<ControlBarMediator_canyonrush>(_view->controlBar).as<Mediator>());
    if (auto paytable = _view->payTable.as<WebPaytable_canyonrush>())
        core().add(rt::make<PaytableMediator_canyonrush>(paytable).as<Mediator>());
    else
        core().add(rt::make<PaytableMediator>(_view->payTable).as<Mediator>());
    core().add(rt::make<CoinShowerMediator>(_view->coinShower).as<Mediator>());
    core().add(rt::make<BonusGameMediator_canyonrush>(_view->bonusGame, _view->coinShower).as<Mediator>());
    core().add(rt::make<SymbolsLayerMediator_canyonrush>(_view->symbolsLayer).as<Mediator>());
    core().add(rt::make<WinningSymbolsLayerMediator_canyonrush>(_view->winningSymbolsLayer).as<Mediator>());
    core().add(rt::make<MutliLayerMediator>(_view->multi).as<Mediator>());
}

// ---- A spin

void SlotGameViewMediator_canyonrush::restBanner() {
    _view->changLogo(states().isFreeSpins() ? TextWin::State::FreeSpins : TextWin::State::Logo);
}

void SlotGameViewMediator_canyonrush::awaitScatters() {
    if (const rt::Ms time = spin().suspense(); time > 0_ms)
        _view->symbolsLayer->updateAnticipationTimes(time);
}

// The herd starts when the reel before the one with the second scatter has come to rest.
void SlotGameViewMediator_canyonrush::startStampede(int reel) {
    const int second = spin().reelOfSecondScatter();
    const rt::Ms time = spin().suspense();
    if (second == reel + 1 && time > 0_ms) _view->showBullDashing(second - 1, time);
}

void SlotGameViewMediator_canyonrush::nameTheWin() {
    const SpinResponseVO& spin = *data().lastSpinResult();
    if (!spin.isWinningSpin()) return;
    _view->changLogo(wordFor(spin));
    if (states().isFreeSpins()) _view->updateAcc(data().accumulativeWins());
}

TextWin::State SlotGameViewMediator_canyonrush::wordFor(const SpinResponseVO& spin) const {
    if (spin.isBonusGame && !states().isFreeSpins()) return TextWin::State::Bonus;
    if (spin.isBigWin) return TextWin::State::BigWin;
    TextWin::State word = _view->banner->state();
    for (const auto& win : spin.wins) {
        std::set<int> reels;
        for (const SymbolVO& symbol : win->symbols) reels.insert(symbol.reelIndex);
        const bool isScatter = bool(win.as<ScatterWinVO>());
        if (!spin.isBonusGame && !isScatter && reels.size() == 5) return TextWin::State::FiveOfAKind;
        if (!spin.isBonusGame && isScatter) word = TextWin::State::Scatter;
        if (std::any_of(win->symbols.begin(), win->symbols.end(),
                        [](const SymbolVO& symbol) { return symbol.symbolName == "W"; }))
            return TextWin::State::WildMatch;
    }
    return word;
}

// ---- Free spins

// Free spins that the current spin has won are left out until the player has seen the win.
void SlotGameViewMediator_canyonrush::updateSpins(int count) {
    _view->updateSpin(count - data().freespinsGained());
}

void SlotGameViewMediator_canyonrush::changeMode() {
    if (!states().isFreeSpins()) {
        _view->hideBonus();
        return _view->changLogo(TextWin::State::Logo);
    }
    _view->showBonus();
    _view->updateAcc(data().accumulativeWins());
    _view->changLogo(TextWin::State::FreeSpins);
}

void SlotGameViewMediator_canyonrush::showRetrigger() {
    _view->changLogo(TextWin::State::Retrigger);
}

}  // namespace canyonrush
