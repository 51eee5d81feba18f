// What the system says of this process, and how a figure stands beside its bound.
#pragma once
#include <time.h>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <string>

namespace solvane {

inline double millisecondsOf(clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}
inline double wallTime() { return millisecondsOf(CLOCK_MONOTONIC); }
// Processor time of this thread: what else the machine does isn't counted.
inline double threadTime() { return millisecondsOf(CLOCK_THREAD_CPUTIME_ID); }

// Milliseconds that a thread has run, and that it was ready to while others had the processors.
struct Schedule {
    explicit Schedule(const std::filesystem::path& thread = "/proc/thread-self") {
        std::ifstream(thread / "schedstat") >> ran >> queued;
        ran /= 1e6;
        queued /= 1e6;
    }
    double ran = 0, queued = 0;
};

// Processor time of all threads but those in which the software renderer does a graphics card's work.
inline double processTime() {
    double time = millisecondsOf(CLOCK_PROCESS_CPUTIME_ID);
    for (const auto& thread : std::filesystem::directory_iterator("/proc/self/task")) {
        std::string name;
        std::ifstream(thread.path() / "comm") >> name;
        if (name.starts_with("llvmpipe")) time -= Schedule(thread.path()).ran;
    }
    return time;
}

// The most that was in memory at any moment since the last call, with libraries and the software renderer's pictures.
inline double highestMegabytes() {
    double kilobytes = 0;
    std::ifstream status("/proc/self/status");
    for (std::string word; status >> word;) {
        if (word == "VmHWM:") status >> kilobytes;
    }
    std::ofstream("/proc/self/clear_refs") << 5;
    return kilobytes / 1024;
}

inline void printFigure(const std::string& what, double value, double bound, const char* unit, int decimals = 2) {
    std::printf("%-58s%8.*f %-3s(%g)%s\n", what.c_str(), decimals, value, unit, bound, value < bound ? "" : "  ABOVE");
    std::fflush(stdout);
}

}  // namespace solvane
