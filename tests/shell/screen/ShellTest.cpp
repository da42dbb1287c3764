#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/SocialNotes.hpp"
#include "kit/Screen.hpp"
#include "kit/Witness.hpp"
#include "model/app/DeviceProxy.hpp"
#include "model/app/LaunchInfo.hpp"
#include "services/native/ToolsInterface.hpp"
#include "shell/screen/ViewState.hpp"
#include "shell/screen/ViewUtils.hpp"

using namespace kelo;

TEST(ViewState, ReleasesTheOldScreenBeforeItAnnouncesTheNewOne) {
    kit::World world;
    auto& core = rt::Core::get("lobby");
    auto witness = rt::make<kit::Witness>();
    witness->hear(NotesSlots::DISPOSE_ACTIVE_SLOT, "slot")
        .hear(NotesLobby::DISPOSE_LOBBY_ICONS, "icons")
        .hear(NotesLobby::DISPOSE_LOBBY_SOUNDS, "sounds")
        .hear(NotesLeaderboard::DISPOSE_LEADERBOARD_AVATARS, "avatars")
        .hear(NotesViewState::SET_STATE, [](GameState state) { return valueOf(state); });
    core.add(witness);
    core.add(rt::make<ViewStateProxy>());
    auto& view = core.proxy<ViewStateProxy>();

    EXPECT_THROW(view.setGameState(GameState::STARTUP), rt::Error);
    const std::pair<GameState, const char*> steps[] = {
        {GameState::LOGIN, "GameState_Login "},
        {GameState::LOBBY, "GameState_Lobby "},
        {GameState::PLAYING_TESSEL_SLOT, "icons sounds avatars GameState_PlayingTSSlot "},
        {GameState::LOBBY, "slot GameState_Lobby "},
    };
    for (auto [state, expected] : steps) {
        view.setGameState(state);
        EXPECT_EQ(witness->take(), expected) << valueOf(state);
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

TEST(ViewUtils, FormatsCountdowns) {
    constexpr rt::Ms HOUR = 3600_s, MINUTE = 60_s;
    CountdownTimeFormatter formatter;
    EXPECT_EQ(formatter.format(HOUR + 2 * MINUTE + 3_s), "1 : 02 : 03");
    EXPECT_EQ(formatter.format(25 * HOUR + MINUTE + 1_s), "1 : 01 : 01");
    EXPECT_EQ(formatter.format(25 * HOUR + MINUTE + 1_s, true), "25 : 01 : 01");
    EXPECT_EQ(CountdownTimeFormatter::withSeperator(":").format(59999_ms), "0:00:59");
}

TEST(ViewUtils, SeeTheStageFromWithinTheScaledContent) {
    kit::World world;
    kit::Screen screen(world, {1280, 720});
    auto content = screen.root().add(rt::make<rt::Container>());
    content->setX(160);
    content->setScale(0.9375);
    rt::Rect bounds = GpuUtils::getStageBounds(*content);
    EXPECT_NEAR(bounds.x, -170.67, 0.01);
    EXPECT_NEAR(bounds.width, 1365.33, 0.01);
    EXPECT_EQ(bounds.height, 768);
    EXPECT_THROW(GpuUtils::getStageBounds(*rt::make<rt::Container>()), rt::Error);
}

TEST(DeviceProxy, FindsOutWhereItRuns) {
    struct Case {
        const char *store, *model;
        bool isAmazonBuild;
        Q9PaymentPlatform expected;
    };
    kit::World world;
    auto tools = rt::make<ToolsInterface>();
    for (auto [store, model, isAmazonBuild, expected] :
         {Case{"GOOGLE_PLAY_STORE", "", false, Q9PaymentPlatform::GOOGLE_PLAY},
          {"GOOGLE_PLAY_STORE", "", true, Q9PaymentPlatform::AMAZON_APP_STORE},
          {"APPLE_STORE", "iPad4,1", false, Q9PaymentPlatform::APPLE_IPAD},
          {"APPLE_STORE", "iPhone7,2", false, Q9PaymentPlatform::APPLE_IPHONE}}) {
        world.native.tools->answer("id.platform", store);
        world.native.tools->answer("misc.build.constants", model);
        EXPECT_EQ(getPaymentPlatform(*tools, isAmazonBuild), expected) << store;
    }
    world.native.tools->answer("id.platform", "SOMEWHERE");
    EXPECT_THROW(getPaymentPlatform(*tools, false), rt::Error);
}

TEST(DeviceProxy, ChoosesTheLayoutByTheScreen) {
    for (auto [width, height, layout] : {std::tuple{1280, 720, DeviceLayout::PHONE},
                                         {1281, 720, DeviceLayout::TABLET},
                                         {720, 1281, DeviceLayout::TABLET},
                                         {1600, 720, DeviceLayout::PHONE}}) {
        auto device = rt::make<kit::FakeApp>(rt::DeviceProfile{{double(width), double(height)}, 320});
        EXPECT_EQ(getDeviceLayout(), layout) << width;
    }
}
