#include "common/utils/Timeout.hpp"

#include "runtime/app/App.hpp"

namespace kelo {

Timeout::Timeout(rt::Ms delay, rt::Ms longest) : _first(delay), _longest(longest) {
    if (delay != DISABLED && delay < 50_ms)
        rt::fail(0, "Invalid delay in seconds. Must be either -1 to be disabled, or greater than .05");
    rt::app().sigActivate.add(this, &Timeout::run);
    rt::app().sigDeactivate.add(this, &Timeout::run);
}

void Timeout::reset() {
    _isStarted = delay() >= 0_ms;
    run();
}

void Timeout::stop() {
    _isStarted = false;
    run();
}

void Timeout::run() {
    end(std::exchange(_timer, 0));
    if (!_isStarted || !rt::app().isActive()) return void(_delay = _first);
    _timer = rt::loop().after(this, _delay, [this] {
        _isStarted = false;
        _delay = std::max(_first, std::min(2 * _delay, _longest));
        sigTimeout.dispatch();
    });
}

}  // namespace kelo
