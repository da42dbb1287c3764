#include "main/AppVersion.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/SoundTypes.hpp"
#include "kit/WholeApp.hpp"
#include "kit/Witness.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/screen/GpuProxy.hpp"

using namespace kelo;

TEST(AppVersion, LetsPlayWhoeverIsNotBelowTheMinimum) {
    struct Case {
        const char *running, *minimum, *latest;
        bool mayPlay;
    };
    kit::World world;
    auto& core = rt::Core::get("lobby");
    for (auto [running, minimum, latest, mayPlay] :
         {Case{"1.2", "1.2.0", "4.0", true},
          {"1.10.0", "1.9.5", "4.0", true},
          {"3.1.0", "3.1.1", "4.0", false},
          {"3.1", "", "4.0", true},
          {"2.4", "9.0", "2.4", true}}) {  // the latest version is always allowed
        core.add(rt::make<AppVersionProxy>(SoftwareVersion(running)));
        core.proxy<AppVersionProxy>().setVersion(AppVersion(latest, minimum, true));
        EXPECT_EQ(core.proxy<AppVersionProxy>().isValid(), mayPlay) << running << ", " << minimum;
    }
}

TEST(AppVersion, TellsWhenToAskAgain) {
    const std::pair<const char*, std::optional<rt::Ms>> cases[] = {
        {R"({"version_info": {"ios_ipad": {"status_polling_interval": 42.5}}})", 42.5_s},
        {R"({"version_info": {"ios_ipad": {"status_polling_interval": 0}}})", 300_s},
        {R"({"version_info": {"ios_ipad": {"status_polling_interval": -1}}})", std::nullopt},
        {R"({"version_info": {"ios_ipad": {}}})", std::nullopt},
        {R"({"version": "1.0", "online": true, "refresh": 60})", 60_s}};
    for (const auto& [document, interval] : cases)
        EXPECT_EQ(AppVersion::parse(document, AppVersionPlatform::IOS_IPAD).pollingInterval, interval)
            << document;
    for (const char* damaged : {"", "{}", R"({"version_info": {"web_facebook": {}}})"})
        EXPECT_THROW(AppVersion::parse(damaged, AppVersionPlatform::IOS_IPAD), rt::Error) << damaged;
}

namespace {

struct AppStatus : kit::WholeApp {
    std::size_t questionsAfter(rt::Ms time) {
        std::size_t before = world.server.log.size();
        world.loop.sleep(time);
        world.run(5_s);
        return std::size_t(
            std::count_if(world.server.log.begin() + std::ptrdiff_t(before), world.server.log.end(),
                          [](auto& address) { return address.find("/status/") != address.npos; }));
    }
};

}  // namespace

TEST_P(AppStatus, IsAskedForAgainAndAgainUntilAPurchase) {
    constexpr rt::Ms INTERVAL = 300_s;
    reachLobby();
    EXPECT_EQ(questionsAfter(INTERVAL), 1u);
    world.server.on("/status/", [](auto&) { return kit::FakeServer::Answer{.body = "damaged"}; });
    EXPECT_EQ(questionsAfter(INTERVAL), 1u);
    EXPECT_EQ(questionsAfter(INTERVAL), 1u);
    auto& status = lobby().proxy<ApplicationStatusProxy>();
    status.setPurchaseState(PurchaseState::INVOKING_NATIVE_PAYMENT);
    EXPECT_EQ(questionsAfter(INTERVAL), 0u) << "a purchase is not disturbed";
    status.setPurchaseState(PurchaseState::NONE);
    app->deactivate();
    app->activate();
    world.run(5_s);
    EXPECT_EQ(questionsAfter(INTERVAL), 1u) << "the player has come back from the store";
}

TEST_P(AppStatus, IsAskedForSeldomUntilItIsKnown) {
    world.server.on("/status/", [](auto&) { return kit::FakeServer::Answer{.body = "damaged"}; });
    reachLogin();
    EXPECT_EQ(questionsAfter(590_s), 0u);
    EXPECT_EQ(questionsAfter(10_s), 1u);
}

// If the status says that the service is closed, a login that has begun meanwhile is stopped.
TEST_P(AppStatus, MayComeLaterThanTheFirstTap) {
    rules->setStatus(false, "Back at noon.");
    world.server.delay("/status/", 2_s);
    world.server.delay("/Discovery/amf", 4_s);
    reachLogin();
    EXPECT_TRUE(lobby().proxy<GpuProxy>().assetManager()->sound(SoundTypes::SELECT)) << "the tap is heard";
    screen.tap("guest");
    world.run(10_s);
    EXPECT_TRUE(isIn(GameState::LOGIN));
    EXPECT_TRUE(screen.find("Back at noon."));
    EXPECT_FALSE(lobby().proxy<MobileSessionProxy>().isLoggedIn());
}

// The player needn't start the app again when the service opens again, or admits this version again.
TEST_P(AppStatus, LetsThePlayerInAgain) {
    const auto witness = rt::make<kit::Witness>();
    witness->hear(NotesApplication::ACTIVATE_AND_SYNC, "re-sync");
    reachLobby();
    lobby().add(witness);
    for (const auto& [isOnline, minimum, told, follows] :
         {std::tuple{true, "99.0.0", "Update Available", "re-sync "},
          {false, "0.0.0", "Back at noon.", ""}}) {
        rules->setStatus(isOnline, "Back at noon.", minimum);
        app->deactivate();
        world.loop.sleep(130_s);
        app->activate();
        awaitSight(told);
        rules->setStatus(true);
        questionsAfter(300_s);
        EXPECT_FALSE(screen.find(told));
        EXPECT_EQ(witness->take(), follows);
    }
    screen.tap("guest");
    awaitScreen(GameState::LOBBY);
}

INSTANTIATE_TEST_SUITE_P(Layouts, AppStatus, testing::Values(DeviceLayout::PHONE), kit::nameOfLayout);
