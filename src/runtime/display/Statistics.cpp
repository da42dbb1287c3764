#include "runtime/display/Statistics.hpp"

#include <cstdio>

#include "runtime/display/Renderer.hpp"
#include "runtime/display/Stage.hpp"

namespace rt {

namespace {
constexpr double PERIOD = 0.5;  // seconds
}

Statistics::Statistics() : Text({200, 20}, {.size = 14, .colour = 0x00FF00, .align = Align::left}) {
    setTouchable(false);
}

void Statistics::init() {
    onFrame(this, &Statistics::count);
}

void Statistics::count(double seconds) {
    _seconds += seconds;
    ++_frames;
    if (_seconds < PERIOD) return;
    char text[64];
    std::snprintf(text, sizeof text, "%.1f ms, %d draws", _seconds * 1000 / _frames,
                  stage().renderer().draws());
    setText(text);
    _seconds = 0;
    _frames = 0;
}

}  // namespace rt
