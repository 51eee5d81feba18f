// What it costs to read a reply, and how much memory is asked for meanwhile.
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <new>

#include "game/net/messages/all.h"

// Replaces the global allocation functions by counting ones and times how long readBody() takes
// for three replies. measure() writes a reply once, reads it back in 200 rounds of 1000, and
// prints the fastest round's time per read with the allocations per read.
static int asked = 0;  // allocations

void* operator new(std::size_t size) {
    ++asked;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
// Memory comes from malloc above, so both forms of delete must give it back with free.
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

using namespace solvane;

// The best of many rounds: whatever else the machine does only ever adds.
template <class M>
static void measure(const char* name, const M& reply) {
    using namespace std::chrono;
    constexpr int rounds = 200, reads = 1000;
    const std::string body = writeBody(reply);
    double best = 1e9;
    int allocations = 0;
    for (int round = 0; round < rounds; ++round) {
        const auto start = steady_clock::now();
        const int before = asked;
        for (int i = 0; i < reads; ++i) {
            // A fresh object for each read: nothing allocated for the last one is reused, and its
            // destruction is timed too.
            M read;
            if (!readBody(body, read)) std::abort();
        }
        // Whole division drops strays: 5003 allocations in 1000 reads count as 5. The last round's
        // value is the one printed.
        allocations = (asked - before) / reads;
        // A round of 1500 µs gives 1.5 µs a read.
        best = std::min(best, duration<double, std::micro>(steady_clock::now() - start).count() / reads);
    }
    std::printf("%s %.2f µs (2)%s, %d allocations; ", name, best, best > 2 ? "  ABOVE" : "", allocations);
}

int main() {
    const GoodsRecord weapon{.onlyID = 55,
                             .typeID = 11,
                             .frameID = 1082,
                             .stutas = 2,
                             .attribute = "14|7|7|232|7|0|0",
                             .synthesisLevel = "0|0|0|0|0|0|0",
                             .color = "0"};
    std::printf("reading a reply: ");
    measure("a turn", fromBattle::SetSender{2, 7, {{0, 340, 253}, {1, 340, 253}, {2, 200, 253}, {3, 90, 253}}});
    measure("a hit", fromBattle::BombPoint{700, 500, 3, {{0, 120, 1, 0, 0, 0}, {1, 60, 0, 0, 0, 0}}, 2});
    measure("a purchase", fromGame::Buy{7, 0, {1200, 0, 0, 0, 0}, {weapon}});
    std::printf("\n");
}
