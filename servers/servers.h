// The stand-ins for tests that play the client: in the test's own thread, without sockets, and on the clock of the
// game. What a client sends is answered in its next frame, and a server's second is thirty frames, however busy the
// machine.
//
//     standin::Servers servers({.resources = "res", .package = "build/package/3"});
//     servers.admit(player.client);
//     servers.run([](standin::Stage& stage) { stage.world.named("Ann")->gold = 5000; });
//     servers.fault("game 3013", {.kind = standin::Fault::drop});
#pragma once
#include <functional>
#include <memory>
#include <string>

#include "platform/client.h"
#include "stage.h"

namespace solvane::standin {

class Servers {
  public:
    explicit Servers(const Options& options);
    ~Servers();  // after all of their clients

    // Makes them the whole network of a client that hasn't used one yet, and tells it their address and edition. Their
    // clock goes on with its frames; a frame of each of several clients in turn counts once.
    void admit(Client& client);
    std::string web() const;

    void run(const std::function<void(Stage&)>& call);
    void fault(const std::string& what, const Fault& fault);

  private:
    struct Steps;
    std::unique_ptr<Steps> steps_;
};

}  // namespace solvane::standin
