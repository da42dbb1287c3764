#include "slots/canyonrush/Wins.hpp"

#include "slots/canyonrush/Configuration.hpp"

namespace canyonrush {

using namespace slots;

WinningSymbolsLayerMediator_canyonrush::WinningSymbolsLayerMediator_canyonrush(Ref<WinningSymbolsLayer> view)
    : WinningSymbolsLayerMediator(std::move(view)) {
    on(NotesComponent_canyonrush::GREEN_WIN_SHOW, &WinningSymbolsLayerMediator_canyonrush::goOn);
}

// Scatters begin a round of free spins. If they add some to it, the next win waits until a dialog has told of them.
bool WinningSymbolsLayerMediator_canyonrush::checkWinVOInABounsRoundWin(const WinVO& win) {
    if (!dynamic_cast<const ScatterWinVO*>(&win) || !data().isSpinFree()) return true;
    if (!states().isFreeSpins()) {
        states().setCurrentMode(SlotGameMode::FREE_SPINS);
        return true;
    }
    if (data().freespinsGained() == 0) return true;  // the player knows of them
    send(NotesComponent_canyonrush::ADD_FREE_SPIN, int(win.symbols.size()));
    return false;
}

}  // namespace canyonrush
