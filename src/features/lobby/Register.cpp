#include "features/Register.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "features/lobby/LobbyPictures.hpp"
#include "features/lobby/LobbyScreen.hpp"
#include "features/lobby/Navigation.hpp"
#include "features/lobby/ProcessMetaData.hpp"
#include "features/lobby/screen/LevelLockOverlay.hpp"
#include "features/lobby/screen/OwnSlotOverlay.hpp"
#include "features/lobby/screen/SlotOverlays.hpp"
#include "features/lobby/SlotMessages.hpp"
#include "features/lobby/SlotSelection.hpp"
#include "features/lobby/TileDownloads.hpp"

namespace kelo {

void registerLobby(rt::Core& core) {
    core.bind<GoToLobbyScreenCommand>(NotesViewState::GO_TO_LOBBY_SCREEN);
    bindMetaData(core);
    bindLobbyPictures(core);
    bindTileDownloads(core);
    bindSlotMessages(core);
    bindSlotSelection(core);
    bindNavigation(core);
    bindSlotOverlays(core);
    bindLevelLockOverlay(core);
    bindOwnSlotOverlay(core);
}

}  // namespace kelo
