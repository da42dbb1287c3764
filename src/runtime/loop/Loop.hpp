#pragma once
#include <exception>
#include <memory>

#include "runtime/loop/Workers.hpp"
#include "runtime/signal/Signal.hpp"
#include "runtime/value/Ms.hpp"

// The app's one thread, turn by turn: window events, posted work, due timers, and a frame when one is due. It sleeps
// between them, and there are no frames while nobody waits for one. Each callback is guarded by itself; what it closed
// is freed before the next one.

namespace rt {

class Loop {
public:
    static constexpr double FRAMES_PER_SECOND = 60;  // unless it is told otherwise

    enum class Clock { real, byHand };
    explicit Loop(Clock clock = Clock::real);
    ~Loop();
    Loop(const Loop&) = delete;

    // All report on a later turn, never inside the call that starts them. end(id) of the owner cancels.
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

    // Runs a job on a worker, which sees copies of plain values only, and hands `done` what it returned.
    template <class T, class Job, class Done>
    void work(Worker worker, T* owner, Job job, Done done) {
        begin(worker, std::make_unique<Work<Job>>(std::move(job), owner, std::move(done)));
    }
    template <class F>
    void post(F job) {  // the only call that other threads may make
        post(std::unique_ptr<Posted>(new PostedCall<F>(std::move(job))));
    }

    Signal<> sigTurn;                                 // first in each turn: whoever reads the window's events
    Signal<Ms> sigFrame;                              // the time since the last frame
    Signal<std::exception_ptr, Module*> sigUncaught;  // and the slot module at fault, if any

    Ms runMs() const;                   // since the process began, time asleep included
    Ms wallMs() const;                  // since 1970; may jump
    Ms turnMs() const { return _now; }  // runMs() when this turn began: one time for all of its callbacks
    void setFrameRate(double perSecond);

    void run();   // until quit()
    void quit();  // at the end of this turn

    // Clock::byHand
    void run(Ms time);          // whole turns, frame by frame
    void sleep(Ms time);        // the device slept: time passes without a turn
    void jumpWallClock(Ms by);  // somebody set the device's clock

    // The stage: called last in each frame, it guards what it hands out itself.
    struct Screen {
        virtual ~Screen() = default;
        virtual bool isWaiting() const = 0;  // for a frame
        virtual void frame(Ms elapsed) = 0;
    };
    void show(Screen* screen) { _screen = screen; }

    // Sleeps for the loop until something arrives: the network, once there is one.
    struct Sleeper {
        virtual ~Sleeper() = default;
        virtual void sleep(Ms atMost) = 0;
        virtual void wake() = 0;  // from any thread
    };
    void sleepBy(Sleeper* sleeper);

    // For the loop and the stage only, since it frees what has closed.
    template <class F>
    void guarded(F&& function) {
        Inside::takeFault();
        try {
            function();
        } catch (...) { reportUncaught(); }
        Object::freeClosed();
    }
    static void reportUncaught();  // the error being handled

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

    // What is no number would hold up every timer behind it.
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
    bool _isMoving = true;  // the last frame was one that somebody waited for
    bool _quit = false;
    Hub _timers, _nextFrames;
    Screen* _screen = nullptr;
    struct Shared;  // with other threads
    std::unique_ptr<Shared> _shared;
    std::unique_ptr<Workers> _workers;
};

Loop& loop();
Ms wallMs();  // the loop's, or the device's before there is one

// A field of its owner: calls it again and again, or so many times.
class Timer {
public:
    template <class T, class F>
    Timer(T* owner, Ms delay, int repeat, F tick)  // repeat 0: endless
        : _owner(owner), _delay(delay), _repeat(repeat), _tick(new BoundTick<T, F>(owner, std::move(tick))) {}
    ~Timer() { stop(); }
    Timer(const Timer&) = delete;

    void start();
    void stop() { _owner->end(std::exchange(_id, 0)); }
    void reset();
    void setDelay(Ms delay);  // while running, a new period starts; nothing in the app calls it yet
    int count() const { return _count; }
    bool running() const { return _id; }  // not any more inside the last tick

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
