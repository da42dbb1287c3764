#include "runtime/loop/Workers.hpp"

#include "runtime/loop/Loop.hpp"

namespace rt {

Workers::~Workers() {
    for (Thread& thread : _threads) {
        {
            std::lock_guard lock(thread.mutex);
            thread.ending = true;
        }
        thread.changed.notify_one();
        if (thread.thread.joinable()) thread.thread.join();
    }
}

void Workers::begin(Worker worker, std::unique_ptr<WorkItem> item) {
    Thread& thread = _threads[int(worker)];
    {
        std::lock_guard lock(thread.mutex);
        thread.waiting.push_back(std::move(item));
    }
    thread.changed.notify_one();
    if (!thread.thread.joinable()) thread.thread = std::thread([this, &thread] { serve(thread); });
}

void Workers::serve(Thread& thread) {
    for (;;) {
        std::unique_ptr<WorkItem> item;
        {
            std::unique_lock lock(thread.mutex);
            thread.changed.wait(lock, [&] { return thread.ending || !thread.waiting.empty(); });
            if (thread.ending) return;
            item = std::move(thread.waiting.front());
            thread.waiting.pop_front();
        }
        item->run();
        _loop.post([item = std::move(item)] { item->finish(); });
    }
}

}  // namespace rt
