#include "app/Features.hpp"
#include "app/LaunchInfo.hpp"
#include "app/notifications/ApplicationNotes.hpp"
#include "app/notifications/LobbyNotes.hpp"
#include "app/notifications/SocialNotes.hpp"
#include "app/ViewState.hpp"
#include "kit/World.hpp"

using namespace kelo;

namespace {

// Writes down what the core sends.
struct Witness : rt::Mediator {
    Witness() : Mediator("witness") {
        on(NotesSlots::DISPOSE_ACTIVE_SLOT, &Witness::note);
        on(NotesLobby::DISPOSE_LOBBY_ICONS, &Witness::note);
        on(NotesLobby::DISPOSE_LOBBY_SOUNDS, &Witness::note);
        on(NotesLeaderboard::DISPOSE_LEADERBOARD_AVATARS, &Witness::note);
        on(NotesViewState::SET_STATE, &Witness::note);
    }
    void note(const rt::Notification& notification) {
        heard += notification.name.substr(notification.name.rfind(':') + 1);
        heard += " ";
    }
    std::string heard;
};

}  // namespace

TEST(ViewState, ReleasesTheOldScreenBeforeItAnnouncesTheNewOne) {
    kit::World world;
    auto& core = rt::Core::get("lobby");
    auto witness = rt::make<Witness>();
    core.add(witness);
    core.add(rt::make<ViewStateProxy>());
    auto& view = core.proxy<ViewStateProxy>();

    EXPECT_THROW(view.setGameState(GameState::STARTUP), rt::Error);
    const std::pair<GameState, const char*> steps[] = {
        {GameState::LOGIN, "SET_STATE "},
        {GameState::LOBBY, "SET_STATE "},
        {GameState::PLAYING_TESSEL_SLOT,
         "UNLOAD_LOBBY_ICONS DISPOSE_LOBBY_SOUNDS DISPOSE_LEADERBOARD_AVATARS SET_STATE "},
        {GameState::LOBBY, "DISPOSE_ACTIVE_SLOT SET_STATE "},
    };
    for (auto [state, expected] : steps) {
        view.setGameState(state);
        EXPECT_EQ(std::exchange(witness->heard, ""), expected) << valueOf(state);
    }
}

TEST(LaunchInfo, IsKeptUntilItIsUsed) {
    kit::World world;
    auto info = rt::make<LaunchInfoProxy>();
    info->stashDeepLinkLaunchInfo("");
    EXPECT_TRUE(info->hasDeepLinkLaunchInfo()) << "an empty link is one too";
    info->consumeDeepLinkLaunchInfo();
    EXPECT_FALSE(info->hasDeepLinkLaunchInfo());

    EXPECT_FALSE(info->forceRediscoveryForLaunchInfo());
    info->stashDiscoveryLaunchInfo({{"ref", ""}, {"other", "x"}});
    EXPECT_FALSE(info->forceRediscoveryForLaunchInfo());
    info->stashDiscoveryLaunchInfo({{"ref", "friend"}});
    EXPECT_TRUE(info->forceRediscoveryForLaunchInfo());
}
