/*
 * Pins down the order in which the loop runs posted jobs, timers, frames and worker results. Most
 * tests drive a loop owned by the test world, where run() and sleep() move the time, and compare a
 * string to which each callback adds its mark. The last tests build a Loop of their own to check
 * how long it sleeps and how real threads hand back results. Callbacks belong to an owner object,
 * and ending or closing that owner silences them.
 */
#include "runtime/loop/Loop.hpp"

#include <future>

#include "kit/World.hpp"

using namespace rt;
using namespace std::chrono_literals;

namespace {

struct Owner : Object {};

struct LoopTest : testing::Test {
    // The text is captured by value, since the callback runs long after the argument is gone.
    auto note(std::string what) {
        return [this, what] { heard += what; };
    }
    // The reference below is bound to this member, so the world has to be declared first.
    kit::World world;
    Loop& loop = world.loop;
    std::string heard;
    Ref<Owner> owner = make<Owner>();
};

}  // namespace

TEST_F(LoopTest, TimersFireByDueTimeThenByStartAndNeverInsideTheStartingCall) {
    loop.after(owner.get(), 20_ms, note("c"));
    loop.after(owner.get(), 5_ms, note("a"));
    loop.after(owner.get(), 5_ms, note("b"));
    Id cancelled = loop.after(owner.get(), 1_ms, note("x"));
    // The inner timer is started from a callback at 0.1 ms with no delay, so it fires ahead of
    // those due at 5 ms, giving "0abc".
    loop.after(owner.get(), 0.1_ms, [this] { loop.after(owner.get(), 0_ms, note("0")); });
    owner->end(cancelled);
    EXPECT_EQ(heard, "");
    world.run(30_ms);
    EXPECT_EQ(heard, "0abc");
}

TEST_F(LoopTest, MissedTicksAreDropped) {
    loop.every(owner.get(), 10_ms, note("."));
    // Ticks fall at 10, 20 and 30 ms, hence three in 35 ms.
    world.run(35_ms);
    EXPECT_EQ(heard, "...");
    loop.sleep(200_ms);
    world.run(1_ms);
    EXPECT_EQ(heard, "....") << "one tick a turn, however long the device slept";
}

TEST_F(LoopTest, ADelayThatIsNoNumberHoldsUpNobody) {
    // NaN, as for a number that a server has left out.
    const Ms none{std::numeric_limits<double>::quiet_NaN()};
    // NaN compares false with every number and would upset an ordering by due time. The loop has
    // to treat it as due at once, so "a" comes before "b".
    loop.after(owner.get(), none, note("a"));
    loop.after(owner.get(), 5_ms, note("b"));
    world.run(10_ms);
    EXPECT_EQ(heard, "ab");
    // Each of these periods is raised to 1 ms, which makes ten ticks in 10 ms.
    for (Ms period : {none, 0_ms, -5_ms}) {
        heard.clear();
        Id ticking = loop.every(owner.get(), period, note("."));
        world.run(10_ms);
        owner->end(ticking);
        EXPECT_EQ(heard, "..........") << "a period has at least a millisecond";
    }
}

TEST_F(LoopTest, AnswersComeBeforeTimeOuts) {
    loop.after(owner.get(), 10_ms, note("time-out "));
    // The sleep makes the timer overdue before the answer is even posted, yet posted jobs still
    // run first.
    loop.sleep(60_s);
    loop.post(note("answer "));
    world.run(0_ms);
    EXPECT_EQ(heard, "answer time-out ");
}

TEST_F(LoopTest, AFaultStopsNeitherTheOthersNorTheFrame) {
    world.expectError("posted");
    world.expectError("timer");
    world.expectError("frame");
    loop.post([] { fail(1, "posted"); });
    loop.after(owner.get(), 1_ms, [] { fail(2, "timer"); });
    loop.after(owner.get(), 1_ms, note("t"));
    loop.nextFrame(owner.get(), [] { fail(3, "frame"); });
    loop.nextFrame(owner.get(), note("f"));
    // The 2 asks for the second frame from now, which at 60 frames a second comes after about 17
    // ms: too late for the first run of 10 ms, in time for the second.
    loop.nextFrame(owner.get(), note("g"), 2);
    world.run(10_ms);
    EXPECT_EQ(heard, "ft");
    world.run(10_ms);
    EXPECT_EQ(heard, "ftg");
}

TEST_F(LoopTest, WhatACallbackClosesIsGoneBeforeTheNextOne) {
    struct Tracked : Object {
        explicit Tracked(bool& gone) : gone(gone) {}
        ~Tracked() override { gone = true; }
        bool& gone;
    };
    bool gone = false, seen = false;
    auto tracked = make<Tracked>(gone);
    loop.after(owner.get(), 1_ms, [&] {
        // This drops the last Ref, but destruction waits until the callback has returned. The
        // second timer, due at the same time, must already find the object destroyed.
        tracked = nullptr;
        EXPECT_FALSE(gone) << "still there for the callback that dropped it";
    });
    loop.after(owner.get(), 1_ms, [&] { seen = gone; });
    world.run(5_ms);
    EXPECT_TRUE(seen);
}

TEST_F(LoopTest, FrameRateLimitsFramesAndNothingElse) {
    int frames = 0, ticks = 0;
    loop.sigFrame.add(owner.get(), [&] { ++frames; });
    loop.every(owner.get(), 100_ms, [&] { ++ticks; });
    world.run(1_s);
    EXPECT_NEAR(frames, 60, 1);
    // Five seconds at this rate give five frames, while the 100 ms timer still ticks 50 times.
    loop.setFrameRate(1);
    frames = ticks = 0;
    world.run(5_s);
    EXPECT_NEAR(frames, 5, 1);
    EXPECT_EQ(ticks, 50);

    loop.setFrameRate(60);
    frames = 0;
    // Half a second at 60 gives 30 frames. If the wait for the next slow frame were still in
    // force, far fewer would fit.
    world.run(500_ms);
    EXPECT_NEAR(frames, 30, 1) << "at once";
}

TEST_F(LoopTest, TimersCountStopInsideTheirLastTickAndRestart) {
    struct Poll : Object {
        // Records the count and whether the timer still runs as seen from inside the tick, so the
        // third and last one reads "3-".
        void tick() { heard += std::to_string(timer.count()) + (timer.running() ? "+" : "-"); }
        std::string heard;
        Timer timer{this, 10_ms, 3, &Poll::tick};
    };
    auto poll = make<Poll>();
    poll->timer.start();
    // Starting a running timer again changes nothing; the count still goes from 1 to 3.
    poll->timer.start();
    world.run(100_ms);
    EXPECT_EQ(poll->heard, "1+2+3-");
    poll->timer.reset();
    poll->timer.start();
    world.run(15_ms);
    // Set at 15 ms, the new delay puts the next tick at 65 ms. The run ends at 60 ms, so no second
    // tick is heard; the old period would have given one at 20 ms.
    poll->timer.setDelay(50_ms);
    world.run(45_ms);
    EXPECT_EQ(poll->heard, "1+2+3-1+") << "a new delay starts a new period";
    poll->close();
    world.run(1_s);
    EXPECT_EQ(poll->heard, "1+2+3-1+");
}

TEST(RealClock, TheLoopSleepsUntilSomethingIsDue) {
    struct Sleeper : Loop::Sleeper {  // takes no time
        void sleep(Ms atMost) override {
            last = atMost;
            // The fifth sleep ends run(); lastSleep() must reset the counter before each run for
            // that to work.
            if (++sleeps == 5) loop().quit();
        }
        void wake() override {}
        int sleeps;
        Ms last{};
    } sleeper;
    Loop loop;
    loop.sleepBy(&sleeper);
    auto lastSleep = [&] {
        sleeper.sleeps = 0;
        loop.run();
        return sleeper.last;
    };
    auto owner = make<Owner>();
    loop.after(owner.get(), 30_s, [] {});
    EXPECT_GT(lastSleep(), 20_s);
    Id frames = loop.sigFrame.add(owner.get(), [] {});
    // A frame listener wakes the loop 60 times a second, about every 16.7 ms. Without one it may
    // sleep until the 30 s timer.
    EXPECT_LE(lastSleep(), 17_ms);
    owner->end(frames);
    EXPECT_GT(lastSleep(), 20_s);
}

TEST(Workers, DecodeSeveralPicturesAtOnceAndGiveThemInTheirOrder) {
    Loop loop;
    auto owner = make<Owner>();
    std::string heard;
    std::promise<void> second;
    // Succeeds only if the second job runs while this one is still waiting, which takes two
    // threads. A single thread would wait out the 10 s and report "-".
    auto waitForSecond = [&] { return second.get_future().wait_for(10s) == std::future_status::ready; };
    loop.work(Worker::pictures, owner.get(), waitForSecond,
              [&](bool isReady) { heard += isReady ? "1" : "-"; });
    // The second job finishes first, but its result is held back until the first has been
    // delivered. The comma expression gives the job an int to return, as set_value() returns
    // nothing.
    loop.work(
        Worker::pictures, owner.get(), [&] { return second.set_value(), 0; },
        [&] {
            heard += "2";
            loop.quit();
        });
    loop.run();
    EXPECT_EQ(heard, "12");
}

TEST(Workers, KeepTheOrderOfFileJobsAndForgetClosedOwners) {
    Loop loop;  // the real clock and real threads
    auto owner = make<Owner>(), closed = make<Owner>();
    std::string heard;
    for (int i = 0; i < 5; ++i)
        loop.work(
            Worker::files, owner.get(), [i] { return std::to_string(i); },
            [&](std::string& text) { heard += text; });
    loop.work(
        Worker::files, closed.get(), [] { return 0; }, [&] { heard += "closed"; });
    // Queued last, so its quit() comes after the results of the earlier file jobs.
    loop.work(
        Worker::files, owner.get(), [] { return 0; }, [&] { loop.quit(); });
    // The job may already be running on its thread; closing the owner drops the result, not the
    // work.
    closed->close();
    loop.run();
    EXPECT_EQ(heard, "01234");
}
