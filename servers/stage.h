// Stand-ins for the live servers: resources, gateway, game, battle and copy server. Tests run them by servers.h, ./play
// by loopback.h.
#pragma once
#include <string>

#include "battlehost.h"
#include "copyhost.h"
#include "feature.h"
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
    int timeZone = 0;     // seconds ahead of universal time: where days begin
    bool lesson = false;  // as for people: new ants begin with the first lesson, old ones with a notice
    std::string saved;    // what Stage::save() gave; "" = a new world
};

// All there is. The models of the client serve here too (the tables, and what a player can do with his goods), so a
// stage lives under a Client of its own, whose settings name the edition.
struct Stage {
    Stage(Engine& on, const Options& options);  // throws UnreadableWorld

    std::string save();
    // Puts the world's clock forward, and lets happen what is due. The clocks of clients and later() stay as they are.
    void pass(int seconds);
    void passDays(int days) { pass(days * secondsOfDay); }

    Engine& engine;
    Faults faults;
    Features features;
    World world;
    GameHost game;
    BattleHost battle;
    CopyHost copy;
    Gateway gateway;
    std::string web;  // the address under which everything lies, with "/" at its end

  private:
    void load(const std::string& saved);
    void keep(Archive& archive);
    void keepTime();
};

}  // namespace solvane::standin
