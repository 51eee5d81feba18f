#include "stage.h"

#include "game/shell/constants.h"
#include "game/shell/settings.h"

namespace solvane::standin {

Stage::Stage(Engine& engine, const Options& options)
    : world(options.resources, options.package, options.seed),
      game(engine, faults, world),
      battle(engine, faults, world),
      copy(engine, faults, world),
      gateway(world, options.package, Constants::folder(), game.port()) {
    const int port =
        serveWeb(engine, faults, options.webPort, [this](auto& request) { return gateway.reply(request); });
    web = "http://127.0.0.1:" + std::to_string(port) + '/';
    gateway.loginSalt = Settings::instance().text("loginSalt");
    auto server = [](int id, int type, int at) { return ServerData{id, type, "127.0.0.1", at, 1, 9999}; };
    game.servers = {server(1, ServerData::battle, battle.port()), server(3, ServerData::copy, copy.port()),
                    server(21, ServerData::endlessTower, copy.port()), server(22, ServerData::unionBoss, copy.port())};
}

}  // namespace solvane::standin
