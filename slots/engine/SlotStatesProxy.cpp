#include "slots/engine/SlotStatesProxy.hpp"

#include "common/logger/Log.hpp"
#include "slots/engine/Notes.hpp"

namespace slots {

using enum SlotGameState;

std::string labelOf(SlotGameState state) {
    switch (state) {
        case INITIALIZING: return "INITIALIZING";
        case STANDING_BY: return "STANDING_BY";
        case PLAYING_INTRO_REEL_ANIMATIONS: return "PLAYING_INTRO_REEL_ANIMATIONS";
        case PLAYING_LOOP_REEL_ANIMATIONS: return "PLAYING_LOOP_REEL_ANIMATIONS";
        case PLAYING_OUTRO_REEL_ANIMATIONS: return "PLAYING_OUTRO_REEL_ANIMATIONS";
        case SHOWING_ADDITIONAL_ANIMATIONS: return "PLAYING_ADDITIONAL_ANIMATIONS";
        case SHOWING_ALL_WINNING_LINES: return "SHOWING_ALL_WINNING_LINES";
        case PLAYING_SYMBOL_ANIMATIONS: return "PLAYING_WIN_ANIMATIONS";
        case AWAITING_PLAYER_INPUT: return "AWAITING_PLAYER_INPUT";
        case TRANSITIONING: return "TRANSITIONING";
    }
    return {};
}

std::string labelOf(SlotGameMode mode) {
    switch (mode) {
        case SlotGameMode::NORMAL_SPINS: return "NORMAL_SPINS";
        case SlotGameMode::FREE_SPINS: return "FREE_SPINS";
        case SlotGameMode::FEATURE_SELECTING: return "FEATURE_SELECTING";
        case SlotGameMode::BONUS_GAME: return "BONUS_GAME";
    }
    return {};
}

void SlotStatesProxy::onRegister() {
    _transitions = {{INITIALIZING, STANDING_BY},
                    {STANDING_BY, PLAYING_INTRO_REEL_ANIMATIONS},
                    {PLAYING_INTRO_REEL_ANIMATIONS, PLAYING_LOOP_REEL_ANIMATIONS},
                    {PLAYING_LOOP_REEL_ANIMATIONS, PLAYING_OUTRO_REEL_ANIMATIONS},
                    {PLAYING_OUTRO_REEL_ANIMATIONS, STANDING_BY},
                    {PLAYING_OUTRO_REEL_ANIMATIONS, SHOWING_ALL_WINNING_LINES},
                    {PLAYING_OUTRO_REEL_ANIMATIONS, PLAYING_SYMBOL_ANIMATIONS},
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
        kelo::logger<SlotStatesProxy>().debug("Cannot transition from " + labelOf(_state) + " to " +
                                              labelOf(state));
    _previousState = std::exchange(_state, state);
    kelo::logger<SlotStatesProxy>().debug("Game state changed into: " + labelOf(state));
    send(NotesApplication::SLOT_GAME_STATE_CHANGED, state);
}

void SlotStatesProxy::setCurrentMode(SlotGameMode mode) {
    showingBonusWin = false;
    if (mode == _mode) return;
    if (_mode) _previousMode = _mode;
    _mode = mode;
    kelo::logger<SlotStatesProxy>().debug("Game mode changed into: " + labelOf(mode));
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

// The current state and mode stay as they are until the next handshake, unless a round of free spins is over.
void SlotStatesProxy::reset() {
    isAutoSpin = showingBonusWin = false;
    _previousState = INITIALIZING;
    _previousMode = SlotGameMode::NORMAL_SPINS;
    send(NotesApplication::APPLICATION_RESET_GAME);
}

}  // namespace slots
