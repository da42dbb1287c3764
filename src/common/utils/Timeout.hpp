#pragma once
#include "runtime/loop/Loop.hpp"

namespace kelo {

// A timer that fires once after each reset(), and whose delay comes from a setting that may also disable it.
// The app itself doesn't use this class: none of its timers can be disabled, so it uses rt::Timer.
class Timeout : public rt::Object {
public:
    static constexpr rt::Ms DISABLED = -1_s;
    explicit Timeout(rt::Ms delay);  // DISABLED, or at least 50_ms

    void reset();  // starts the full delay, also when the timer is running
    void stop() { _timer.stop(); }
    rt::Ms delay() const { return _delayMs; }

    rt::Signal<> sigTimeout;

private:
    const std::chrono::milliseconds _delayMs;
    rt::Timer _timer;
};

}  // namespace kelo
