// Stand-ins for the live servers: resources, gateway, game, battle and copy server. Everything is gone when they end.
// Tests run them by servers.h, ./play by loopback.h.
#pragma once
#include <string>

#include "battlehost.h"
#include "copyhost.h"
#include "gamehost.h"
#include "gateway.h"
#include "world.h"

namespace solvane::standin {

struct Options {
    std::string resources;  // the folder res/ of the sources, for its tables
    std::string package;    // a finished package, which is served too
    int edition = 3;
    int webPort = 0;  // 0 = any free one; the other servers always take free ones
    unsigned seed = 1;
};

// All there is. The models of the client serve here too (the tables, and what a player can do with his goods), so a
// stage lives under a Client of its own, whose settings name the edition.
struct Stage {
    Stage(Engine& engine, const Options& options);
    Faults faults;
    World world;
    GameHost game;
    BattleHost battle;
    CopyHost copy;
    Gateway gateway;
    std::string web;  // the address under which everything lies, with "/" at its end
};

}  // namespace solvane::standin
