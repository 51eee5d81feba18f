#pragma once

namespace solvane::standin {

// How long battle and copy server wait, in seconds. A test may change it.
struct Patience {
    double opponents = 3;    // for another room, before robots come
    double screens = 0.5;    // for clients to build a screen before the next step
    double maps = 60;        // for maps to load
    double landing = 15;     // for ants to come down
    double turn = 60;        // for a whole turn with its shots
    double stragglers = 12;  // for the last client to have seen a turn, after the first
};

}  // namespace solvane::standin
