#pragma once
#include "desktop/DesktopWindow.hpp"
#include "kit/World.hpp"
#include "runtime/display/Stage.hpp"

namespace kit {

// What a player sees and touches, on the world's clock: a stage in a window that needs no display.
class Screen {
public:
    explicit Screen(World& world, rt::Size size = {1136, 640});
    ~Screen();

    rt::Container& root() { return stage->root(); }

    // The topmost visible node of that name, or the text that shows these words; none when there is no such.
    rt::Node* find(std::string_view nameOrText);
    void tap(std::string_view nameOrText);  // its middle; fails the test when it is not there
    void tap(rt::Point at);
    void drag(rt::Point from, rt::Point to, rt::Ms duration);

    std::uint32_t colourAt(rt::Point pixel);  // 0xRRGGBB
    void save(const std::string& name);       // a picture for people, in the folder that SHOTS names

    rt::Ref<rt::DesktopWindow> window;
    rt::Ref<rt::Stage> stage;

private:
    void point(rt::Pointer::Phase phase, rt::Point at);

    World& _world;
};

}  // namespace kit
