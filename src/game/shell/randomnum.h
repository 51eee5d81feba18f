// The generator that all clients of a battle room seed alike: they then pick the same places for the fighters. Draw
// from it for nothing else.
#pragma once
#include "platform/base/numbers.h"

namespace solvane {

struct RandomNum {
    static void setNext(int seed) { Client::of<SeededRandom>().setNext(seed); }
    static int myrand(int min, int max) { return Client::of<SeededRandom>().draw(min, max); }  // both included
};

}  // namespace solvane
