#pragma once
#include "runtime/core/Core.hpp"
#include "slots/engine/controlbar/ControlBar.hpp"
#include "slots/engine/Notes.hpp"
#include "slots/engine/SlotDataProxy.hpp"
#include "slots/engine/SlotStatesProxy.hpp"

namespace slots {

// Announces what the player presses on the control bar, and enables only the buttons for which the game is ready.
class ControlBarMediator : public rt::Mediator {
public:
    explicit ControlBarMediator(Ref<ControlBar> view);

protected:
    void onRegister() override;
    virtual void setButtons();

    SlotDataProxy& data() const { return core().proxy<SlotDataProxy>(); }
    SlotStatesProxy& states() const { return core().proxy<SlotStatesProxy>(); }
    const Ref<ControlBar> _view;

private:
    void onSpin() { press(NotesComponent::SPIN_CLICKED); }
    void onBetMax();
    void onBetMaxLines();
    void onBetOne();
    void onBetLinePlus();
    void onBetLineMinus();
    void onCoinsPlus(double coinSize);
    void onCoinsMinus(double coinSize);
    void onPaytableClicked();
    void onAutoSpin() { send(NotesComponent::AUTO_SPIN_CLICKED); }
    void onCoinSizeWindow() { send(NotesComponent::COIN_SIZE_WINDOW_CLICKED); }
    void onGamble();
    void freeSpinPressHandler();
    void autoFreeSpinPressHandler();
    bool press(const rt::Note<>& note);
    void pressFreeSpin(const rt::Note<>& note);

    void handleNumberLinesChanged() { _view->updateNumberBetLines(data().betLines()); }
    void handleCoinSizeChanged() { _view->setCoinSizes(data().availableCoinsizes(), data().coinSize()); }
    void displayWinLineCount(int lines) { _view->setDisplayedLineNumber(lines); }
    void showGambleButton() { _view->setGambleButtonVisible(true); }
    void handleFreeSpinsChanged();
    void handleWinAnimationStart();
    void handleSpinComplete();
    void handleGameReset() { _view->updateStateWithResult(false, 0, states().isFreeSpins()); }
    void resetTexts() { _view->resetTexts(); }
    void onGameStateChanged(SlotGameState state);
    void onGameModeChanged(SlotGameMode mode);

    bool canToggleAutoSpin() const { return core().proxy<SlotContextProxy>().slotContext->canToggleAutoSpin; }
};

}  // namespace slots
