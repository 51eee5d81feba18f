// monkey [MINUTES [SEED]], started by ./test --monkey: see run.h. Minutes are those of the game. Without a seed they
// are shared among the seeds from 1 on.
#include <cstdio>
#include <cstdlib>
#include <utility>

#include "harness/memory.h"
#include "monkey/run.h"

using namespace solvane::monkey;

namespace {

constexpr double minutesOfASeed = 40;

Run* running = nullptr;

[[maybe_unused]] void checkerComplains() {
    if (!running) return;
    std::puts("a checker complains: see the end of the log");
    std::exchange(running, nullptr)->tellEnd();
}

// Returns the minutes played; nothing after a fault.
std::optional<double> play(unsigned seed, double minutes, Coverage& coverage) {
    Run run(seed, coverage);
    running = &run;
    try {
        run.play(minutes);
    } catch (const std::exception& fault) {
        std::exchange(running, nullptr)->tellEnd();
        std::puts(fault.what());
        return std::nullopt;
    }
    running = nullptr;
    return run.minutes();
}

}  // namespace

#ifdef SOLVANE_ADDRESS_CHECKER
extern "C" void __sanitizer_set_death_callback(void (*)());
extern "C" void __ubsan_on_report() { checkerComplains(); }  // with g++ that checker has a death of its own
#endif

int main(int count, char** words) {
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
#ifdef SOLVANE_ADDRESS_CHECKER
    __sanitizer_set_death_callback(checkerComplains);
#endif
    double left = count > 1 ? std::atof(words[1]) : 60;
    const bool oneSeed = count > 2;
    unsigned seed = oneSeed ? static_cast<unsigned>(std::atoi(words[2])) : 1;
    if (!(left > 0) || seed == 0) {
        std::puts("monkey [MINUTES [SEED]]: both are numbers above 0");
        return 2;
    }
    Coverage coverage;
    std::optional<double> played;
    while (left > 0 && (played = play(seed++, oneSeed ? left : std::min(left, minutesOfASeed), coverage)))
        left -= *played;
    coverage.print();
    const std::string atTheEnd = solvane::Complaints::takeLastWords();
    std::fputs(atTheEnd.c_str(), stdout);
    return played && atTheEnd.empty() ? 0 : 1;
}
