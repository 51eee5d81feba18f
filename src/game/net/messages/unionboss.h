// One player against the union's scorpion. Copy server.
#pragma once
#include <string>
#include <vector>

#include "game/net/messages/fight.h"

namespace solvane {

namespace toCopy {

using UnionFightInfo = EmptyMessage<Command::CMD_CLIENT_UINON_FIGHT_GETINFO>;
using UnionFightStart = EmptyMessage<Command::CMD_CLIENT_UINON_FIGHT_GAMESTART>;
using UnionFightActionComplete = EmptyMessage<Command::CMD_CLIENT_UINON_FIGHT_ACTION_COMPLETE>;
// Goes out under the client's id; the struct of the same name in fromCopy comes in under the
// server's and has other fields. The namespace alone tells them apart.
struct UnionFightBombPoint {
    static constexpr int id = Command::CMD_CLIENT_UINON_FIGHT_BOMBPOINT;
    int point_x = 0, point_y = 0, bullet = 0;
    void fields(auto& w) { w.i32(point_x, point_y, bullet); }
};
using UnionFightUseProp = toBattle::PropUse<Command::CMD_CLIENT_UINON_FIGHT_USEPROP>;
using UnionFightRanks = EmptyMessage<Command::CMD_CLIENT_UINON_FIGHT_GETRANK>;
using UnionFightReward = EmptyMessage<Command::CMD_CLIENT_UINON_FIGHT_REWARD>;
using UnionFightChangeWeapon = EmptyMessage<Command::CLIENT_UNIONCOPY_PLAYER_SMSG_CHANGEWEAPON>;

}  // namespace toCopy

namespace fromCopy {

struct UnionFightInfo {
    static constexpr int id = Command::CMD_SERVER_UINON_FIGHT_GETINFO;
    int flag = 0;  // 0 = there is none now
    int fighting = 0;
    int startTime = 0, endTime = 0;  // Unix time, s
    int bossId = 0, roleId = 0, mapId = 0;
    int bossType = 0;  // 27 = the scorpion
    int serverTime = 0;
    int bossHp = 0;
    void fields(auto& w) {
        w.i32(flag);
        // When a message is read, flag has just been filled by the line above, so this test must
        // stay between the two calls. A body that holds only 0 ends here, and all other fields
        // keep their zeros: look at flag before using bossHp or the times.
        if (flag == 0) return;
        w.i32(fighting, startTime, endTime, bossId, roleId, mapId, bossType, serverTime, bossHp);
    }
};
struct UnionFightState {
    static constexpr int id = Command::CMD_SERVER_UINON_FIGHT_STATE;
    int reason = 0;
    void fields(auto& w) { w.i32(reason); }
};
struct UnionFightStart {
    static constexpr int id = Command::CMD_SERVER_UINON_FIGHT_GAMESTART;
    std::uint32_t uid = 0;
    int sex = 0, level = 0, energy = 0, exp = 0;
    std::string name, appearance, equipInfo, charInfo;
    int bossType = 0;
    void fields(auto& w) {
        w.i32(uid, sex, level, energy, exp);
        // The strings stand between two groups of numbers on the wire. bossType comes after them,
        // so it can't be drawn into the first i32() call without misreading everything from name
        // on.
        w.str(name, appearance, equipInfo, charInfo);
        w.i32(bossType);
    }
};
struct UnionFightSwitch {
    static constexpr int id = Command::CMD_SERVER_UINON_FIGHT_SWITCH;
    int ctrl = 0;  // 0 the player's turn, 1 the boss's
    int bossHp = 0;
    void fields(auto& w) { w.i32(ctrl, bossHp); }
};
struct UnionFightBombPoint {
    static constexpr int id = Command::CMD_SERVER_UINON_FIGHT_BOMBPOINT;
    // Both lossHp and currentHp are taken from the message as they come; nothing here derives one
    // from the other or checks that they agree.
    int bulletId = 0, isHit = 0, isPow = 0, lossHp = 0;
    int currentHp = 0;  // the boss's
    void fields(auto& w) { w.i32(bulletId, isHit, isPow, lossHp, currentHp); }
};
// Mirrors UnionFightBombPoint for the other side: currentHp has the same name there but belongs to
// the boss, so the two must not feed the same health bar.
struct UnionFightBossAttack {
    static constexpr int id = Command::CMD_SERVER_UINON_FIGHT_BOSSATTACK;
    int lossHp = 0;
    int currentHp = 0;  // the player's, afterwards
    int isPow = 0;
    void fields(auto& w) { w.i32(lossHp, currentHp, isPow); }
};
struct UnionFightUseProp {
    static constexpr int id = Command::CMD_SERVER_UINON_FIGHT_USEPROP;
    int flag = 0, propId = 0;
    void fields(auto& w) { w.i32(flag, propId); }
};
using UnionFightTimeOver = EmptyMessage<Command::CMD_SERVER_UINON_FIGHT_TIMEOVER>;
using UnionFightBossDead = EmptyMessage<Command::CMD_SERVER_UINON_FIGHT_BOSSDEAD>;
struct UnionFightDevote {
    static constexpr int id = Command::CMD_SERVER_UINON_FIGHT_SEND_DEVOTE;
    int hp = 0;
    int devote = 0;  // contribution gained
    void fields(auto& w) { w.i32(hp, devote); }
};
struct UnionFightRanks {
    static constexpr int id = Command::CMD_SERVER_UINON_FIGHT_GETRANK;
    struct Row {
        int cid = 0;
        std::string name;
        // Both take up room between name and time, so they have to be read even though nobody
        // needs them. Without them a row of 7, "A", 0, 0, 95 would give a time of 0, and the next
        // row would start at the wrong place.
        int unused1 = 0, unused2 = 0;
        int time = 0;  // of the fight, s
        void fields(auto& w) {
            w.i32(cid);
            w.str(name);
            w.i32(unused1, unused2, time);
        }
    };
    std::vector<Row> unionArr;  // best first
    int isRank = 0;             // 0 = the own union has no rank
    int rankNum = 0;
    int isReward = 0;  // not 0 = it can be claimed
    void fields(auto& w) {
        w.rows32(unionArr);
        w.i32(isRank);
        // Without a rank the body ends after isRank. isReward then stays 0, which also reads as
        // nothing to claim.
        if (isRank != 0) w.i32(rankNum, isReward);
    }
};
struct UnionFightReward {
    static constexpr int id = Command::CMD_SERVER_UINON_FIGHT_REWARD;
    int flag = 0;  // 1 = refused
    int devote = 0;
    void fields(auto& w) {
        w.i32(flag);
        // Only 1 cuts the body short: 0 or 2 is followed by devote. That is the reverse of
        // UnionFightInfo, where 0 is the value that ends it.
        if (flag != 1) w.i32(devote);
    }
};

}  // namespace fromCopy
}  // namespace solvane
