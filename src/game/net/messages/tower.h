// The endless tower. Copy server.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "game/net/messages/fight.h"

namespace solvane {

namespace toCopy {

using TowerData = EmptyMessage<Command::ENDLESS_CLIENT_GETDATA>;
using TowerMonsters = EmptyMessage<Command::ENDLESS_CLIENT_GETMONSTER>;

// About one floor; `randNum` came with its monsters.
template <int Id>
struct FloorMessage {
    static constexpr int id = Id;
    // Both go back to the server as they came: `randNum` is the one in the `TowerFloor` of the
    // floor that was fought, so it has to be kept until that floor is finished.
    int level = 0, randNum = 0;
    void fields(auto& w) { w.i32(level, randNum); }
};
using TowerNext = FloorMessage<Command::ENDLESS_CLIENT_NEXTLEVEL>;  // won, and on
using TowerWon = FloorMessage<Command::ENDLESS_CLIENT_WINANDBACK>;  // won, and back
using TowerLost = FloorMessage<Command::ENDLESS_CLIENT_LOSSANDBACK>;
using TowerRelive = FloorMessage<Command::ENDLESS_CLIENT_RELIVE>;
using TowerFreeRelive = FloorMessage<Command::ENDLESS_CLIENT_FREE_RELIVE>;

// Not a `FloorMessage`: it sends the level without a `randNum`.
struct FlyToTop {
    static constexpr int id = Command::ENDLESS_CLIENT_FLYTOTOP;
    int level = 0;
    void fields(auto& w) { w.i32(level); }
};
using TowerRanks = EmptyMessage<Command::ENDLESS_CLIENT_RANKLIST>;
using TowerBuyTime = EmptyMessage<Command::ENDLESS_CLIENT_BUYTIME>;

}  // namespace toCopy

namespace fromCopy {

struct TowerData {
    static constexpr int id = Command::ENDLESS_SERVER_GETDATA;
    int currentLevel = 0, peakLevel = 0;
    int challengeTime = 0, vipTime = 0;  // tries
    int nextGiftLevel = 0, gift_pcate = 0, gift_pframe = 0;
    int reliveCost = 0, flyLevelCost = 0, challengeCost = 0;  // paid coins
    int vipLevel = 0;
    int freeRelive = 0;  // left
    void fields(auto& w) {
        // Two calls just to keep the lines short. On the wire it is one run of twelve numbers,
        // seven here and five from the next line.
        w.i32(currentLevel, peakLevel, challengeTime, vipTime, nextGiftLevel, gift_pcate, gift_pframe);
        w.i32(reliveCost, flyLevelCost, challengeCost, vipLevel, freeRelive);
    }
};

// What waits on a floor.
struct TowerFloor {
    // A part shared by `TowerMonsters` and `TowerNext`, which put it after their own numbers. It
    // has no `id`, so it can't be sent alone.
    int gift_level = 0, gift_pcate = 0, gift_pframe = 0;
    // Species, attack, defence, luck, agility, damage, armour, blood.
    std::vector<std::array<int, 8>> monsterArr;
    // Must be kept with the floor, as the reports in `toCopy` send it back.
    int randNum = 0;
    void fields(auto& w) {
        w.i32(gift_level, gift_pcate, gift_pframe);
        // Each monster is a row of eight numbers whose meaning depends on position alone: index 0
        // is the species, index 7 the blood. Another order breaks the users of the array, not the
        // reading.
        w.rows32(monsterArr);
        w.i32(randNum);
    }
};
struct TowerMonsters {
    static constexpr int id = Command::ENDLESS_SERVER_GETMONSTER;
    int challenge_level = 0;
    TowerFloor floor;
    void fields(auto& w) {
        w.i32(challenge_level);
        // Called directly, so the floor's data follows the level without a count or length in
        // front.
        floor.fields(w);
    }
};
struct TowerNext {
    static constexpr int id = Command::ENDLESS_SERVER_NEXTLEVEL;
    int flag = 0;  // 0 = the next floor follows
    int challenge_level = 0;
    TowerFloor floor;
    void fields(auto& w) {
        w.i32(flag, challenge_level);
        // Any other flag ends the message after `challenge_level`. `floor` then stays as it was
        // made, with no monsters and `randNum` 0, and must not be played.
        if (flag == 0) floor.fields(w);
    }
};
// Here 0 means success, the reverse of the room messages such as `JoinRoom`, where 1 does. `coin`
// is on the wire in both cases.
struct TowerRelive {
    static constexpr int id = Command::ENDLESS_SERVER_RELIVE;
    int flag = 0;  // 0 = relived
    int coin = 0;
    void fields(auto& w) { w.i32(flag, coin); }
};
struct TowerFreeRelive {
    static constexpr int id = Command::ENDLESS_SERVER_FREE_RELIVE;
    int flag = 0;   // 0 = relived
    int level = 0;  // only with flag 1
    void fields(auto& w) {
        w.i32(flag);
        // The level goes with a failure, not with success: flag 0 ends the message, flag 1 adds
        // the level, and flag 2 would end it again. `level` 0 therefore says nothing unless `flag`
        // is 1.
        if (flag == 1) w.i32(level);
    }
};
struct FlyToTop {
    static constexpr int id = Command::ENDLESS_SERVER_FLYTOTOP;
    int flag = 0;  // 0 = flown, and the rest follows
    int currentLevel = 0, coin = 0, giftLevel = 0;
    void fields(auto& w) {
        w.i32(flag);
        // The reverse of `TowerFreeRelive`: here the numbers come with success. After a failure
        // they are 0 by default and must not overwrite the player's level or coins.
        if (flag == 0) w.i32(currentLevel, coin, giftLevel);
    }
};
struct TowerRanks {
    static constexpr int id = Command::ENDLESS_SERVER_RANKLIST;
    struct Row {
        std::uint32_t uid = 0;
        int rank = 0;
        std::string name;
        int fights = 0, level = 0;
        void fields(auto& w) {
            w.i32(uid, rank);
            w.str(name);
            w.i32(fights, level);
        }
    };
    std::vector<Row> playerArr;
    void fields(auto& w) { w.rows32(playerArr); }
};
// `challenge` is visited whatever the flag says, so a failure has the same length as a success.
struct TowerBuyTime {
    static constexpr int id = Command::ENDLESS_SERVER_BUYTIME;
    int flag = 0;  // 0 = bought
    int challenge = 0;
    void fields(auto& w) { w.i32(flag, challenge); }
};
using TowerReward = solvane::GoodsWon<Command::ENDLESS_SERVER_REWARDBOX>;

}  // namespace fromCopy
}  // namespace solvane
