#pragma once
#include "runtime/core/Core.hpp"
#include "slots/engine/Notes.hpp"
#include "slots/engine/SlotDataProxy.hpp"
#include "slots/engine/SlotStatesProxy.hpp"
#include "slots/engine/wins/WinningSymbolsLayer.hpp"

namespace slots {

// Shows the wins of a spin one after the other, again and again, until the player's next press. An automatic free
// spin shows them once and then starts the next spin, and the last free spin shows them once and then ends the round.
// The first win is shown when the last reel is at rest. If a game shows all winning lines before that, it has a mediator
// named WIN_LINES, which sends DISPLAY_ALL_WINNING_LINES_COMPLETE.
class WinningSymbolsLayerMediator : public rt::Mediator {
public:
    explicit WinningSymbolsLayerMediator(Ref<WinningSymbolsLayer> view);

protected:
    // Called after each win of a spin with a bonus, such as free spins. These begin when the player presses SPIN; a game
    // that begins them by itself sets the mode here. Returns false if the next win must wait for goOn().
    virtual bool checkWinVOInABounsRoundWin(const WinVO&) { return true; }
    void goOn();

    SlotDataProxy& data() const { return core().proxy<SlotDataProxy>(); }
    SlotStatesProxy& states() const { return core().proxy<SlotStatesProxy>(); }

private:
    void onRegister() override;
    void handleSpinClicked();
    void handleSpinComplete();
    void playWinAnimationHandler();
    void playNextAnimation();
    void handleCurrentAnimationComplete();
    void stopWinAnimation();
    void stopWinAnimationAndReset();
    void skipWinAnimations();
    void finishFreeSpinRoundIfnecessary();

    const Ref<WinningSymbolsLayer> _view;
    std::size_t _played = 0;    // number of wins shown since the spin ended
    Ref<rt::Object> _newsHold;  // the lobby's news wait from the press until every win was shown
};

}  // namespace slots
