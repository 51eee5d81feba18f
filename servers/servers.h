// Stand-ins for the live servers: resources, gateway, game, battle and copy server, on this machine only. Everything is
// gone when they end.
//
//     standin::Servers servers({.resources = "res", .package = "build/package/3"});
//     Settings::instance().web = servers.web();
//     servers.run([](standin::Stage& stage) { stage.world.named("Ann")->gold = 5000; });
//     servers.fault("game 3013", {.kind = standin::Fault::drop});
#pragma once
#include <functional>
#include <memory>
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
    Patience patience = {};
};

// All there is; only for functions that run in the servers' thread.
struct Stage {
    Stage(Engine& engine, const Options& options);
    Faults faults;
    World world;
    GameHost game;
    BattleHost battle;
    CopyHost copy;
    Gateway gateway;
    WebHost web;
};

class Servers {
  public:
    explicit Servers(Options options);  // they answer when it returns
    ~Servers();
    std::string web() const;  // the address under which everything lies, with "/" at its end

    void run(const std::function<void(Stage&)>& call);  // waits for its end
    void fault(const std::string& what, Fault fault);

  private:
    struct Thread;
    std::unique_ptr<Thread> thread_;
    std::string web_;
};

}  // namespace solvane::standin
