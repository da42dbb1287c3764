#include "common/notes/LoginNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "features/settings/SettingsOverlay.hpp"
#include "kit/WholeApp.hpp"
#include "kit/Witness.hpp"
#include "runtime/file/Encoding.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/overlay/OverlayProxy.hpp"

using namespace kelo;

namespace {

struct SettingsOverlayTest : kit::WholeApp {
    void open() {
        constexpr int GREETINGS = 10;
        auto& overlays = lobby().proxy<OverlayProxy>();
        for (int i = 0; i < GREETINGS; ++i) {
            world.run(1_s);
            if (overlays.isShowingOverlay()) overlays.closeAll();
        }
        lobby().send(NotesShowSlotsOverlay::SHOW_SETTINGS_OVERLAY);
        world.run(1_s);
    }
    void tap(const char* button) {
        screen.tap(button);
        world.run(500_ms);
    }
};

}  // namespace

TEST_P(SettingsOverlayTest, DoWhatTheirButtonsSay) {
    reachLobby();
    const std::string player = rules->player().profile->ThirdPartyId;
    open();
    save("settings");
    tap("sound");
    EXPECT_EQ(world.mixer.volume(), 0);
    save("settings-mute");
    tap("copy");
    EXPECT_EQ(app->copied, player);

    tap("Terms");
    EXPECT_EQ(app->opened.back(), "http://localhost:8090/static/terms.html");
    tap("Support");
    const std::string& page = app->opened.back();
    const std::string start = "http://localhost:8090/static/support.html?player=";
    ASSERT_EQ(page.substr(0, start.size()), start);
    std::string told(rt::asText(*rt::fromBase64(page.substr(start.size()))));
    EXPECT_NE(told.find(player), told.npos) << told;
    EXPECT_EQ(told.find(std::string(rules->player().profile->CorvaneProfileId)), told.npos)
        << "it would sign the guest in";

    tap("copy");
    app->back();
    world.run(1_s);
    EXPECT_FALSE(lobby().proxy<OverlayProxy>().isShowingOverlay());
}

TEST_P(SettingsOverlayTest, ConnectAGuestAndLetHimOut) {
    reachLobby();
    open();
    auto& session = lobby().proxy<MobileSessionProxy>();
    tap("Facebook");
    await("the other account", [&] { return session.isLoggedIn() && session.isFacebookUser(); });
    awaitScreen(GameState::LOBBY);
    open();
    tap("Log out");
    awaitScreen(GameState::LOGIN);
    EXPECT_FALSE(lobby().proxy<OverlayProxy>().isShowingOverlay());
}

INSTANTIATE_TEST_SUITE_P(Layouts, SettingsOverlayTest, kit::LAYOUTS, kit::nameOfLayout);

using SettingsLooks = kit::ViewTest;

TEST_P(SettingsLooks, AskGuestsForAnAccountAndLetOthersLeave) {
    for (bool isGuest : {true, false}) {
        auto view = screen.root().add(rt::make<SettingsOverlayView>(
            *assets,
            SettingsOverlayView::Facts{
                .isGuest = isGuest, .isMute = false, .playerId = "tp-48217093", .version = "1.0.0"}));
        view->placeWithin({0, 0, size.width, size.height});
        world.run(500_ms);
        save(isGuest ? "settings-guest" : "settings-player");
        EXPECT_EQ(bool(screen.find("Log out")), !isGuest);
        EXPECT_EQ(bool(screen.find("Facebook")), isGuest);
        view->close();
    }
}

INSTANTIATE_TEST_SUITE_P(Layouts, SettingsLooks, kit::LAYOUTS, kit::nameOfLayout);
