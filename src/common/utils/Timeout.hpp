#pragma once
#include "runtime/loop/Loop.hpp"

namespace kelo {

// The timer of everything that asks a server from time to time, or gives up a machine that doesn't start. It fires once
// after each reset(), and runs only while the app is in the foreground: when the player returns, the full delay begins
// anew.
class Timeout : public rt::Object {
public:
    static constexpr rt::Ms DISABLED = -1_s;
    explicit Timeout(rt::Ms delay);  // DISABLED, or at least 50_ms

    // Starts one that calls `function`, unless it is dropped before.
    template <class T, class F>
    static rt::Ref<Timeout> after(T* owner, rt::Ms delay, F function) {
        auto timeout = rt::make<Timeout>(delay);
        timeout->sigTimeout.add(owner, std::move(function));
        timeout->reset();
        return timeout;
    }

    void reset();  // starts the full delay, also when the timer is running
    void stop();
    rt::Ms delay() const { return _delayMs; }

    rt::Signal<> sigTimeout;

private:
    void run();

    const std::chrono::milliseconds _delayMs;
    bool _isStarted = false;
    rt::Id _timer = 0;  // 0 also in the background
};

}  // namespace kelo
