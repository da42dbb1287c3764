/*
 * Checks that a tap flips a check box, swaps its picture and tells the listeners the new state.
 */
#include "runtime/display/CheckBox.hpp"

#include "desktop/DesktopWindow.hpp"
#include "kit/World.hpp"
#include "runtime/display/Stage.hpp"

using namespace rt;

TEST(CheckBox, ATapTogglesItAndTells) {
    kit::World world;
    auto window = make<DesktopWindow>(DesktopWindow::Look{.size = {100, 100}, .offscreen = true});
    auto stage = make<Stage>(*window);
    stage->start();
    Texture off = Texture::ofColour(0xFF0000, 1, {20, 20}), on = Texture::ofColour(0x00FF00, 1, {20, 20});
    auto box = stage->root().add(make<CheckBox>(off, on));
    std::string heard;
    box->sigToggled.add(box.get(), [&](bool isOn) { heard += isOn ? "on " : "off "; });

    // Setting the state from code changes the picture, but signals nothing: the first word heard
    // is the "off" of the first tap.
    box->setOn(true);
    EXPECT_EQ(box->texture(), on);
    for (int taps = 0; taps < 2; ++taps) {
        // The point lies inside the 20 x 20 picture. Both touches use the id 1, since a tap is a
        // beginning and an end of the same touch.
        stage->touches().report(1, Touch::Phase::began, {10, 10});
        stage->touches().report(1, Touch::Phase::ended, {10, 10});
        world.run(1_s);
    }
    EXPECT_EQ(heard, "off on ");
    EXPECT_EQ(box->texture(), on);
}
