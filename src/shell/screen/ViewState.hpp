#pragma once
#include "common/utils/Enumeration.hpp"
#include "runtime/core/Core.hpp"

namespace kelo {

// The one full screen that is shown.
enum class GameState {
    STARTUP,
    LOGIN,
    LOBBY,
    ACHIEVEMENTS,
    PLAYING_SLOT,
    PLAYING_TESSEL_SLOT,
    TOURNAMENTS,
    PAYING
};
constexpr auto textsOf(GameState) {
    return Texts{"GameState_Startup",      "GameState_Login",       "GameState_Lobby",
                 "GameState_Achievements", "GameState_PlayingSlot", "GameState_PlayingTSSlot",
                 "GameState_Tournaments",  "GameState_Paying"};
}

constexpr bool isPlaying(GameState state) {
    return state == GameState::PLAYING_SLOT || state == GameState::PLAYING_TESSEL_SLOT;
}

class AbstractGameScreenMediator;
class CompatibleAssetsManager;

class IGameScreenFactory {
public:
    virtual ~IGameScreenFactory() = default;
    virtual rt::Ref<AbstractGameScreenMediator> create(GameState state, CompatibleAssetsManager& assets) = 0;
};

// Knows which screen is shown. A new state is announced even when it equals the old one, and the screen is then built
// anew. The resources of the old screen are released first.
class ViewStateProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "ViewStateProxy";

    void setGameState(GameState state);
    rt::Signal<> sigLeaving;  // dispatched while the old screen is still complete
    GameState gameState() const { return _state; }

    void setGameScreenFactory(std::unique_ptr<IGameScreenFactory> factory) { _factory = std::move(factory); }
    IGameScreenFactory& gameScreenFactory() const { return *_factory; }

private:
    GameState _state = GameState::STARTUP;
    std::unique_ptr<IGameScreenFactory> _factory;
};

}  // namespace kelo
