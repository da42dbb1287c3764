#pragma once
#include <optional>
#include <set>

#include "runtime/core/Core.hpp"
#include "slots/engine/SlotRequestService.hpp"

namespace slots {

// The phase of the current spin.
enum class SlotGameState {
    INITIALIZING = -1,
    STANDING_BY = 1,
    PLAYING_INTRO_REEL_ANIMATIONS = 3,
    PLAYING_LOOP_REEL_ANIMATIONS,
    PLAYING_OUTRO_REEL_ANIMATIONS,
    SHOWING_ADDITIONAL_ANIMATIONS,
    SHOWING_ALL_WINNING_LINES,
    PLAYING_SYMBOL_ANIMATIONS,
    AWAITING_PLAYER_INPUT,
    TRANSITIONING
};
std::string labelOf(SlotGameState state);

enum class SlotGameMode { NORMAL_SPINS = 100, FREE_SPINS = 200, FEATURE_SELECTING = 300, BONUS_GAME = 400 };
std::string labelOf(SlotGameMode mode);

// Holds the state and the mode of the game, and announces their changes. A change of state that is not among the
// valid transitions is logged, but made all the same.
class SlotStatesProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "SlotStatesProxy";

    SlotGameState currentState() const { return _state; }
    void setCurrentState(SlotGameState state);
    std::optional<SlotGameState> previousState() const { return _previousState; }
    std::optional<SlotGameMode> currentMode() const { return _mode; }  // empty before the first handshake
    void setCurrentMode(SlotGameMode mode);
    std::optional<SlotGameMode> previousMode() const { return _previousMode; }

    bool isReadyToSpin() const;
    bool isReadyToStopSpinning() const;
    bool isSpinning() const;
    bool isFreeSpins() const { return _mode == SlotGameMode::FREE_SPINS; }
    bool isAppActivated() const { return _isAppActivated; }

    void addValidTransition(SlotGameState from, SlotGameState to) { _transitions.emplace(from, to); }

    bool isAutoSpin = false;       // the next free spin starts by itself
    bool showingBonusWin = false;  // a press then skips the shown win, and doesn't spin
    bool isShiftingReels = false;  // for games whose reels slide sideways between spins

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
