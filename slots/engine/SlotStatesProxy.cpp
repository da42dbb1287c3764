#include "slots/engine/SlotStatesProxy.hpp"

#include "common/logger/Log.hpp"
#include "slots/engine/Notes.hpp"

namespace slots {

using enum SlotGameState;

void SlotStatesProxy::onRegister() {
    _transitions = {{INITIALIZING, STANDING_BY},
                    {STANDING_BY, PLAYING_INTRO_REEL_ANIMATIONS},
                    {PLAYING_INTRO_REEL_ANIMATIONS, PLAYING_LOOP_REEL_ANIMATIONS},
                    {PLAYING_LOOP_REEL_ANIMATIONS, PLAYING_OUTRO_REEL_ANIMATIONS},
                    {PLAYING_OUTRO_REEL_ANIMATIONS, STANDING_BY},
                    {PLAYING_OUTRO_REEL_ANIMATIONS, SHOWING_ALL_WINNING_LINES},
                    {SHOWING_ALL_WINNING_LINES, PLAYING_SYMBOL_ANIMATIONS},
                    {SHOWING_ALL_WINNING_LINES, PLAYING_INTRO_REEL_ANIMATIONS},
                    {PLAYING_SYMBOL_ANIMATIONS, STANDING_BY},
                    {PLAYING_SYMBOL_ANIMATIONS, PLAYING_INTRO_REEL_ANIMATIONS}};
    auto service = core().service<SlotRequestService>();
    service->sigHandShakeResponse.add(this, &SlotStatesProxy::begin);
    service->sigAppActivation.add(this, &SlotStatesProxy::activate);
    service->sigAppReset.add(this, &SlotStatesProxy::reset);
    send(NotesApplication::SLOT_GAME_STATE_CHANGED, _state);
}

void SlotStatesProxy::setCurrentState(SlotGameState state) {
    if (state == _state) return;
    if (!_transitions.contains({_state, state}))
        kelo::logger<SlotStatesProxy>().debug("Cannot transition from " + std::string(kelo::valueOf(_state)) +
                                              " to " + std::string(kelo::valueOf(state)));
    _previousState = std::exchange(_state, state);
    send(NotesApplication::SLOT_GAME_STATE_CHANGED, state);
}

void SlotStatesProxy::setCurrentMode(SlotGameMode mode) {
    showingBonusWin = false;
    if (mode == _mode) return;
    if (_mode) _previousMode = _mode;
    _mode = mode;
    send(NotesApplication::SLOT_GAME_MODE_CHANGED, mode);
}

bool SlotStatesProxy::isReadyToSpin() const {
    return _state == STANDING_BY || _state == PLAYING_SYMBOL_ANIMATIONS ||
           _state == SHOWING_ALL_WINNING_LINES;
}

bool SlotStatesProxy::isReadyToStopSpinning() const {
    return _state == PLAYING_INTRO_REEL_ANIMATIONS || _state == PLAYING_LOOP_REEL_ANIMATIONS;
}

bool SlotStatesProxy::isSpinning() const {
    return isReadyToStopSpinning() || _state == PLAYING_OUTRO_REEL_ANIMATIONS;
}

void SlotStatesProxy::begin(const Ref<HandshakeResponseVO>& handshake) {
    setCurrentState(STANDING_BY);
    setCurrentMode(handshake->freeSpins.freeSpinsRemaining > 0 ? SlotGameMode::FREE_SPINS
                                                               : SlotGameMode::NORMAL_SPINS);
}

void SlotStatesProxy::activate(bool isActivated) {
    _isAppActivated = isActivated;
    send(isActivated ? NotesApplication::APPLICATION_ACTIVATED : NotesApplication::APPLICATION_DEACTIVATED);
}

// State and mode stay until the handshake that follows.
void SlotStatesProxy::reset() {
    isAutoSpin = showingBonusWin = false;
    _previousState = INITIALIZING;
    _previousMode = SlotGameMode::NORMAL_SPINS;
    send(NotesApplication::APPLICATION_RESET_GAME);
}

}  // namespace slots
