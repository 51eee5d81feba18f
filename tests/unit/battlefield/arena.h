// A client with the real package, ready to fight, and a battle server that says what the test wants.
#pragma once
#include <gtest/gtest.h>

#include "game/battle/gameworld.h"
#include "game/battlefield/hooks.h"
#include "game/net/battleserver.h"
#include "game/shell/hooks.h"
#include "game/shell/missionreport.h"
#include "harness/player.h"
#include "platform/kit/navigator.h"

namespace solvane {

// Messages come without a wire: listeners hear them as if they had been read.
struct SpokenServer : BattleServer {
    using BattleServer::givesReceipts_;
    using BattleServer::recv;
};

struct Missions : MissionReport {
    void report(int action, int, int, int) override { actions.push_back(action); }
    std::vector<int> actions;
};

class Arena : public Owner {
  public:
    static constexpr int mapId = 1001;

    explicit Arena(const std::string& name, const Player::Options& options = {});
    ~Arena() override;

    // Somebody in the room, with a plain weapon.
    PlayerData& addPlayer(std::uint32_t uid, int seat, const std::string& name, bool isRobot = false);
    // Shows a screen of this class under its id.
    template <class Screen>
    Screen& show(const std::string& id) {
        Navigator::instance().add<Screen>(id, {{"exit", "HALL"}, {"showRank", "RANK"}, {"complete", "BTROOM"}});
        loadMap();
        FrameLoop::instance().run([&] { Navigator::instance().show(id); });
        player.frames(2);
        return static_cast<Screen&>(*Navigator::instance().activeScreen());
    }
    template <class M>
    void tell(const M& message) {
        FrameLoop::instance().run([&] { server->recv.callUserFun(message); });
    }
    GameWorld& world() { return dynamic_cast<GameWorld&>(*Navigator::instance().activeScreen()); }
    void loadMap();           // a fight takes it along when it ends
    void fire(double power);  // by the bar, 0 … 1
    // Pictures NAME-00, NAME-01 … of the next seconds.
    void film(const std::string& name, double seconds, int every = 10);

    Player player;
    SpokenServer* server;
    Missions* missions;
};

}  // namespace solvane
