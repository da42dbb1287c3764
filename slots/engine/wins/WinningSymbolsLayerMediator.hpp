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
    void onRegister() override;
    // Returns false if the next win must wait for goOn().
    virtual bool checkWinVOInABounsRoundWin(const WinVO&) { return true; }
    virtual void playWinAnimationHandler();  // starts with the first win, if there is one
    virtual void stopWinAnimation();
    virtual void skipWinAnimations();
    void stopShowing();
    void goOn();  // shows the next win, or starts the next free spin

    SlotDataProxy& data() const { return core().proxy<SlotDataProxy>(); }
    SlotStatesProxy& states() const { return core().proxy<SlotStatesProxy>(); }
    const Ref<WinningSymbolsLayer> _view;

private:
    void handleSpinClicked();
    void handleSpinComplete();
    void stopWinAnimationAndReset();
    void playNextAnimation();
    void showWin();
    void handleCurrentAnimationComplete();
    bool checkNumberPlayedRoundsForFreespins();
    void finishFreeSpinRoundIfnecessary();

    std::size_t _played = 0;  // number of wins shown since the spin ended
    rt::Id _next = 0;
    Ref<rt::Object> _newsHold;  // the lobby's news wait from the press until every win was shown
};

}  // namespace slots
