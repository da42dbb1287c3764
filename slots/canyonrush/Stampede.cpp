#include "slots/canyonrush/Stampede.hpp"

#include "runtime/loop/Loop.hpp"

namespace canyonrush {

using namespace slots;

void BullDashing::play(int variant) {
    constexpr rt::Ms BEHIND = 200_ms;
    constexpr double REEL = 150, FIRST = -300, SECOND = -280, THIRD = -120;
    if (isRunning()) return;
    const auto& skin = componentSkin<BullDashingSkin>();
    const Textures* const herds[] = {&skin.SplashAnim, &skin.SplashAnim2, &skin.SplashAnim3};
    const Textures& frames = *herds[variant];
    const double x = variant * REEL;
    _running = 3;
    addRow(frames, {x, FIRST}, 0);
    rt::loop().after(this, BEHIND, [this, &frames, x] {
        addRow(frames, {x, SECOND}, 0);  // the farthest row, behind the others
        addRow(frames, {x, THIRD}, 2);
    });
}

void BullDashing::addRow(const Textures& frames, rt::Point place, std::size_t layer) {
    constexpr int FRAMES_PER_SECOND = 24;
    auto row = getMovieClip(frames, FRAMES_PER_SECOND);
    addAt(*row, std::min(layer, children().size()));
    row->name = "herd";
    row->setPosition(place);
    row->sigFinished.once(this, [this, row = row.get()] {
        --_running;
        row->close();
    });
    row->play();
}

}  // namespace canyonrush
