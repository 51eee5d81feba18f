// fights [COUNT [SEED [PROCESSES]]], started by ./test --fights: so many evenings that differ only by chance, from this
// seed on, each with a fight or more. Ends with an error, and the seeds that repeat it, when two clients don't see the
// same fight, or when one is locked in.
#include <malloc.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <memory>

#include "fights/fight.h"

using namespace solvane::fights;

// Every so many evenings.
static Tally play(unsigned first, unsigned end, unsigned step) {
    constexpr int longest = 100;  // evenings of the same clients
    Tally tally;
    std::unique_ptr<Town> town;
    int age = 0;
    for (unsigned seed = first; seed < end; seed += step) {
        if (!town) town = std::make_unique<Town>();
        const std::string fault = playEvening(*town, seed, tally);
        if (!fault.empty()) {
            std::printf("%sAgain by: ./test --fights 1 %u\n\n", fault.c_str(), seed);
            std::fflush(stdout);
            ++tally.counts["have failed"];
        }
        if (fault.empty() && ++age < longest) continue;
        town = nullptr;  // after a fault nobody knows where everybody stands
        age = 0;
    }
    return tally;
}

int main(int count, char** words) {
    auto number = [&](int place, int otherwise) { return count > place ? std::atoi(words[place]) : otherwise; };
    const int fights = number(1, 100), first = number(2, 1), processes = number(3, 1);
    if (fights <= 0 || first <= 0 || processes <= 0) {
        std::puts("fights [COUNT [SEED [PROCESSES]]]: all are numbers above 0");
        return 2;
    }
    const auto begin = static_cast<unsigned>(first), end = begin + static_cast<unsigned>(fights);
    const auto all = static_cast<unsigned>(processes);
    // The memory of a picture is kept for the next one: returning it to the system takes longer than all else.
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    mallopt(M_TRIM_THRESHOLD, 512 << 20);
    int pipes[2];
    if (pipe(pipes) != 0) return 2;
    for (unsigned i = 0; i < all; ++i) {
        if (fork() != 0) continue;
        close(pipes[0]);
        std::string counted;
        for (const auto& [what, times] : play(begin + i, end, all).counts)
            counted += std::to_string(times) + " " + what + "\n";
        return write(pipes[1], counted.data(), counted.size()) != static_cast<ssize_t>(counted.size());
    }
    close(pipes[1]);
    Tally tally;
    std::FILE* told = fdopen(pipes[0], "r");
    int times = 0, ended = 0;
    for (char what[200]; std::fscanf(told, "%d %199[^\n]", &times, what) == 2;) tally.counts[what] += times;
    for (int status = 0; wait(&status) > 0;) ended += status == 0;
    tally.print();
    const bool isWhole = ended == processes;
    if (!isWhole) std::printf("%d processes have crashed\n", processes - ended);
    return !isWhole || tally.counts.contains("have failed");
}
