#pragma once
#include "slots/canyonrush/GameView.hpp"
#include "slots/canyonrush/Results.hpp"
#include "slots/engine/Notes.hpp"
#include "slots/engine/SlotDataProxy.hpp"
#include "slots/engine/SlotStatesProxy.hpp"

namespace canyonrush {

// Shows this game's own effects during a spin, and adds the game's other mediators.
class SlotGameViewMediator_canyonrush final : public rt::Mediator {
public:
    explicit SlotGameViewMediator_canyonrush(Ref<SlotGameView_canyonrush> view);

private:
    void onRegister() override;
    void greet() { send(slots::NotesSound::PLAY_GAME_START_SOUND); }
    void restBanner();
    void awaitScatters();
    void startStampede(int reel);
    void nameTheWin();
    TextWin::State wordFor(const slots::SpinResponseVO& spin) const;
    void updateSpins(int count);
    void changeMode();
    void showRetrigger();

    slots::SlotDataProxy& data() const { return core().proxy<slots::SlotDataProxy>(); }
    const SpinResponse_canyonrush& spin() const {
        return dynamic_cast<const SpinResponse_canyonrush&>(*data().lastSpinResult());
    }
    slots::SlotStatesProxy& states() const { return core().proxy<slots::SlotStatesProxy>(); }
    const Ref<SlotGameView_canyonrush> _view;
};

}  // namespace canyonrush
