#pragma once
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>

namespace bench {

// The processor time of this thread. It stands still while the thread waits.
struct ThreadClock {
    static std::chrono::nanoseconds now() {
        timespec time;
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return std::chrono::seconds(time.tv_sec) + std::chrono::nanoseconds(time.tv_nsec);
    }
};

// bench/run --briefly only looks whether the benchmarks still run. Then they do everything once, and hardly wait.
inline const bool isBrief = std::getenv("BRIEFLY");
inline int times(int count) {
    return isBrief ? 1 : count;
}

// Runs two ways of doing the same by turns. Prints how much longer the first one takes, by the best run of each, and
// returns the time of the first one in microseconds.
template <class Clock = std::chrono::steady_clock, class Ours, class Yardstick>
double compare(const char* name, Ours ours, Yardstick yardstick, int repeats, int rounds = 60) {
    auto measure = [repeats = times(repeats)](auto& work) {
        auto start = Clock::now();
        for (int i = 0; i < repeats; ++i) work();
        return std::chrono::duration<double, std::micro>(Clock::now() - start).count() / repeats;
    };
    double our = measure(ours), their = measure(yardstick);
    for (int i = 0; i < times(rounds); ++i) {
        our = std::min(our, measure(ours));
        their = std::min(their, measure(yardstick));
    }
    std::printf("  %s: %.3f us against %.3f us\n%s: %.2f\n", name, our, their, name, our / their);
    return our;
}

// Prints a figure and its ratio to the allowed limit: above 1 is too much. If `allowed` is 0, it prints the figure
// itself.
inline void judge(const char* name, double value, double allowed, const char* unit) {
    std::printf("  %s: %.1f of %.0f %s\n%s: %.2f\n", name, value, allowed, unit, name,
                allowed ? value / allowed : value);
}

}  // namespace bench
