#include "lobby/Screens.hpp"

#include "app/notifications/ApplicationNotes.hpp"
#include "app/notifications/LobbyNotes.hpp"
#include "app/notifications/PlayerNotes.hpp"
#include "kit/World.hpp"

using namespace kelo;
using rt::make;

namespace {

struct Witness : rt::Mediator {
    Witness() : Mediator("witness") {
        on(NotesGpu::START_GPU, &Witness::gpu);
        on(NotesLobby::INIT_LOBBY_ICON_ASSET_MANAGER, &Witness::assets);
        on(NotesLobby::REBUILD_LOBBY_ICONS, &Witness::icons);
        on(NotesViewState::SET_STATE, &Witness::state);
        on(NotesPayment::CLOSE_PAYMENT_OFFERS, &Witness::store);
    }
    void gpu() { heard += "gpu "; }
    void assets() { heard += "assets "; }
    void icons() { heard += "icons "; }
    void state(GameState state) { heard += std::string(valueOf(state)) + " "; }
    void store() { heard += "store closes "; }
    std::string heard;
};

}  // namespace

TEST(Screens, EachIsPreparedAndFilledInItsOrder) {
    kit::World world;
    rt::Core& core = rt::Core::get("lobby");
    registerLobby(core);
    auto witness = make<Witness>();
    core.add(witness);
    core.add(make<ViewStateProxy>());
    core.add(make<rt::Mediator>(SlotsMediatorName::PAYMENTS_VIEW));
    for (auto [screen, heard] :
         {std::pair{NotesViewState::GO_TO_LOGIN_SCREEN, "GameState_Login store closes "},
          {NotesViewState::GO_TO_LOBBY_SCREEN, "gpu assets GameState_Lobby icons "},
          {NotesViewState::GO_TO_LOBBY_SCREEN, ""},
          {NotesViewState::GO_TO_LOGIN_SCREEN, "GameState_Login store closes "},
          {NotesViewState::GO_TO_LOGIN_SCREEN, "GameState_Login store closes "}}) {
        core.send(screen);
        EXPECT_EQ(std::exchange(witness->heard, {}), heard) << screen.name;
    }
}
