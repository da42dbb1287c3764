#include "common/notes/OverlayNotes.hpp"
#include "kit/Allocations.hpp"
#include "kit/WholeApp.hpp"

using namespace kelo;

using SteadyScreens = kit::WholeApp;

TEST_P(SteadyScreens, AllocateNextToNothing) {
    constexpr std::size_t TURN = 10;  // of the button that leads to the store, every two seconds
    auto check = [&](const char* name, std::size_t most) {
        const std::size_t before = kit::allocations();
        world.run(1_s);
        EXPECT_LE(kit::allocations() - before, most) << name;
    };
    reachLogin();
    world.run(5_s);  // until everything has its place
    check("login", 0);
    screen.tap("guest");
    awaitScreen(GameState::LOBBY);
    world.run(10_s);  // until the pictures of the machines have come, or not
    check("lobby", TURN);
    lobby().send(NotesShowSlotsOverlay::SHOW_FATAL_ERROR_OVERLAY, "message");
    awaitSight("message");
    check("pop-up", TURN);
}

INSTANTIATE_TEST_SUITE_P(Layouts, SteadyScreens, testing::Values(DeviceLayout::PHONE), kit::nameOfLayout);
