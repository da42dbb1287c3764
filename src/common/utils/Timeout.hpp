#pragma once
#include "runtime/loop/Loop.hpp"

namespace kelo {

// The timer of everything that asks a server from time to time, or gives up a machine that doesn't start. It fires once
// after each reset(), and runs only while the app is in the foreground: when the player returns, the full delay begins
// anew.
class Timeout : public rt::Object {
public:
    static constexpr rt::Ms DISABLED = -1_s;
    // `delay` is DISABLED or at least 50_ms. It doubles each time, up to `longest`, until stop() or a return to the app.
    explicit Timeout(rt::Ms delay, rt::Ms longest = {});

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
    rt::Ms delay() const { return _delay; }

    rt::Signal<> sigTimeout;

private:
    void run();

    const rt::Ms _first, _longest;
    rt::Ms _delay = _first;
    bool _isStarted = false;
    rt::Id _timer = 0;  // 0 also in the background
};

// Asks a server again after a failure that the player needn't hear of. The pauses grow, because all players ask a server
// that is in trouble. Call reset() after each failure and stop() after a success.
class GrowingPause final : public Timeout {
public:
    template <class T, class F>
    GrowingPause(T* owner, F ask, rt::Ms first = 5_s, rt::Ms longest = 600_s) : Timeout(first, longest) {
        sigTimeout.add(owner, std::move(ask));
    }
};

}  // namespace kelo
