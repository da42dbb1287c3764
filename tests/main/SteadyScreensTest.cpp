#include "common/notes/OverlayNotes.hpp"
#include "kit/Allocations.hpp"
#include "kit/WholeApp.hpp"

using namespace kelo;

using SteadyScreens = kit::WholeApp;

TEST_P(SteadyScreens, AllocateNextToNothing) {
    // The button that leads to the store turns every two seconds, which takes some allocations.
    constexpr std::size_t TURN = 10;
    auto check = [&](const char* name, std::size_t most) {
        const std::size_t before = kit::allocations();
        world.run(1_s);
        EXPECT_LE(kit::allocations() - before, most) << name;
    };
    reachLogin();
    world.run(5_s);  // until all animations have ended
    check("login", 0);
    screen.tap("guest");
    awaitScreen(GameState::LOBBY);
    world.run(10_s);  // until the machines' pictures are loaded, or have failed
    check("lobby", TURN);
    lobby().send(NotesShowSlotsOverlay::SHOW_FATAL_ERROR_OVERLAY, "message");
    awaitSight("message");
    check("pop-up", TURN);
}

INSTANTIATE_TEST_SUITE_P(Layouts, SteadyScreens, testing::Values(DeviceLayout::PHONE), kit::nameOfLayout);
