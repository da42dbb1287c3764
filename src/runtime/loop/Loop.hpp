#pragma once
#include <exception>
#include <memory>

#include "runtime/loop/Workers.hpp"
#include "runtime/signal/Signal.hpp"
#include "runtime/value/Ms.hpp"

// The main loop, which runs the whole app on one thread. Each turn handles window events, posted jobs and due timers,
// and draws a frame when one is due. The thread sleeps between turns, and no frames are drawn while nobody waits for
// one. An exception in one callback is reported and does not keep the others from running. Objects that a callback
// has closed are freed before the next callback.

namespace rt {

class Loop {
public:
    static constexpr double FRAMES_PER_SECOND = 60;  // until setFrameRate() changes it

    enum class Clock { real, byHand };  // byHand: for tests, which move the time themselves
    explicit Loop(Clock clock = Clock::real);
    ~Loop();
    Loop(const Loop&) = delete;

    // These call `function` on a later turn, never before they return. owner->end(id) cancels the call. As with signals,
    // what uses `this` has `this` as its owner.
    template <class T, class F>
    Id after(T* owner, Ms delay, F function) {
        return _timers.once(new Bound<T, F>(owner, std::move(function), {}),
                            (runMs() + atLeast(0_ms, delay)) / 1_ms);
    }
    template <class T, class F>
    Id every(T* owner, Ms period, F function) {
        period = atLeast(1_ms, period);
        return _timers.repeat(new Bound<T, F>(owner, std::move(function), {}), (runMs() + period) / 1_ms,
                              period / 1_ms);
    }
    template <class T, class F>
    Id nextFrame(T* owner, F function, int frames = 1) {
        return _nextFrames.once(new Bound<T, F>(owner, std::move(function), {}), double(_frame + frames));
    }

    // Runs `job` on a worker thread, then calls `done` with its result on the loop's thread. The job may only use
    // copies of plain values, because all objects belong to the loop's thread.
    template <class T, class Job, class Done>
    void work(Worker worker, T* owner, Job job, Done done) {
        begin(worker, std::make_unique<Work<Job>>(std::move(job), owner, std::move(done)));
    }
    template <class F>
    void post(F job) {  // the only function that other threads may call
        post(std::unique_ptr<Posted>(new PostedCall<F>(std::move(job))));
    }

    Signal<> sigTurn;                                 // first in each turn: the window reads its events
    Signal<Ms> sigFrame;                              // with the time since the last frame
    Signal<std::exception_ptr, Module*> sigUncaught;  // the module is the slot to blame, or null

    Ms runMs() const;                   // since the process started, including the time that the device slept
    Ms wallMs() const;                  // since 1970, by the device's clock, which may be changed at any time
    Ms turnMs() const { return _now; }  // runMs() at the start of this turn, the same for all its callbacks
    void setFrameRate(double perSecond);

    void run();   // returns after quit()
    void quit();  // takes effect at the end of this turn

    // For tests, with Clock::byHand.
    void run(Ms time);          // runs all turns and frames of this time, without waiting
    void sleep(Ms time);        // lets time pass without a turn, as when the device sleeps
    void jumpWallClock(Ms by);  // changes wallMs(), as when somebody sets the device's clock

    // Implemented by the stage. frame() comes last in each frame, and handles the errors of its own callbacks.
    struct Screen {
        virtual ~Screen() = default;
        virtual bool isWaiting() const = 0;  // whether it needs a frame
        virtual void frame(Ms elapsed) = 0;
    };
    void show(Screen* screen) { _screen = screen; }

    // Puts the thread to sleep between turns until wake() is called or the time is over. The network implements this,
    // so that arriving data also ends the sleep.
    struct Sleeper {
        virtual ~Sleeper() = default;
        virtual void sleep(Ms atMost) = 0;
        virtual void wake() = 0;  // may be called by any thread
    };
    void sleepBy(Sleeper* sleeper);  // null: the loop's own

    // Calls `function`, reports its exception if it throws, and frees closed objects. Only the loop and the stage may
    // use it: inside of another callback it would free objects that this callback still uses.
    template <class F>
    void guarded(F&& function) {
        Inside::takeFault();
        try {
            function();
        } catch (...) { reportUncaught(); }
        Object::freeClosed();
    }
    static void reportUncaught();  // reports the exception that is being handled

private:
    struct Posted {
        virtual ~Posted() = default;
        virtual void run() = 0;
    };
    template <class F>
    struct PostedCall final : Posted {
        explicit PostedCall(F function) : function(std::move(function)) {}
        void run() override { function(); }
        F function;
    };

    // Also replaces a NaN delay, which would never come due and would block every timer behind it.
    static Ms atLeast(Ms least, Ms given) { return given >= least ? given : least; }

    void post(std::unique_ptr<Posted>);
    void begin(Worker, std::unique_ptr<WorkItem>);
    void turn();
    void runPosted();
    bool isFrameAwaited() const;
    Ms nextTimer() const { return _timers.firstOrder() * 1_ms; }
    void frame();

    const Clock _clock;
    Ms _now{}, _wallOffset{};
    Ms _framePeriod = 1_s / FRAMES_PER_SECOND, _frameDue{}, _lastFrame{};
    std::uint64_t _frame = 0;
    bool _isMoving = true;  // somebody waited for the last frame
    bool _quit = false;
    Hub _timers, _nextFrames;
    Screen* _screen = nullptr;
    struct Shared;  // what other threads use too, behind a mutex
    std::unique_ptr<Shared> _shared;
    std::unique_ptr<Workers> _workers;
};

Loop& loop();
Ms wallMs();  // by the loop's clock, or by the device's when there is no loop

// Calls a function of its owner at regular intervals. It must be a field of that owner.
class Timer {
public:
    template <class T, class F>
    Timer(T* owner, Ms delay, int repeat, F tick)  // repeat: number of calls; 0: endless
        : _owner(owner), _delay(delay), _repeat(repeat), _tick(new BoundTick<T, F>(owner, std::move(tick))) {}
    ~Timer() { stop(); }
    Timer(const Timer&) = delete;

    void start();
    void stop() { _owner->end(std::exchange(_id, 0)); }
    void reset();
    void setDelay(Ms delay);  // a running timer starts a new interval; nothing in the app calls this yet
    int count() const { return _count; }
    bool running() const { return _id; }  // already false during the last call

private:
    struct Tick {
        virtual ~Tick() = default;
        virtual void call() = 0;
    };
    template <class T, class F>
    struct BoundTick final : Tick {
        BoundTick(T* owner, F function) : owner(owner), function(std::move(function)) {}
        void call() override {
            if constexpr (std::is_member_function_pointer_v<F>)
                (owner->*function)();
            else
                function();
        }
        T* owner;
        F function;
    };
    void fire();

    Object* _owner;
    Ms _delay;
    int _repeat, _count = 0;
    Id _id = 0;
    std::unique_ptr<Tick> _tick;
};

}  // namespace rt
