// What the tower's screen and its fight hand on to each other.
#pragma once
#include "game/net/servermanager.h"
#include "game/ui/screenfiles.h"
#include "platform/base/numbers.h"

namespace solvane {

struct TowerVisit {
    static TowerVisit& instance() { return Client::of<TowerVisit>(); }

    int FlyCost = 10, ReliveCost = 10, ChallengeCost = 20;  // paid coins: a floor, a life, a try
    // The one is being shown in place of the other, and takes the connection over.
    bool isHandingOver = false;

    static FileList monsterFamilies() { return {.skeletons = {"COPYCHAR/spider", "COPYCHAR/sprite", "COPYCHAR/worm"}}; }
    // For both, as they end.
    void leave() const {
        if (!isHandingOver) ServerManager::instance().giveUpCopy();
    }
};

// a − b of a server's numbers, whatever they are.
inline int difference(int a, int b) { return cutToInt(double(a) - b); }

}  // namespace solvane
