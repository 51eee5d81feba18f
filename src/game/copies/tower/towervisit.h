// What the tower's screen and its fight hand on to each other.
#pragma once
#include <map>

#include "game/ui/screenfiles.h"
#include "platform/base/log.h"
#include "platform/base/numbers.h"
#include "platform/base/value.h"
#include "platform/client.h"

namespace solvane {

struct TowerVisit {
    static TowerVisit& instance() { return Client::of<TowerVisit>(); }

    int FlyCost = 10, ReliveCost = 10, ChallengeCost = 20;  // paid coins: a floor, a life, a try
    // From the way into a fight until the screen is back from it.
    bool isFightToWorld = false;
    std::map<long long, int> met;  // species by floor, where the player has been since he started the game

    static FileList monsterFamilies() { return {.skeletons = {"COPYCHAR/spider", "COPYCHAR/sprite", "COPYCHAR/worm"}}; }
};

inline void logReply(std::string_view category, const Value& told) {
    logLine(LogLevel::info, category, writeJson(told));
}

// a − b of a server's numbers, whatever they are.
inline int difference(int a, int b) { return cutToInt(double(a) - b); }

}  // namespace solvane
