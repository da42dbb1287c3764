#pragma once

#include <atomic>
#include <exception>
#include <thread>
#include <vector>

namespace assetc {

// Runs action(0) to action(count - 1) on all cores. If several fail, the error of the lowest number is thrown, so
// that bad input is always reported in the same way.
template <typename Action>
void inParallel(size_t count, Action action) {
    std::vector<std::exception_ptr> failures(count);
    std::atomic<size_t> next = 0;
    const auto work = [&] {
        for (size_t i; (i = next++) < count;) {
            try {
                action(i);
            } catch (...) { failures[i] = std::current_exception(); }
        }
    };
    std::vector<std::jthread> threads;
    for (size_t i = 1; i < std::min<size_t>(std::thread::hardware_concurrency(), count); ++i)
        threads.emplace_back(work);
    work();
    threads.clear();
    for (const auto& failure : failures) {
        if (failure) std::rethrow_exception(failure);
    }
}

}  // namespace assetc
