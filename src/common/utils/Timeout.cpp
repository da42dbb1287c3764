#include "common/utils/Timeout.hpp"

namespace kelo {

Timeout::Timeout(rt::Ms delay)
    : _delayMs(std::chrono::duration_cast<std::chrono::milliseconds>(delay)),
      _timer(this, std::max<rt::Ms>(_delayMs, 1_ms), 1, [this] { sigTimeout.dispatch(); }) {
    if (delay != DISABLED && delay < 50_ms)
        rt::fail(0, "Invalid delay in seconds. Must be either -1 to be disabled, or greater than .05");
}

void Timeout::reset() {
    if (delay() < 0_ms) return;
    _timer.reset();
    _timer.start();
}

}  // namespace kelo
