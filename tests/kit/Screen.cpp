#include "kit/Screen.hpp"

#include "kit/Search.hpp"
#include "runtime/display/Picture.hpp"
#include "runtime/file/File.hpp"

namespace kit {

using namespace rt;

static constexpr Ms FRAME = 1_s / 60;

Screen::Screen(World& world, Size size)
    : window(make<DesktopWindow>(DesktopWindow::Look{.size = size, .offscreen = true})),
      stage(make<Stage>(*window)),
      _world(world) {
    stage->start();
}

Screen::~Screen() {
    stage->close();
}

Node* Screen::find(std::string_view nameOrText) {
    return kit::find(root(), nameOrText);
}

void Screen::tap(std::string_view nameOrText) {
    Node* node = find(nameOrText);
    if (!node) {
        ADD_FAILURE() << "not on the screen: " << nameOrText;
        return;
    }
    tap(middleOf(*node));
}

void Screen::tap(Point at) {
    const Ms left = stage->touches().calmFrom() - _world.loop.runMs();
    if (left > 0_ms) _world.run(left);
    tapAgain(at);
}

void Screen::tapAgain(Point at) {
    point(Pointer::Phase::down, at);
    point(Pointer::Phase::up, at);
}

void Screen::drag(Point from, Point to, Ms duration) {
    int steps = std::max(int(duration / FRAME), 1);
    point(Pointer::Phase::down, from);
    for (int i = 1; i <= steps; ++i) {
        double part = double(i) / steps;
        point(Pointer::Phase::moved, {from.x + (to.x - from.x) * part, from.y + (to.y - from.y) * part});
    }
    point(Pointer::Phase::up, to);
}

void Screen::point(Pointer::Phase phase, Point at) {
    window->sigPointer.dispatch({0, phase, at});
    _world.run(FRAME);
}

std::uint32_t Screen::colourAt(Point pixel) {
    Pixels picture = stage->picture();
    const std::uint8_t* part =
        &picture.bytes[(std::size_t(pixel.y) * picture.width + std::size_t(pixel.x)) * 4];
    return std::uint32_t(part[0] << 16 | part[1] << 8 | part[2]);
}

void Screen::save(const std::string& name) {
    const char* folder = std::getenv("SHOTS");
    if (!folder) return;
    if (auto failure = file::write(Path(folder) / (name + ".png"), encodePicture(stage->picture())))
        ADD_FAILURE() << failure->what();
}

}  // namespace kit
