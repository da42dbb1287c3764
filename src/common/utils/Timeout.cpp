#include "common/utils/Timeout.hpp"

namespace kelo {

Timeout::Timeout(double seconds)
    : _delayMs(int(seconds * 1000)),
      _timer(this, {std::max(double(_delayMs), 1.)}, 1, [this] { sigTimeout.dispatch(); }) {
    if (seconds != DISABLED && seconds < 0.05)
        rt::fail(0, "Invalid delay in seconds. Must be either -1 to be disabled, or greater than .05");
}

void Timeout::reset() {
    if (_delayMs < 0) return;
    _timer.reset();
    _timer.start();
}

}  // namespace kelo
