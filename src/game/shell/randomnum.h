// The generator that all clients of a battle room seed alike: they then pick the same places for the fighters. Draw
// from it for nothing else.
#pragma once

namespace solvane {

struct RandomNum {
    static void setNext(int seed);
    static int myrand(int min, int max);  // both included
};

}  // namespace solvane
