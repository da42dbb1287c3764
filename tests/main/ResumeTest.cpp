#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "features/slot/ActiveSlot.hpp"
#include "features/slot/SlotLoading.hpp"
#include "kit/WholeApp.hpp"
#include "kit/Witness.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/awards/Achievements.hpp"
#include "model/machines/LoadManager.hpp"
#include "model/player/GameSpecification.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/overlay/BaseSlotsOverlay.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/screen/GpuProxy.hpp"

using namespace kelo;

namespace {

constexpr int ALWAYS = kit::FakeServer::ALWAYS;
constexpr rt::Ms LONG = 121_s;  // after this time, the player's data are loaded again

struct Resume : kit::WholeApp {
    void reachLobby() {
        WholeApp::reachLobby();
        witness->hear(NotesApplication::ACTIVATE, "light")
            .hear(NotesApplication::ACTIVATE_AND_SYNC, "re-sync")
            .hear(NotesGuest::ACTIVATE_WITH_GUEST_SESSION, "session")
            .hear(NotesApplication::APPLICATION_EXITING, "exit");
        lobby().add(witness);
    }
    std::string leaveFor(rt::Ms time) {  // and come back
        app->deactivate();
        world.loop.sleep(time);
        return comeBack();
    }
    std::string comeBack() {
        app->activate();
        world.run(3_s);
        return witness->take();
    }
    static ApplicationStatusProxy& status() { return lobby().proxy<ApplicationStatusProxy>(); }

    rt::Ref<kit::Witness> witness = rt::make<kit::Witness>();
};

}  // namespace

TEST_P(Resume, LoadsThePlayersDataAnewWhenTheyAreOld) {
    reachLobby();
    EXPECT_EQ(leaveFor(1_s), "light ");
    EXPECT_EQ(leaveFor(LONG), "re-sync ");
    EXPECT_TRUE(status().isIdle());
    EXPECT_EQ(leaveFor(1_s), "light ") << "they are new again";
    status().setPurchaseState(PurchaseState::INVOKING_NATIVE_PAYMENT);
    EXPECT_EQ(leaveFor(LONG), "light ");
}

TEST_P(Resume, AwardsThatWereWonOnAnotherDeviceAreNoNews) {
    reachLobby();
    witness->hear(NotesAchievements::NEW_ACHIEVEMENTS_UNLOCKED, "news");
    const auto trophy = lobby().proxy<AchievementsProxy>().achievementsMap()->getTrophies().front();
    EXPECT_TRUE(trophy->isLocked());
    rules->player().profile->PlayerAchievements.at(std::size_t(trophy->definition->Index)) = 2'000'000'000;
    EXPECT_EQ(leaveFor(LONG), "re-sync ");
    EXPECT_FALSE(trophy->isLocked());
}

TEST_P(Resume, AFailedReSyncIsMadeUpFor) {
    struct Case {
        const char* what;
        std::function<void()> happens;
    };
    reachLobby();
    for (const auto& [what, happens] : {Case{"no server", [&] { world.server.refuse("/Lobby/amf", ALWAYS); }},
                                        {"an error", [&] { rules->failNext("GetPlayerProfile", 5, 4); }}}) {
        happens();
        EXPECT_EQ(leaveFor(LONG), "re-sync ") << what;
        awaitSight("OK");
        EXPECT_TRUE(status().isIdle()) << what;
        world.server.mend();
        world.server.delay("/tier/", 4_s);
        screen.tap("OK");
        await("the profile", [] { return !status().isIdle(); });
        EXPECT_EQ(leaveFor(1_s), "light ") << what << ": the re-sync still goes on";
        world.run(10_s);
        EXPECT_EQ(leaveFor(1_s), "light ") << what;
        EXPECT_TRUE(isIn(GameState::LOBBY)) << what;
    }
    // If the game specification is so old that it lacks the player's level, a new login is needed.
    lobby().proxy<MobileGameSpecificationProxy>().setGameSpecification(rt::make<GameSpecificationVO>());
    EXPECT_EQ(leaveFor(LONG), "re-sync ");
    awaitSight("Update!");
    EXPECT_TRUE(status().isIdle());
}

// A cache may still have the former file under the address of the new version.
TEST_P(Resume, AGameSpecificationThatNamesAnotherVersionIsNoReasonToSignInAgain) {
    --rules->specification->Version;
    reachLobby();
    EXPECT_EQ(leaveFor(LONG), "re-sync ");
    EXPECT_FALSE(screen.find("Update!"));
}

TEST_P(Resume, TheDaysPrizeWaitsForTheNetwork) {
    witness->hear(NotesShowSlotsOverlay::SHOW_NON_FATAL_ERROR_OVERLAY, "message")
        .hear(NotesShowSlotsOverlay::SHOW_DAILY_SPIN_RESULT_OVERLAY, "prize");
    reachLobby();
    world.server.refuse("/Lobby/amf", ALWAYS);
    EXPECT_EQ(leaveFor(24 * 3600_s), "re-sync ");
    world.run(60_s);
    EXPECT_EQ(witness->take(), "message ") << "once is enough";
    EXPECT_TRUE(status().isIdle());
    world.server.mend();
    screen.tap("OK");
    world.run(90_s);
    EXPECT_EQ(witness->take(), "prize ");
    EXPECT_EQ(leaveFor(1_s), "light ") << "the player's data are new again";
}

TEST_P(Resume, SaysWithinTenSecondsThatTheServerIsAway) {
    reachLobby();
    world.server.staySilent("", ALWAYS);
    leaveFor(1_s);
    save("asking");
    world.run(7_s);
    EXPECT_TRUE(screen.find(
        "We can't connect to our servers at the moment.\nPlease check you are connected to the internet."));
    save("server-away");
    world.run(10_s);
    EXPECT_TRUE(status().isActive);
}

// The campaign of a link only counts for a session that begins with the link.
TEST_P(Resume, ALinkOpensANewSession) {
    auto follow = [this](const char* address) {
        world.native.tools->launched = rt::Value::map({{"launchUri", address}, {"utmSource", "friend"}});
        return leaveFor(1_s);
    };
    reachLobby();
    const auto old = lobby().proxy<MobileSessionProxy>().session()->Bytes;
    EXPECT_EQ(follow("https://example.com/hello"), "session ");
    EXPECT_NE(lobby().proxy<MobileSessionProxy>().session()->Bytes, old);
    EXPECT_TRUE(status().isIdle());
    EXPECT_EQ(leaveFor(1_s), "light ") << "a link counts once";

    world.server.refuse("/Discovery/amf", ALWAYS);
    EXPECT_EQ(follow("https://example.com/hello"), "session light ");
    awaitSight("OK");
    screen.tap("OK");
    world.run(1_s);
    EXPECT_TRUE(isIn(GameState::LOBBY)) << "the old session is still good";
    EXPECT_TRUE(status().isIdle());
    world.server.mend();
    EXPECT_EQ(leaveFor(1_s), "light ") << "a message at each return would be too much";
}

TEST_P(Resume, WhoLeavesDuringTheStartFindsTheLoginScreen) {
    start();
    app->deactivate();
    world.run(10_s);
    EXPECT_FALSE(lobby().proxy<GpuProxy>().isRunning());
    app->activate();
    awaitScreen(GameState::LOGIN);
    awaitSight("guest");

    endApp();
    world.run(1_s);
    start();
    app->deactivate();
    app->activate();  // before the first frame
    awaitScreen(GameState::LOGIN);
    awaitSight("guest");
}

TEST_P(Resume, NothingGoesOnInTheBackground) {
    reachLobby();
    world.run(10_s);  // until the machines' pictures are loaded, or have failed
    auto& gpu = lobby().proxy<GpuProxy>();
    app->deactivate();
    EXPECT_FALSE(gpu.isRunning());
    EXPECT_FALSE(status().isActive);
    const std::size_t asked = world.server.log.size();
    for (int i = 0; i < 2; ++i) lobby().send(NotesShowSlotsOverlay::SHOW_NO_SIGNAL_OVERLAY);
    world.run(700_s);
    EXPECT_EQ(world.server.log.size(), asked) << "no questions after the app's status";
    EXPECT_FALSE(screen.find("OK"));

    world.server.delay("/status/", 5_s);
    comeBack();
    EXPECT_TRUE(gpu.isRunning());
    EXPECT_FALSE(status().isActive) << "not before the service has answered";
    app->deactivate();
    world.run(10_s);
    EXPECT_FALSE(gpu.isRunning()) << "the player has left again";
    const std::size_t askedLate = world.server.log.size();
    world.run(700_s);
    EXPECT_EQ(world.server.log.size(), askedLate) << "the answer has come after that";
    comeBack();
    EXPECT_TRUE(gpu.isRunning());
    EXPECT_TRUE(status().isActive);
    EXPECT_TRUE(screen.find("OK"));
    lobby().proxy<OverlayProxy>().removeActiveOverlay();
    EXPECT_FALSE(screen.find("OK")) << "the player is told once";
}

TEST_P(Resume, PicturesWaitForTheNetwork) {
    reachLobby();
    auto signal = [](int strength) {
        lobby().send(NotesToolsExt::SIGNAL_STRENGTH_CHANGED, SignalStrength{strength});
    };
    signal(0);
    EXPECT_EQ(leaveFor(1_s), "light ") << "without one";
    auto picture = lobby().proxy<CacheableLoadManagerProxy>().load("https://elsewhere/picture.png",
                                                                   rt::folders().storage / "picture.png");
    auto portrait = Pictures::get("https://elsewhere/portrait.png");
    world.server.on("elsewhere", [](auto&) { return kit::FakeServer::Answer{}; });
    auto asked = [&] {
        return std::ranges::count_if(world.server.log,
                                     [](auto& address) { return address.find("elsewhere") != address.npos; });
    };
    world.run(20_s);
    EXPECT_EQ(asked(), 0);
    app->deactivate();
    signal(SignalStrength::MAX_STRENGTH);
    world.run(1_s);
    EXPECT_EQ(asked(), 0);
    comeBack();
    EXPECT_EQ(asked(), 2);
}

TEST_P(Resume, LeavesAMachineThatLoadsWhereTheSystemForgetsIt) {
    auto device = app->device;
    device.manufacturer = "iOS";
    app = rt::make<kit::FakeApp>(device);
    reachLobby();
    auto& loads = lobby().proxy<MobileActiveSlotLoadingProxy>();
    lobby().proxy<ViewStateProxy>().setGameState(GameState::PLAYING_SLOT);
    loads.loadSlot(rt::make<ActiveSlot>(lobby().proxy<SlotsProxy>().getSlotById("pocketsevens")));
    app->deactivate();
    EXPECT_TRUE(isIn(GameState::LOBBY));
    EXPECT_FALSE(loads.isLoading());
    EXPECT_FALSE(lobby().proxy<GpuProxy>().isRunning()) << "nothing is drawn in the background";
}

TEST_P(Resume, WaitsForALockedKindle) {
    reachLobby();
    auto& tools = *world.native.tools;
    tools.answer("misc.build.constants", "Amazon");
    tools.answer("misc.self.is_device_locked", true);
    EXPECT_EQ(leaveFor(1_s), "");
    EXPECT_FALSE(lobby().proxy<GpuProxy>().isRunning());
    tools.answer("misc.self.is_device_locked", false);
    EXPECT_EQ(comeBack(), "light ");
    EXPECT_TRUE(lobby().proxy<GpuProxy>().isRunning());
}

TEST_P(Resume, BackClosesWhatLiesOnTopAndTwiceLeavesTheApp) {
    reachLobby();
    int toasts = 0;
    world.native.tools->on("toast", [&](const rt::Value&) { ++toasts; });
    auto isTaken = [this] {  // false: the back key is left to the system
        app->back();
        return !std::exchange(app->hasLeft, false);
    };
    auto& overlays = lobby().proxy<OverlayProxy>();
    lobby().send(NotesShowSlotsOverlay::SHOW_APPLICATION_OUT_OF_DATE);
    EXPECT_FALSE(isTaken());
    EXPECT_TRUE(overlays.isShowingOverlay());
    overlays.closeAll();

    lobby().send(NotesShowSlotsOverlay::SHOW_NO_SIGNAL_OVERLAY);
    world.run(1_s);
    EXPECT_TRUE(isTaken());
    EXPECT_FALSE(overlays.isShowingOverlay());
    EXPECT_TRUE(isIn(GameState::LOGIN)) << "like a tap on its own button";

    lobby().send(NotesShowSlotsOverlay::SHOW_NO_SIGNAL_OVERLAY);
    world.run(1_s);
    overlays.activeOverlay()->view->sigClosed.dispatch();
    EXPECT_TRUE(isTaken());
    EXPECT_TRUE(overlays.isShowingOverlay()) << "it has its answer and is moving away";
    world.run(1_s);
    EXPECT_FALSE(overlays.isShowingOverlay());

    world.run(5_s);
    EXPECT_TRUE(isTaken());
    world.run(5_s);
    EXPECT_TRUE(isTaken());
    EXPECT_EQ(toasts, 2);
    world.run(5_s);
    world.loop.jumpWallClock(-3600_s);
    EXPECT_TRUE(isTaken());
    EXPECT_EQ(toasts, 3) << "the clock was set back";
    world.run(4999_ms);
    EXPECT_EQ(witness->take(), "");
    app->back();
    EXPECT_EQ(witness->take(), "exit ");
}

INSTANTIATE_TEST_SUITE_P(Layouts, Resume, testing::Values(DeviceLayout::PHONE), kit::nameOfLayout);
