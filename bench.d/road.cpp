// The road of tests/scenarios, timed: how long a player waits on the way to the hall, how much of the processor the
// frames of each screen take with their drawing, and how much memory a fight needs (the stand-in servers' included).
#include "scenarios/road.h"

#include <time.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <exception>
#include <fstream>
#include <functional>
#include <string>
#include <vector>

#include "game/shell/hooks.h"
#include "platform/display/display.h"
#include "platform/display/window.h"
#include "platform/kit/navigator.h"

using namespace solvane;
using Clock = std::chrono::steady_clock;

namespace {

double millisecondsSince(Clock::time_point start) {
    return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
}

// Of this thread: what else the machine does isn't counted.
double busyMilliseconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

int megabytes() {
    std::ifstream status("/proc/self/status");
    for (std::string word; status >> word;) {
        if (word == "VmRSS:" && status >> word) return std::stoi(word) / 1024;
    }
    return 0;
}

// Draws and times every frame. What a player would have seen of it lasts at least 1/30 s.
class Stopwatch : public Owner {
  public:
    explicit Stopwatch(FrameLoop& loop) {
        loop.pollSystem.add(this, [this] {
            start_ = Clock::now();
            busy_ = busyMilliseconds();
        });
        loop.draw.add(this, [this](double share) {
            Window::instance().draw(share);
            seen += std::max(millisecondsSince(start_), 1000 * frameSeconds);
            add(busyMilliseconds() - busy_);
            if (!there_ || !there_()) return;
            std::printf("%s after %.1f s\n", what_, seen / 1000);
            there_ = nullptr;
        });
    }
    double seen = 0;  // ms
    // Says once how long a player has waited in this part until then.
    void tell(const char* what, std::function<bool()> there) {
        what_ = what;
        there_ = std::move(there);
    }

    // Ends a part of the way. Frames in which a screen comes up or loads are told apart.
    void part(const char* name) {
        std::sort(quiet_.begin(), quiet_.end());
        const auto at = [&](double share) {
            return quiet_.empty() ? 0
                                  : quiet_[static_cast<std::size_t>(share * static_cast<double>(quiet_.size() - 1))];
        };
        std::printf("%-22s%7.1f s%9.1f ms%9.1f ms%9.1f ms%9.0f ms%7d MB\n", name, seen / 1000, at(0.5), at(0.99), at(1),
                    loading_, megabytes());
        std::fflush(stdout);
        quiet_.clear();
        loading_ = seen = 0;
    }

  private:
    void add(double took) {
        const std::string& screen = Navigator::instance().activeId();
        if (screen != screen_ || screen.empty() || LoadingOverlay::instance().isShow()) justCame_ = 15;
        screen_ = screen;
        if (justCame_ > 0) {
            --justCame_;
            loading_ = std::max(loading_, took);
        } else {
            quiet_.push_back(took);
        }
    }
    Clock::time_point start_;
    double busy_ = 0;
    std::vector<double> quiet_;
    std::string screen_;
    double loading_ = 0;
    int justCame_ = 0;
    const char* what_ = "";
    std::function<bool()> there_;
};

}  // namespace

int main() try {
    const Clock::time_point start = Clock::now();
    Evening evening("bench", {});
    std::printf("%-22s%9s%12s%12s%12s%12s%10s\n", "", "takes", "frame", "1 in 100", "slowest", "loading", "memory");
    std::printf("%-22s%7.1f s\n", "window and servers", millisecondsSince(start) / 1000);
    Stopwatch watch(FrameLoop::instance());
    auto inHall = [] { return isOn("HALL"); };
    watch.tell("login screen", [&] { return evening.player.see("devicelogin") != nullptr; });
    evening.start();
    watch.part("splash and login");
    watch.tell("hall", inHall);
    evening.enter("Bimo");
    watch.part("to the hall");
    evening.openRoom();
    watch.part("lobby and room");
    evening.fightRobot();
    watch.part("fight, result, cards");
    evening.leaveRoom();
    watch.part("back to the hall");
    evening.logout();
    watch.part("log out");
    watch.tell("hall again", inHall);
    evening.enter("Bimo");
    watch.part("log in again");
} catch (const std::exception& fault) {
    std::fprintf(stderr, "%s\n", fault.what());
    return 1;
}
