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
#include "features/lobby/screen/Register.hpp"
#include "shell/skin/Skinnable.hpp"

namespace kelo {

BOOST_DESCRIBE_STRUCT(LobbyFileUtils, (), (cornerRadius, icon_1x1, icon_1x2, icon_2x2, motdOffset))

void registerLobby(rt::Core& core) {
    core.bind<GoToLobbyScreenCommand>(NotesViewState::GO_TO_LOBBY_SCREEN);
    core.bind<MobileLoadLobbyMetaDataCommand>(NotesMetaData::LOAD_METADATA_SERVICE);
    bindMetaData(core);
    bindLobbyPictures(core);
    bindSlotLoads(core);
    bindSlotMessages(core);
    bindSlotSelection(core);
    bindNavigation(core);
    addSkinnable<LobbyFileUtils>("com.kelo.mobile.slots.nox.model.lobby::LobbyFileUtils");
    registerLobbyViews(core);
}

}  // namespace kelo
