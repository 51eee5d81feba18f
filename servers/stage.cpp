/*
 * Puts the servers together around one world and moves its clock. The hosts get their ports first,
 * then the features are made, a saved world is loaded into both, and only then are world and
 * features started. After that keepTime() calls itself once a second.
 */
#include "stage.h"

#include <nlohmann/json.hpp>

#include "features/missions.h"
#include "features/pages.h"
#include "game/net/servermanager.h"
#include "game/shell/constants.h"
#include "game/shell/settings.h"

namespace solvane::standin {

Stage::Stage(Engine& on, const Options& options)
    : engine(on),
      world(options, features),
      game(engine, faults, world),
      battle(engine, faults, world),
      copy(engine, faults, world),
      gateway(world, game.port()) {
    const int port =
        serveWeb(engine, faults, options.webPort, [this](auto& request) { return gateway.reply(request); });
    web = "http://127.0.0.1:" + std::to_string(port) + '/';
    auto server = [](int id, int type, int at) { return ServerData{id, type, "127.0.0.1", at, 1, 9999}; };
    game.servers = {server(1, ServerManager::BATTLE, battle.port()), server(3, ServerManager::DUPLICATE, copy.port()),
                    server(21, ServerManager::ENDLESS, copy.port()),
                    server(22, ServerManager::UNION_BOSS, copy.port())};
    // Before load(), which fills the features as well as the world.
    features.make(*this);
    features.get<MissionRules>().teaches = options.lesson;
    if (options.lesson) gateway.notice = features.get<PageRules>().notice();
    if (!options.saved.empty()) load(options.saved);
    world.start();
    features.tell(&Feature::started);
    keepTime();
}

// Serves both load() and save(), so the two can't differ in what they cover.
void Stage::keep(Archive& archive) { archive("world", world)("features", features); }

void Stage::load(const std::string& saved) {
    std::optional<Value> all = parseJson(saved);
    // Checked before the archive touches the world.
    if (!all || !member(*all, "world").is_object()) throw UnreadableWorld("it is damaged, or no saved world");
    Archive archive(*all, Archive::loading);
    keep(archive);
}

std::string Stage::save() {
    Value all;
    Archive archive(all, Archive::saving);
    keep(archive);
    // With `replace`, broken UTF-8 in a name becomes a replacement character; by default dump()
    // would throw.
    return all.dump(-1, ' ', false, Value::error_handler_t::replace);
}

void Stage::pass(int seconds) {
    world.pass(0);  // what a test has just changed counts from now
    world.pass(seconds);
}

void Stage::keepTime() {
    engine.later(1, [this] { keepTime(); });
    for (const auto& link : game.links()) {
        if (link->who) ++link->who->secondsToday;
    }
    // Moves no clock, but notices a new day and gives the features their tick.
    world.pass(0);
}

}  // namespace solvane::standin
