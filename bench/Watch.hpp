#pragma once
#include <malloc.h>

#include <atomic>
#include <cstdlib>

#include "Compare.hpp"
#include "desktop/Desktop.hpp"
#include "runtime/display/Renderer.hpp"

// Watches the whole app while it runs. Only one source of a program may include this header, because it replaces
// operators new and delete to count allocations.

inline thread_local std::size_t s_allocations = 0;
inline std::atomic<std::size_t> s_held = 0;  // bytes that all threads have allocated and not freed

[[gnu::noinline]] void* operator new(std::size_t size) {
    ++s_allocations;
    void* memory = std::malloc(size);
    if (!memory) throw std::bad_alloc();
    s_held += malloc_usable_size(memory);
    return memory;
}
[[gnu::noinline]] void operator delete(void* memory) noexcept {
    s_held -= malloc_usable_size(memory);
    std::free(memory);
}
void operator delete(void* memory, std::size_t) noexcept {
    operator delete(memory);
}

namespace bench {

constexpr rt::Ms SETTLING = 2_s;  // until animations and late answers have ended

inline rt::Ms now() {
    return std::chrono::steady_clock::now().time_since_epoch();
}

// Is called for each frame, and measures how long the thread works in each turn of the loop.
class Watch : public rt::Object, public rt::Loop::Screen {
public:
    explicit Watch(kelo::Desktop& desktop) : _desktop(desktop) {
        desktop.loop.show(this);
        desktop.loop.sigTurn.add(this, &Watch::measure);
    }
    void onClose() override { _desktop.loop.show(_desktop.stage.get()); }

    void await(std::function<bool()> isSeen) {
        _isSeen = std::move(isSeen);
        _desktop.loop.run();
    }
    void pass(rt::Ms time) {
        quitAfter(time);
        await([] { return false; });
    }
    std::size_t allocationsIn(rt::Ms time) {
        quitAfter(time);
        const std::size_t before = s_allocations;
        _desktop.loop.run();
        return s_allocations - before;
    }
    // The lowest of three measurements, because a button changes its label now and then.
    std::size_t allocationsInASecond() {
        pass(SETTLING);
        return std::min({allocationsIn(1_s), allocationsIn(1_s), allocationsIn(1_s)});
    }
    rt::Ms takeLongest() {
        measure();  // the turn that has just ended
        return std::exchange(_longest, {});
    }

private:
    void quitAfter(rt::Ms time) {
        _desktop.loop.after(this, isBrief ? time / 10 : time, [this] { _desktop.loop.quit(); });
    }
    void measure() {
        const auto worked = ThreadClock::now();
        _longest = std::max<rt::Ms>(_longest, worked - std::exchange(_worked, worked));
    }
    bool isWaiting() const override { return _desktop.stage->isWaiting(); }
    void frame(rt::Ms elapsed) override {
        _desktop.stage->frame(elapsed);
        if (_desktop.stage->renderer().draws() && _isSeen()) _desktop.loop.quit();
    }

    kelo::Desktop& _desktop;
    std::function<bool()> _isSeen;
    std::chrono::nanoseconds _worked{};
    rt::Ms _longest{};
};

}  // namespace bench
