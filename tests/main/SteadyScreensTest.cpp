#include "common/notes/OverlayNotes.hpp"
#include "kit/Allocations.hpp"
#include "kit/WholeApp.hpp"

using namespace kelo;

using SteadyScreens = kit::WholeApp;

TEST_P(SteadyScreens, AllocateNothing) {
    auto check = [&](const char* name) {
        const std::size_t before = kit::allocations();
        world.run(rt::Ms{1000});
        EXPECT_EQ(kit::allocations(), before) << name;
    };
    reachLogin();
    world.run(rt::Ms{5000});  // until everything has its place
    check("login");
    screen.tap("guest");
    awaitScreen(GameState::LOBBY);
    world.run(rt::Ms{10000});  // until the pictures of the machines have come, or not
    check("lobby");
    lobby().send(NotesShowSlotsOverlay::SHOW_FATAL_ERROR_OVERLAY, "message");
    awaitSight("message");
    check("pop-up");
}

INSTANTIATE_TEST_SUITE_P(Layouts, SteadyScreens, testing::Values(DeviceLayout::PHONE), kit::nameOfLayout);
