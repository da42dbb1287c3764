#pragma once
#include "desktop/DesktopWindow.hpp"
#include "kit/Search.hpp"
#include "kit/World.hpp"
#include "runtime/display/Stage.hpp"

namespace kit {

// The screen that a player sees and touches: a stage in a window that needs no display. It runs on the world's clock.
class Screen {
public:
    explicit Screen(World& world, rt::Size size = {1136, 640});
    ~Screen();

    rt::Container& root() { return stage->root(); }

    // The topmost visible node that has this name or shows this text, or null.
    rt::Node* find(std::string_view nameOrText);
    // In its middle; fails the test if it isn't found. Time passes first until a tap counts.
    void tap(std::string_view nameOrText);
    void tap(rt::Point at);
    void tapAgain(rt::Point at);  // at once, as the second tap of a double tap
    void drag(rt::Point from, rt::Point to, rt::Ms duration);

    std::uint32_t colourAt(rt::Point pixel);  // 0xRRGGBB
    void save(const std::string& name);       // writes a PNG if the variable SHOTS names a folder

    rt::Ref<rt::DesktopWindow> window;
    rt::Ref<rt::Stage> stage;

private:
    void point(rt::Pointer::Phase phase, rt::Point at);

    World& _world;
};

}  // namespace kit
