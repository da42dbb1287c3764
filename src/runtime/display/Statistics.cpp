/*
 * Averages the frame time over periods of at least half a second, then shows it with the current
 * number of draws: 30 frames in 500 ms give "16.7 ms". Both sums then begin again.
 */
#include "runtime/display/Statistics.hpp"

#include <cstdio>

#include "runtime/display/Renderer.hpp"
#include "runtime/display/Stage.hpp"

namespace rt {

static constexpr Ms PERIOD = 0.5_s;

Statistics::Statistics() : Text({200, 14}, {.size = 10, .colour = 0x00FF00, .align = Align::left}) {
    setTouchable(false);
}

void Statistics::init() {
    onFrame(this, &Statistics::count);
}

void Statistics::count(Ms elapsed) {
    _time += elapsed;
    ++_frames;
    if (_time < PERIOD) return;
    char text[64];
    std::snprintf(text, sizeof text, "%.1f ms, %d draws", _time / 1_ms / _frames, stage().renderer().draws());
    setText(text);
    _time = {};
    _frames = 0;
}

}  // namespace rt
