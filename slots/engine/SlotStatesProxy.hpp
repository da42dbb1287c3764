#pragma once
#include <optional>
#include <set>

#include "common/utils/Enumeration.hpp"
#include "runtime/core/Core.hpp"
#include "slots/engine/SlotRequestService.hpp"

namespace slots {

// Where the current spin stands.
enum class SlotGameState {
    INITIALIZING,
    STANDING_BY,
    PLAYING_INTRO_REEL_ANIMATIONS,
    PLAYING_LOOP_REEL_ANIMATIONS,
    PLAYING_OUTRO_REEL_ANIMATIONS,
    SHOWING_ADDITIONAL_ANIMATIONS,
    SHOWING_ALL_WINNING_LINES,
    PLAYING_SYMBOL_ANIMATIONS,
    AWAITING_PLAYER_INPUT,
    TRANSITIONING
};
constexpr auto textsOf(SlotGameState) {
    return kelo::Texts{"INITIALIZING",
                       "STANDING_BY",
                       "PLAYING_INTRO_REEL_ANIMATIONS",
                       "PLAYING_LOOP_REEL_ANIMATIONS",
                       "PLAYING_OUTRO_REEL_ANIMATIONS",
                       "PLAYING_ADDITIONAL_ANIMATIONS",
                       "SHOWING_ALL_WINNING_LINES",
                       "PLAYING_WIN_ANIMATIONS",
                       "AWAITING_PLAYER_INPUT",
                       "TRANSITIONING"};
}

enum class SlotGameMode { NORMAL_SPINS, FREE_SPINS, FEATURE_SELECTING, BONUS_GAME };
constexpr auto textsOf(SlotGameMode) {
    return kelo::Texts{"NORMAL_SPINS", "FREE_SPINS", "FEATURE_SELECTING", "BONUS_GAME"};
}

// Holds state and mode of the game and announces their changes. A change that nobody has foreseen is made all the
// same, but logged.
class SlotStatesProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "SlotStatesProxy";

    SlotGameState currentState() const { return _state; }
    void setCurrentState(SlotGameState state);
    std::optional<SlotGameState> previousState() const { return _previousState; }
    std::optional<SlotGameMode> currentMode() const { return _mode; }  // none before the first handshake
    void setCurrentMode(SlotGameMode mode);
    std::optional<SlotGameMode> previousMode() const { return _previousMode; }

    bool isReadyToSpin() const;
    bool isReadyToStopSpinning() const;
    bool isSpinning() const;
    bool isFreeSpins() const { return _mode == SlotGameMode::FREE_SPINS; }
    bool isAppActivated() const { return _isAppActivated; }

    void addValidTransition(SlotGameState from, SlotGameState to) { _transitions.emplace(from, to); }

    bool isAutoSpin = false;
    bool showingBonusWin = false;
    bool isShiftingReels = false;

private:
    void onRegister() override;
    void begin(const Ref<HandshakeResponseVO>& handshake);
    void activate(bool isActivated);
    void reset();

    std::set<std::pair<SlotGameState, SlotGameState>> _transitions;
    SlotGameState _state = SlotGameState::INITIALIZING;
    std::optional<SlotGameState> _previousState;
    std::optional<SlotGameMode> _mode, _previousMode;
    bool _isAppActivated = true;
};

}  // namespace slots
