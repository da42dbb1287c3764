#pragma once
#include <condition_variable>
#include <deque>
#include <exception>
#include <memory>
#include <mutex>
#include <optional>
#include <thread>
#include <vector>

#include "runtime/signal/Signal.hpp"

namespace rt {

class Loop;

enum class Worker {
    files,     // one job after the other, so "delete the folder, then download into it" is safe
    heavy,     // unzipping and digests, also one job after the other
    pictures,  // decoding: several jobs at once; their results arrive in the order of the requests
};

class WorkItem {
public:
    virtual ~WorkItem() = default;  // on the loop's thread, like finish(); run() is on a worker thread
    virtual void run() = 0;
    virtual void finish() = 0;

    bool hasRun = false;
};

template <class Job>
class Work final : public WorkItem {
public:
    using Result = std::invoke_result_t<Job>;

    template <class T, class Done>
    Work(Job job, T* owner, Done done) : _job(std::move(job)), _done(owner, std::move(done)) {}

    void run() override {
        try {
            _result.emplace(_job());
        } catch (...) { _error = std::current_exception(); }
    }
    void finish() override {
        if (_error) std::rethrow_exception(_error);
        _done(*_result);
    }

private:
    Job _job;
    std::optional<Result> _result;
    std::exception_ptr _error;
    Callback<Result&> _done;  // may move the result away
};

// The threads behind Loop::work.
class Workers {
public:
    explicit Workers(Loop& loop) : _loop(loop) {}
    ~Workers();
    void begin(Worker worker, std::unique_ptr<WorkItem> item);

private:
    struct Lane {                          // the queue and the threads of one kind of Worker
        const std::size_t most = 1;        // number of threads
        std::vector<std::thread> threads;  // started when the first jobs arrive
        std::mutex mutex;
        std::condition_variable changed;
        std::deque<std::unique_ptr<WorkItem>> items;  // in the order of the requests
        std::size_t begun = 0;                        // how many of the items have been started
        bool ending = false;
    };
    void serve(Lane& lane);

    Loop& _loop;
    Lane _lanes[3]{{}, {}, {3}};
};

}  // namespace rt
