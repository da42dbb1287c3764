#include "features/lobby/Register.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "features/loading/SlotLoads.hpp"
#include "features/loading/SlotMessages.hpp"
#include "features/lobby/data/LobbyPictures.hpp"
#include "features/lobby/data/MetaDataProxy.hpp"
#include "features/lobby/data/ProcessMetaData.hpp"
#include "features/lobby/data/SlotSelection.hpp"
#include "features/lobby/LobbyScreen.hpp"
#include "features/lobby/Navigation.hpp"
#include "features/lobby/screen/LevelLockOverlay.hpp"
#include "features/lobby/screen/OwnSlotOverlay.hpp"
#include "features/lobby/screen/SlotOverlays.hpp"

namespace kelo {

void registerLobby(rt::Core& core) {
    core.bind<GoToLobbyScreenCommand>(NotesViewState::GO_TO_LOBBY_SCREEN);
    core.bind<MobileLoadLobbyMetaDataCommand>(NotesMetaData::LOAD_METADATA_SERVICE);
    bindMetaData(core);
    bindLobbyPictures(core);
    bindSlotLoads(core);
    bindSlotMessages(core);
    bindSlotSelection(core);
    bindNavigation(core);
    bindSlotOverlays(core);
    bindLevelLockOverlay(core);
    bindOwnSlotOverlay(core);
}

}  // namespace kelo
