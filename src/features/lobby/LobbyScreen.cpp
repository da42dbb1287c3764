#include "features/lobby/LobbyScreen.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SocialNotes.hpp"
#include "features/lobby/LobbySound.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/screen/StartupItems.hpp"

namespace kelo {

void LobbyScreen::initScreen(DeviceLayout) {
    const rt::Rect& area = getStageBounds();
    const double top = phoneOrTablet(115, 95), height = phoneOrTablet(100, 80);
    list =
        add(rt::make<LobbyList>(_assets, rt::Size{area.width, area.height - top - height}, useGameControl));
    list->setPosition({area.x, top});
    toolbar = add(rt::make<LobbyBottomToolbar>(_assets, rt::Size{area.width, height}));
    toolbar->setPosition({area.x, area.bottom() - height});
}

// ---- Its mediator

// The change of state hides the profile bar and any hint, which lie above this screen. So the notification that shows
// them follows in the next frame.
void LobbyScreenMediator::onRegister() {
    send(NotesLobbyView::BUILD_VIEW_START);
    auto& session = core().proxy<MobileSessionProxy>();
    ++session.lobbyVisitedCount;
    _screen->useGameControl = session.useGameControl();
    AbstractGameScreenMediator::onRegister();
    auto list = rt::make<LobbyListMediator>(_screen->list);
    core().add(list);
    core().proxy<StartUpProcedureProxy>().sigGreeted.add(list.get(), &LobbyListMediator::showHint);
    core().add(rt::make<LobbyBottomToolbarMediator>(_screen->toolbar));
    core().add(rt::make<LobbySoundMediator>());
    rt::loop().nextFrame(this, [this] { send(NotesLobby::ENOUGH_LOBBY_ICONS_LOADED_TO_SHOW); });
    send(NotesLobbyView::BUILD_VIEW_END);
}

void LobbyScreenMediator::onRemove() {
    core().removeMediator(LobbyListMediator::NAME);
    core().removeMediator(LobbyBottomToolbarMediator::NAME);
    core().removeMediator(LobbySoundMediator::NAME);
}

void GoToLobbyScreenCommand::run() {
    // An error message of a game leads here, also when its player has signed out meanwhile.
    if (!core().proxy<MobileSessionProxy>().isLoggedIn()) return;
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
