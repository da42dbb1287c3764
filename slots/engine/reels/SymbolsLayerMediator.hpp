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

    SlotDataProxy& data() const { return core().proxy<SlotDataProxy>(); }
    SlotStatesProxy& states() const { return core().proxy<SlotStatesProxy>(); }
    const Ref<SymbolsLayer> _view;

private:
    void handleSpinClicked();
    void updateResult() { _view->onUpdateResult(*data().lastSpinResult()); }
    void handleStopClicked();
    void handleGameReset() { _view->resetReelAnimations(); }
    void onLoopReelAnimationsStarted() { send(NotesSound::PLAY_SPINNING_SOUND); }
    void onAllLoopReelAnimationsStarted();
    void onReelStopping(int reel);
    void announceAnticipation(int reel);
    void onReelSpinComplete(int reel);
    void onSpinComplete();
    void endLostSpin();

    bool _isSoundPlayed = false, _isStopForced = false;
};

}  // namespace slots
