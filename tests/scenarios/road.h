// A client with all servers of its own, and the ways that every player goes.
#pragma once
#include <string>

#include "harness/player.h"
#include "servers/servers.h"

namespace solvane {

class Evening {
  public:
    explicit Evening(const std::string& name, const Player::Options& options = {});

    void start();  // launches the game; ends with the login screen
    // Logs in by the device and makes an ant of this name when there is none; ends in the hall.
    void enter(const std::string& ant = "Bimo");

    standin::Servers servers;
    Player player;
};

}  // namespace solvane
