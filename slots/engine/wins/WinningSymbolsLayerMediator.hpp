#pragma once
#include "runtime/core/Core.hpp"
#include "slots/engine/Notes.hpp"
#include "slots/engine/SlotDataProxy.hpp"
#include "slots/engine/SlotStatesProxy.hpp"
#include "slots/engine/wins/WinningSymbolsLayer.hpp"

namespace slots {

// Shows the wins of a spin one after the other, again and again, until the next press. A free spin shows them once and
// goes on by itself when it is played on auto. It begins as the last reel has come to rest; a game that shows its lines
// first has a mediator named WIN_LINES, which sends DISPLAY_ALL_WINNING_LINES_COMPLETE.
class WinningSymbolsLayerMediator : public rt::Mediator {
public:
    explicit WinningSymbolsLayerMediator(Ref<WinningSymbolsLayer> view);

protected:
    void onRegister() override;
    virtual bool checkWinVOInABounsRoundWin(const WinVO&) { return true; }  // false: the next win has to wait
    virtual void playWinAnimationHandler();  // begins with the first one, if there are any
    virtual void stopWinAnimation();
    virtual void skipWinAnimations();
    void goOn();  // with the next win, or the next free spin

    SlotDataProxy& data() const { return core().proxy<SlotDataProxy>(); }
    SlotStatesProxy& states() const { return core().proxy<SlotStatesProxy>(); }
    const Ref<WinningSymbolsLayer> _view;

private:
    void handleSpinClicked();
    void handleSpinComplete();
    void stopWinAnimationAndReset();
    void stopShowing();
    void playNextAnimation();
    void showWin();
    void handleCurrentAnimationComplete();
    bool checkNumberPlayedRoundsForFreespins();
    void finishFreeSpinRoundIfnecessary();

    std::size_t _played = 0;  // wins of this spin
    rt::Id _next = 0;
    Ref<rt::Object> _newsHold;  // from the press until all wins have been seen once
};

}  // namespace slots
