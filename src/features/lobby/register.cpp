#include "features/lobby/Register.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "features/lobby/data/MetaDataProxy.hpp"
#include "features/lobby/data/ProcessMetaData.hpp"
#include "features/lobby/LobbyScreen.hpp"

namespace kelo {

void registerLobby(rt::Core& core) {
    core.bind<GoToLobbyScreenCommand>(NotesViewState::GO_TO_LOBBY_SCREEN);
    core.bind<MobileLoadLobbyMetaDataCommand>(NotesMetaData::LOAD_METADATA_SERVICE);
    bindMetaData(core);
}

}  // namespace kelo
