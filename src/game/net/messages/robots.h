// Fights against robots, the arena and the rank activity. Battle server.
//
// The clients compute these fights. With two against two the owner's client runs the robots, and all exchange their
// actions through the server.
#pragma once
#include <string>
#include <vector>

#include "game/net/messages/rooms.h"

namespace solvane {

// Passed on between the clients of a robot fight: [action, data, sender's seat, extra?].
template <int Id>
struct FightMessage {
    static constexpr int id = Id;
    enum Action {
        PLAYER_DATA,
        SHOOT,
        ACTION_COMPLETE,
        SWICTH_CTRL,
        ROBOT_ACTION,
        DROP_HP,
        BOMB_DATA,
        PLAYER_DEAD,
        PASS_ROUND
    };
    Records message;
    void fields(auto& w) { w.records(message); }
    // Not on the wire: of a message that came, its action and its sender's seat.
    int action = 0, siteID = 0;
};

namespace toBattle {

struct RobotFightOver {
    static constexpr int id = Command::CLIENT_COMMAND_robotOver;
    int lost = 0;  // 1 = the player's ant died
    int damage = 0, damageOfRobot = 0;
    void fields(auto& w) { w.i32(lost, damage, damageOfRobot); }
};
using FightData = FightMessage<Command::CLIENT_COMMAND_FIGHT_DATA>;
struct TeamRobotFightOver {
    static constexpr int id = Command::CLIENT_COMMAND_ROBOT_2V2_GAMEOVER;
    int winner = 0;               // team
    std::array<int, 4> damage{};  // by seat
    void fields(auto& w) {
        w.i32(winner);
        for (int& number : damage) w.i32(number);
    }
};
using Top50 = UidMessage<Command::CMD_CLIENT_TOP50_LIST>;
using RankAroundMe = UidMessage<Command::CMD_CLIENT_UP20_DOWN30_LIST>;
using RankFightCount = UidMessage<Command::CMD_CLIENT_BATTLE_REQUEST>;
struct RankFightResult {
    static constexpr int id = Command::CMD_CLIENT_BATTLE_RESULT;
    std::uint32_t uid = 0, robotuid = 0;
    int win = 0;
    std::string robotName;
    void fields(auto& w) {
        w.i32(uid, robotuid, win);
        w.str(robotName);
    }
};
using RankHistory = UidMessage<Command::CMD_CLIENT_BATTLE_HISTORY>;
struct RankReward {
    static constexpr int id = Command::CMD_CLIENT_GET_RANK_REWARDS;
    std::uint32_t uid = 0;
    std::uint32_t time = 0;  // of the history row
    void fields(auto& w) {
        w.i32(uid);
        w.u32(time);
    }
};
using RankEquip = UidMessage<Command::CMD_CLIENT_GET_RANK_EQUIP>;  // the ranked player's
using ActivityFights = EmptyMessage<Command::CMD_SERVER_GET_RANKACT_FIGHT>;
using ActivityLevels = EmptyMessage<Command::CMD_SERVER_GET_RANKACT_LEVEL>;

}  // namespace toBattle

namespace fromBattle {

struct StartRobotFight : MapStart {
    static constexpr int id = Command::SERVER_COMMAND_ROBOT_MODE_PLAYING;
};
using TeamRobotFightStart = EmptyMessage<Command::SERVER_COMMAND_2V2_ROBOT_START>;
using TeamRobotFightTimeout = EmptyMessage<Command::SERVER_COMMAND_2V2_ROBOT_TIMEOUT>;
using FightData = FightMessage<Command::SERVER_COMMAND_FIGHT_DATA>;
struct LeaveRobotFight {
    static constexpr int id = Command::SERVER_COMMAND_PLAYER_LEAVE;
    std::uint32_t uid = 0;
    int siteID = 0;
    void fields(auto& w) { w.i32(uid, siteID); }
};

struct RankRow {
    std::uint32_t uid = 0;
    int rank = 0;
    std::string name;
    int fightNum = 0, vipLevel = 0;
    void fields(auto& w) {
        w.i32(uid, rank);
        w.str(name);
        w.i32(fightNum, vipLevel);
    }
};
struct Top50 {
    static constexpr int id = Command::CMD_SERVER_TOP50_LIST;
    std::vector<RankRow> playerArr;
    int rank = 0, fightNum = 0, vipLevel = 0;  // the player's own
    void fields(auto& w) {
        w.rows32(playerArr);
        w.i32(rank, fightNum, vipLevel);
    }
};
struct RankAroundMe {
    static constexpr int id = Command::CMD_SERVER_UP20_DOWN30_LIST;
    std::vector<RankRow> playerArr;
    void fields(auto& w) { w.rows32(playerArr); }
};
struct RankFightCount {
    static constexpr int id = Command::CMD_SERVER_BATTLE_REQUEST;
    int canFightCount = 0;  // −1 = none left
    void fields(auto& w) { w.i32(canFightCount); }
};
struct RankFightResult {
    static constexpr int id = Command::CMD_SERVER_BATTLE_RESULT;
    int win = 0;
    void fields(auto& w) { w.i32(win); }
};
struct RankHistory {
    static constexpr int id = Command::CMD_SERVER_BATTLE_HISTORY;
    struct Row {
        std::uint32_t time = 0;  // s; names the row when its reward is claimed
        std::uint32_t uid = 0;   // the opponent
        std::string name;
        int canReward = 0;
        int isReward = 0;  // not 0 = taken
        int vipLevel = 0;
        void fields(auto& w) {
            w.u32(time);
            w.i32(uid);
            w.str(name);
            w.i32(canReward, isReward, vipLevel);
        }
    };
    std::vector<Row> playerArr;
    void fields(auto& w) { w.rows32(playerArr); }
};
struct RankReward {
    static constexpr int id = Command::CMD_SERVER_GET_RANK_REWARDS;
    int done = 0;  // 0 = refused
    int pcate = 0, pframe = 0;
    void fields(auto& w) { w.i32(done, pcate, pframe); }
};
// A ranked player as the robot to fight: in seat 2, team 1, ready.
struct RankEquip : BattleRoomPlayerRecord {
    static constexpr int id = Command::CMD_SERVER_GET_RANK_EQUIP;
    RankEquip() {
        siteID = 2;
        team = 1;
        ready = 1;
    }
    void fields(auto& w) {
        w.i32(mid);
        w.str(charInfo, propInfo);
        w.i32(exp, fail, win, babySex);
    }
};

template <int Id>
struct ActivityRows {
    static constexpr int id = Id;
    struct Row {
        std::uint32_t uid = 0;
        std::string name;
        int value = 0;  // fights or level
        void fields(auto& w) {
            w.i32(uid);
            w.str(name);
            w.i32(value);
        }
    };
    std::vector<Row> players;  // best first
    void fields(auto& w) { w.rows32(players); }
};
using ActivityFights = ActivityRows<Command::CMD_SERVER_GET_RANKACT_FIGHT>;
using ActivityLevels = ActivityRows<Command::CMD_SERVER_GET_RANKACT_LEVEL>;

}  // namespace fromBattle
}  // namespace solvane
