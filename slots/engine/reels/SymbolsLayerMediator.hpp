#pragma once
#include "runtime/core/Core.hpp"
#include "slots/engine/Notes.hpp"
#include "slots/engine/reels/SymbolsLayer.hpp"
#include "slots/engine/SlotDataProxy.hpp"
#include "slots/engine/SlotStatesProxy.hpp"

namespace slots {

// Leads a spin from the press to its end, and says aloud what the reels do.
class SymbolsLayerMediator : public rt::Mediator {
public:
    explicit SymbolsLayerMediator(Ref<SymbolsLayer> view);

protected:
    void onRegister() override;
    virtual void onViewClick();
    // Which reels show what has landed on them, and whether their scatters can still win.
    virtual bool isReelLandingAnimationAvailableOnReel(int /*reel*/) const { return false; }
    virtual bool checkBonusElegibility(int /*reel*/) const { return true; }
    virtual bool updateBalanceNow() const;  // whether the lobby hears that this spin is over
    // The reels have come to rest: the lobby counts up the win, and the game shows it. A game whose wheel, say, turns
    // first calls this when that is done; until then the player can't spin.
    virtual void onSpinComplete();

    SlotDataProxy& data() const { return core().proxy<SlotDataProxy>(); }
    SlotStatesProxy& states() const { return core().proxy<SlotStatesProxy>(); }
    const Ref<SymbolsLayer> _view;
    bool _updateWinningPerSpinDuringFreeSpins = true;  // not only after the last one

private:
    void handleSpinClicked();
    void updateResult() { _view->onUpdateResult(*data().lastSpinResult()); }
    void handleStopClicked() { _view->requestUserStopReels(); }
    void handleGameReset() { _view->resetReelAnimations(); }
    void onLoopReelAnimationsStarted() { send(NotesSound::PLAY_SPINNING_SOUND); }
    void onAllLoopReelAnimationsStarted();
    void onReelStopping(int reel);
    void announceAnticipation(int reel);
    void playSymbolLandingAnimation(int reel);
    void onSymbolLandingAnimationsComplete(int reel);
    void onReelSpinComplete(int reel);
    void endLostSpin();

    bool _isSoundPlayed = false;
};

}  // namespace slots
