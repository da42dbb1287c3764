#pragma once
#include "runtime/core/Core.hpp"
#include "slots/engine/Notes.hpp"
#include "slots/engine/reels/SymbolsLayer.hpp"
#include "slots/engine/SlotDataProxy.hpp"
#include "slots/engine/SlotStatesProxy.hpp"

namespace slots {

// Controls a spin from the player's press to its end, and announces what the reels do.
class SymbolsLayerMediator : public rt::Mediator {
public:
    explicit SymbolsLayerMediator(Ref<SymbolsLayer> view);

protected:
    void onRegister() override;
    virtual void onViewClick();
    // Whether the symbols on this reel play landing animations, and whether its scatters can still win.
    virtual bool isReelLandingAnimationAvailableOnReel(int /*reel*/) const { return false; }
    virtual bool checkBonusElegibility(int /*reel*/) const { return true; }
    virtual bool updateBalanceNow() const;  // whether to tell the lobby that this spin is over
    // Called when all reels are at rest. The lobby then counts up the win, and the game shows it. A game that first
    // has something else to show, such as a wheel, overrides this and calls the base function afterwards. Until then
    // the player can't spin.
    virtual void onSpinComplete();

    SlotDataProxy& data() const { return core().proxy<SlotDataProxy>(); }
    SlotStatesProxy& states() const { return core().proxy<SlotStatesProxy>(); }
    const Ref<SymbolsLayer> _view;
    bool _updateWinningPerSpinDuringFreeSpins = true;  // false: only after the last free spin

private:
    void handleSpinClicked();
    void updateResult() { _view->onUpdateResult(*data().lastSpinResult()); }
    void handleStopClicked() { _view->requestUserStopReels(); }
    void handleGameReset() { _view->resetReelAnimations(); }
    void changeStrips();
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
