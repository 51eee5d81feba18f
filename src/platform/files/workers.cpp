/*
 * Runs jobs on a few threads and hands their follow-ups to the main loop. run() queues a job,
 * serve() takes it in each thread, and one mutex guards the queue and the counters.
 */
#include "platform/files/workers.h"

#include <algorithm>
#include <exception>

#include "platform/base/log.h"
#include "platform/loop.h"

namespace solvane {

Workers::Workers() : loop_(FrameLoop::instance()) {}  // made first, so it outlives the threads

Workers::~Workers() {
    {
        std::lock_guard lock(mutex_);
        // Set under the lock, or a thread about to sleep could miss the wake-up and join() would
        // hang.
        ending_ = true;
    }
    wake_.notify_all();
    for (std::thread& thread : threads_) thread.join();
}

// A job that throws is logged, and its follow-up still comes.
static void attempt(const std::function<void()>& job) {
    try {
        job();
    } catch (const std::exception& e) {
        logLine(LogLevel::error, "Workers", e.what());
    }
}

void Workers::run(std::function<void()> job, std::function<void()> then) {
    if (!usesThreads) {
        attempt(job);
        return loop_.post(std::move(then));
    }
    // One core is left free: 2 cores give 1 thread, 8 give 4, an unknown count (0) gives 1.
    static const std::size_t most = std::clamp<int>(static_cast<int>(std::thread::hardware_concurrency()) - 1, 1, 4);
    std::lock_guard lock(mutex_);
    waiting_.push_back({std::move(job), std::move(then)});
    if (threads_.size() < most && waiting_.size() + running_ > threads_.size()) {
        threads_.emplace_back([this] { serve(); });
    }
    wake_.notify_one();
}

void Workers::finish() {
    std::unique_lock lock(mutex_);
    rest_.wait(lock, [this] { return waiting_.empty() && running_ == 0; });
}

void Workers::serve() {
    std::unique_lock lock(mutex_);
    for (;;) {
        wake_.wait(lock, [this] { return ending_ || !waiting_.empty(); });
        if (ending_) return;
        Job job = std::move(waiting_.front());
        waiting_.pop_front();
        ++running_;
        lock.unlock();
        attempt(job.work);
        // Frees what the job captured before its follow-up can run.
        job.work = nullptr;
        loop_.post(std::move(job.then));
        lock.lock();
        // Counted down only after posting, so finish() returns with the events queued.
        if (--running_ == 0 && waiting_.empty()) rest_.notify_all();
    }
}

}  // namespace solvane
