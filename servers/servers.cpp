#include "servers.h"

#include <future>
#include <thread>

#include "game/shell/constants.h"
#include "game/shell/settings.h"
#include "platform/client.h"

namespace solvane::standin {

Stage::Stage(Engine& engine, const Options& options)
    : world(options.resources, options.package, options.seed),
      game(engine, faults, world),
      battle(engine, faults, world),
      copy(engine, faults, world),
      gateway(world, options.package, Constants::folder(), game.port()),
      web(
          engine, faults, [this](const WebRequest& request) { return gateway.reply(request); }, options.webPort) {
    battle.patience = options.patience;
    gateway.loginSalt = Settings::instance().text("loginSalt");
    auto server = [](int id, int type, int port) { return ServerData{id, type, "127.0.0.1", port, 1, 9999}; };
    game.servers = {server(1, ServerData::battle, battle.port()), server(3, ServerData::copy, copy.port()),
                    server(21, ServerData::endlessTower, copy.port()), server(22, ServerData::unionBoss, copy.port())};
}

struct Servers::Thread {
    Engine engine;
    Stage* stage = nullptr;
    std::thread thread;
};

Servers::Servers(Options options) : thread_(std::make_unique<Thread>()) {
    std::promise<int> port;
    thread_->thread = std::thread([this, options, &port] {
        // The models of the client serve here too: the tables, and what a player can do with his goods.
        Client client;
        Client::Scope scope(client);
        Settings::instance().edition = options.edition;
        std::unique_ptr<Stage> stage;
        try {
            stage = std::make_unique<Stage>(thread_->engine, options);
        } catch (...) {
            return port.set_exception(std::current_exception());
        }
        thread_->stage = stage.get();
        port.set_value(stage->web.port());
        thread_->engine.run();
    });
    try {
        web_ = "http://127.0.0.1:" + std::to_string(port.get_future().get()) + '/';
    } catch (...) {
        thread_->thread.join();
        throw;
    }
}

Servers::~Servers() {
    thread_->engine.stop();
    thread_->thread.join();
}

std::string Servers::web() const { return web_; }

void Servers::run(const std::function<void(Stage&)>& call) {
    std::promise<void> done;
    thread_->engine.post([&] {
        call(*thread_->stage);
        done.set_value();
    });
    done.get_future().wait();
}

void Servers::fault(const std::string& what, Fault fault) {
    run([&](Stage& stage) { stage.faults.add(what, fault); });
}

}  // namespace solvane::standin
