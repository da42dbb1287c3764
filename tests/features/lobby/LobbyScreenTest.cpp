#include "features/lobby/LobbyScreen.hpp"
#include "features/login/LoginScreen.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "kit/ViewTest.hpp"
#include "kit/Witness.hpp"
#include "services/network/FakeConnection.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "texture_ids.hpp"

using namespace kelo;
using rt::make;

namespace {

struct Toolbar : kit::ViewTest {};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Layouts, Toolbar, kit::LAYOUTS, kit::nameOfLayout);

TEST_P(Toolbar, HasRoomForAnotherButton) {
    auto toolbar = screen.root().add(make<LobbyBottomToolbar>(*assets, rt::Size{size.width, 100}));
    toolbar->setY(size.height - 100);
    std::vector<ToolbarButton> buttons;
    for (const char* icon : {TextureId::SB_ICON_LEADERBOARD, TextureId::SB_ICON_GIFTING,
                             TextureId::SB_ICON_TROPHIES, TextureId::SB_ICON_LEADERBOARD_FRIENDS}) {
        buttons.push_back({.icon = icon});
        toolbar->setButtons(buttons);
        save("toolbar-" + std::to_string(buttons.size()));
    }
    double right = toolbar->bonus->x();
    for (const ToolbarButton& button : buttons) {
        const rt::Rect area = screen.find(button.icon)->boundsIn(screen.root());
        EXPECT_LT(area.right(), right);
        right = area.x;
    }
    EXPECT_GT(right, 0);
}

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
