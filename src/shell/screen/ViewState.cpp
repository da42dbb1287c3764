#include "shell/screen/ViewState.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/SocialNotes.hpp"

namespace kelo {

void ViewStateProxy::setGameState(GameState state) {
    if (state == GameState::STARTUP)
        rt::fail(0, "You cannot set the state of the application back to Startup");
    sigLeaving.dispatch();
    GameState old = std::exchange(_state, state);
    if (isPlaying(old)) send(NotesSlots::DISPOSE_ACTIVE_SLOT);
    if (old == GameState::LOBBY) {
        send(NotesLobby::DISPOSE_LOBBY_ICONS);
        send(NotesLobby::DISPOSE_LOBBY_SOUNDS);
        send(NotesLeaderboard::DISPOSE_LEADERBOARD_AVATARS);
    }
    send(NotesViewState::SET_STATE, state);
}

}  // namespace kelo
