#pragma once
#include "runtime/loop/Loop.hpp"

namespace kelo {

// Runs out once, so long after each reset(). The app doesn't use it: rt::Timer does for waits that are always on. This is
// for those whose length is a setting that may switch them off.
class Timeout : public rt::Object {
public:
    static constexpr rt::Ms DISABLED = -1_s;
    explicit Timeout(rt::Ms delay);  // DISABLED, or at least 50_ms

    void reset();  // from the full delay, whether or not it was running
    void stop() { _timer.stop(); }
    rt::Ms delay() const { return _delayMs; }

    rt::Signal<> sigTimeout;

private:
    const std::chrono::milliseconds _delayMs;
    rt::Timer _timer;
};

}  // namespace kelo
