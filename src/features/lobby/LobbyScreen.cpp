#include "features/lobby/LobbyScreen.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SocialNotes.hpp"

namespace kelo {

// The new state hides what lies above the screen, so that this follows a frame later.
void LobbyScreenMediator::onRegister() {
    AbstractGameScreenMediator::onRegister();
    rt::loop().nextFrame(this, [this] { send(NotesLobby::ENOUGH_LOBBY_ICONS_LOADED_TO_SHOW); });
}

void GoToLobbyScreenCommand::run() {
    auto& view = core().proxy<ViewStateProxy>();
    if (view.gameState() != GameState::LOBBY) {
        send(NotesGpu::START_GPU);
        send(NotesLobby::RESUME_LOBBY_ICON_PROCESSING);
        send(NotesLobby::INIT_LOBBY_ICON_ASSET_MANAGER);
        send(NotesLobby::LOAD_LOBBY_SOUNDS);
        send(NotesPlusMode::TRIGGER_PLUS_POPUP, {});
        view.setGameState(GameState::LOBBY);
        send(NotesLobby::REBUILD_LOBBY_ICONS);
    }
    send(NotesGoogleAnalytics::TRACK_SCREEN_VIEW, "Lobby");
}

}  // namespace kelo
