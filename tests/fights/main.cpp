// fights [COUNT [SEED]], started by ./test --fights: so many fights that differ only by chance, from this seed on. Ends
// with an error, and the seeds that repeat it, when two clients don't see the same fight, or when one is locked in.
#include <cstdio>
#include <cstdlib>

#include "fights/fight.h"

using namespace solvane::fights;

static bool isAlike(Town& town, unsigned seed, Tally& tally) {
    Fight fight(town, seed, tally);
    try {
        fight.play();
        return true;
    } catch (const std::exception& fault) {
        std::printf("seed %u: %s\n%s", seed, fault.what(), fight.story().c_str());
        return false;
    }
}

int main(int count, char** words) {
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    const int fights = count > 1 ? std::atoi(words[1]) : 100;
    const int first = count > 2 ? std::atoi(words[2]) : 1;
    if (fights <= 0 || first <= 0) {
        std::puts("fights [COUNT [SEED]]: both are numbers above 0");
        return 2;
    }
    Tally tally;
    std::unique_ptr<Town> town;
    int faults = 0, morning = first;
    for (int seed = first; seed < first + fights; ++seed) {
        // After a fault nobody knows where everybody stands.
        if (!town || seed % Town::fightsOfADay == 1) {
            town = nullptr;
            town = std::make_unique<Town>();
            morning = seed;
        }
        if (isAlike(*town, static_cast<unsigned>(seed), tally)) continue;
        std::printf("Again by: ./test --fights %d %d\n", seed - morning + 1, morning);
        town = nullptr;
        if (++faults == 20) break;
    }
    town = nullptr;
    tally.print();
    std::printf("%d have failed\n", faults);
    return faults > 0;
}
