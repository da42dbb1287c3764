#include "features/lobby/LobbyScreen.hpp"
#include "features/login/LoginScreen.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "kit/Witness.hpp"
#include "kit/World.hpp"
#include "services/network/FakeConnection.hpp"
#include "services/network/MobileSessionProxy.hpp"

using namespace kelo;
using rt::make;

TEST(Screens, EachIsPreparedAndFilledInItsOrder) {
    kit::World world;
    rt::Core& core = rt::Core::get("lobby");
    core.bind<GoToLobbyScreenCommand>(NotesViewState::GO_TO_LOBBY_SCREEN);
    core.bind<GoToLoginScreenCommand>(NotesViewState::GO_TO_LOGIN_SCREEN);
    auto witness = make<kit::Witness>();
    witness->hear(NotesGpu::START_GPU, "gpu")
        .hear(NotesLobby::INIT_LOBBY_ICON_ASSET_MANAGER, "assets")
        .hear(NotesLobby::REBUILD_LOBBY_ICONS, "icons")
        .hear(NotesViewState::SET_STATE, [](GameState state) { return valueOf(state); })
        .hear(NotesPayment::CLOSE_PAYMENT_OFFERS, "store closes");
    core.add(witness);
    core.add(make<ViewStateProxy>());
    auto connection = make<FakeConnection>();
    core.add(make<MobileSessionProxy>(connection));
    core.send(NotesViewState::GO_TO_LOBBY_SCREEN);
    EXPECT_EQ(witness->take(), "") << "nobody is signed in";
    connection->signIn();
    core.add(make<rt::Mediator>(SlotsMediatorName::PAYMENTS_VIEW));
    for (auto [screen, heard] :
         {std::pair{NotesViewState::GO_TO_LOGIN_SCREEN, "GameState_Login store closes "},
          {NotesViewState::GO_TO_LOBBY_SCREEN, "gpu assets GameState_Lobby icons "},
          {NotesViewState::GO_TO_LOBBY_SCREEN, ""},
          {NotesViewState::GO_TO_LOGIN_SCREEN, "GameState_Login store closes "},
          {NotesViewState::GO_TO_LOGIN_SCREEN, "GameState_Login store closes "}}) {
        core.send(screen);
        EXPECT_EQ(witness->take(), heard) << screen.name;
    }
}
