#include "runtime/loop/Loop.hpp"

#include <time.h>

#include <algorithm>
#include <condition_variable>
#include <mutex>
#include <vector>

#include "runtime/object/Log.hpp"

namespace rt {

namespace {

Loop* s_loop = nullptr;

Ms readClock(clockid_t clock) {
    timespec time;
    clock_gettime(clock, &time);
    return std::chrono::seconds(time.tv_sec) + std::chrono::nanoseconds(time.tv_nsec);
}

const Ms s_processStart = readClock(CLOCK_BOOTTIME);  // this clock also runs while the device sleeps

constexpr Ms HAND_CLOCK_START = 1.8e9_s;  // January 2027
constexpr Ms LONGEST_SLEEP = 60_s;

}  // namespace

Loop& loop() {
    return *s_loop;
}

Ms wallMs() {
    return s_loop ? s_loop->wallMs() : readClock(CLOCK_REALTIME);
}

struct Loop::Shared : Loop::Sleeper {
    std::mutex mutex;
    std::condition_variable changed;
    bool woken = false;
    std::vector<std::unique_ptr<Posted>> posted;
    Sleeper* sleeper = this;

    void sleep(Ms atMost) override {
        std::unique_lock lock(mutex);
        changed.wait_for(lock, atMost, [&] { return woken; });
        woken = false;
    }
    void wake() override {  // post() holds the mutex
        woken = true;
        changed.notify_one();
    }
};

Loop::Loop(Clock clock) : _clock(clock), _shared(new Shared), _workers(new Workers(*this)) {
    s_loop = this;
    _now = runMs();
    _frameDue = _lastFrame = _now;
}

Loop::~Loop() {
    _workers.reset();
    _shared->posted.clear();
    Object::freeClosed();
    s_loop = nullptr;
}

Ms Loop::runMs() const {
    return _clock == Clock::byHand ? _now : readClock(CLOCK_BOOTTIME) - s_processStart;
}

Ms Loop::wallMs() const {
    return _clock == Clock::byHand ? HAND_CLOCK_START + _now + _wallOffset : readClock(CLOCK_REALTIME);
}

void Loop::reportUncaught() {
    Module* fault = Inside::current();
    if (Module* left = Inside::takeFault(); !fault) fault = left;
    Inside app(nullptr);
    std::exception_ptr error = std::current_exception();
    try {
        if (s_loop && !s_loop->sigUncaught.empty()) return s_loop->sigUncaught.dispatch(error, fault);
        std::rethrow_exception(error);
    } catch (const std::exception& unheard) {  // perhaps thrown by a listener of sigUncaught
        log(Level::error, "Loop", std::string("Uncaught error: ") + unheard.what());
    } catch (...) { log(Level::error, "Loop", "Uncaught error of an unknown type"); }
}

void Loop::sleepBy(Sleeper* sleeper) {
    std::lock_guard lock(_shared->mutex);
    _shared->sleeper = sleeper ? sleeper : _shared.get();
}

void Loop::post(std::unique_ptr<Posted> job) {
    std::lock_guard lock(_shared->mutex);
    _shared->posted.push_back(std::move(job));
    _shared->sleeper->wake();
}

void Loop::begin(Worker worker, std::unique_ptr<WorkItem> item) {
    if (_clock == Clock::real) return _workers->begin(worker, std::move(item));
    post([item = std::move(item)] {  // tests that move the clock by hand don't wait for threads
        item->run();
        item->finish();
    });
}

// ---- Turns

void Loop::turn() {
    auto guard = [this](auto&& call) { guarded(call); };
    sigTurn.dispatchBy(guard);
    runPosted();
    for (Hub::Walk walk(_timers); Link* link = walk.next(_now / 1_ms);)
        guarded([&] { static_cast<Call<>*>(link)->call(); });
    if (_now >= _frameDue) frame();
    Object::freeClosed();
}

void Loop::runPosted() {
    std::vector<std::unique_ptr<Posted>> jobs;
    {
        std::lock_guard lock(_shared->mutex);
        jobs.swap(_shared->posted);
    }
    for (auto& job : jobs) {
        guarded([&] { job->run(); });
        job.reset();
    }
}

bool Loop::isFrameAwaited() const {
    return !sigFrame.empty() || !_nextFrames.empty() || (_screen && _screen->isWaiting());
}

void Loop::setFrameRate(double perSecond) {
    _framePeriod = 1_s / perSecond;
    _frameDue = std::min(_frameDue, _now + _framePeriod);
}

void Loop::frame() {
    // The frame after a late one is due half a period later at the earliest, since frames in quick succession would
    // work against the refresh rate of the display.
    _frameDue = std::max(_frameDue + _framePeriod, _now + _framePeriod / 2);
    const Ms elapsed = _now - std::exchange(_lastFrame, _now);
    _isMoving = isFrameAwaited();
    if (!_isMoving) return;
    ++_frame;
    for (Hub::Walk walk(_nextFrames); Link* link = walk.next(double(_frame));)
        guarded([&] { static_cast<Call<>*>(link)->call(); });
    sigFrame.dispatchBy([this](auto&& call) { guarded(call); }, elapsed);
    if (_screen) _screen->frame(elapsed);
}

void Loop::run() {
    while (!std::exchange(_quit, false)) {  // quit() may have been called before run()
        // After the last frame there is one more turn before the long sleep: drawing may have fetched window events
        // into the queue, and these would not wake the thread.
        const bool isResting = !_isMoving && !isFrameAwaited();
        const Ms next = isResting ? nextTimer() : std::min(nextTimer(), _frameDue);
        _shared->sleeper->sleep(std::clamp(next - runMs(), 0_ms, LONGEST_SLEEP));
        _now = runMs();
        if (isResting) _lastFrame = _now;  // the rest doesn't count as time between frames
        turn();
    }
}

void Loop::quit() {
    _quit = true;
}

void Loop::run(Ms time) {
    for (const Ms end = _now + time;;) {
        const Ms next = std::min(nextTimer(), _frameDue);
        if (next > end) {
            _now = end;
            return turn();
        }
        _now = std::max(_now, next);
        turn();
    }
}

void Loop::sleep(Ms time) {
    _now += time;
}

void Loop::jumpWallClock(Ms by) {
    _wallOffset += by;
}

// ---- Timer

void Timer::start() {
    if (!_id) _id = loop().every(_owner, _delay, [this] { fire(); });
}

void Timer::reset() {
    stop();
    _count = 0;
}

void Timer::setDelay(Ms delay) {
    _delay = delay;
    if (!_id) return;
    stop();
    start();
}

void Timer::fire() {
    if (++_count == _repeat) stop();
    _tick->call();
}

}  // namespace rt
