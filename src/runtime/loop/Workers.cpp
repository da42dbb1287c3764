#include "runtime/loop/Workers.hpp"

#include "runtime/loop/Loop.hpp"

namespace rt {

Workers::~Workers() {
    for (Lane& lane : _lanes) {
        {
            std::lock_guard lock(lane.mutex);
            lane.ending = true;
        }
        lane.changed.notify_all();
        for (std::thread& thread : lane.threads) thread.join();
    }
}

void Workers::begin(Worker worker, std::unique_ptr<WorkItem> item) {
    Lane& lane = _lanes[int(worker)];
    {
        std::lock_guard lock(lane.mutex);
        lane.items.push_back(std::move(item));
    }
    lane.changed.notify_one();
    if (lane.threads.size() < lane.most) lane.threads.emplace_back([this, &lane] { serve(lane); });
}

void Workers::serve(Lane& lane) {
    std::unique_lock lock(lane.mutex);
    for (;;) {
        lane.changed.wait(lock, [&] { return lane.ending || lane.begun < lane.items.size(); });
        if (lane.ending) return;
        WorkItem& item = *lane.items[lane.begun++];
        lock.unlock();
        item.run();
        lock.lock();
        item.hasRun = true;
        for (; !lane.items.empty() && lane.items.front()->hasRun; --lane.begun) {
            _loop.post([first = std::move(lane.items.front())] { first->finish(); });
            lane.items.pop_front();
        }
    }
}

}  // namespace rt
