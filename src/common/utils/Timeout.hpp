#pragma once
#include "runtime/loop/Loop.hpp"

namespace kelo {

// Runs out once, so many seconds after each reset().
class Timeout : public rt::Object {
public:
    static constexpr double DISABLED = -1;
    explicit Timeout(double seconds);  // DISABLED, or at least 0.05

    void reset();  // from the full delay, whether or not it was running
    void stop() { _timer.stop(); }
    double delay() const { return _delayMs / 1000.; }

    rt::Signal<> sigTimeout;

private:
    int _delayMs;
    rt::Timer _timer;
};

}  // namespace kelo
