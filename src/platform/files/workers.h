// Threads for reading and decoding. What they finish becomes an event of the main loop.
#pragma once
#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

#include "platform/client.h"

namespace solvane {

class FrameLoop;

class Workers {
  public:
    static Workers& instance() { return Client::of<Workers>(); }
    Workers();
    ~Workers();  // waits for the jobs that run and drops those that wait

    // Runs `job` in some thread, then `then` as an event of the main loop. Jobs touch nothing that the main thread
    // uses.
    void run(std::function<void()> job, std::function<void()> then);
    // Waits until all jobs given so far are done and their events are in the loop's queue. For tests that run on a
    // clock of their own, so that loading takes no time there.
    void finish();
    // Off: run() does each job itself, so that events come in the same order in every run.
    bool usesThreads = true;

  private:
    struct Job {
        std::function<void()> work, then;
    };
    void serve();

    FrameLoop& loop_;
    std::mutex mutex_;
    std::condition_variable wake_, rest_;
    std::deque<Job> waiting_;
    std::vector<std::thread> threads_;  // started with the first job
    int running_ = 0;
    bool ending_ = false;
};

}  // namespace solvane
