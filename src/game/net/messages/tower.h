// The endless tower. Copy server.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "game/net/messages/fight.h"

namespace solvane {

namespace toCopy {

using TowerData = EmptyMessage<4300>;
using TowerMonsters = EmptyMessage<4301>;

// About one floor; `randNum` came with its monsters.
template <int Id>
struct FloorMessage {
    static constexpr int id = Id;
    int level = 0, randNum = 0;
    void fields(auto& w) { w.i32(level, randNum); }
};
using TowerNext = FloorMessage<4302>;  // won, and on
using TowerWon = FloorMessage<4303>;   // won, and back
using TowerLost = FloorMessage<4305>;
using TowerRelive = FloorMessage<4304>;
using TowerFreeRelive = FloorMessage<4310>;

struct FlyToTop {
    static constexpr int id = 4306;
    int level = 0;
    void fields(auto& w) { w.i32(level); }
};
using TowerRanks = EmptyMessage<4307>;
using TowerBuyTime = EmptyMessage<4308>;

}  // namespace toCopy

namespace fromCopy {

struct TowerData {
    static constexpr int id = 4300;
    int currentLevel = 0, peakLevel = 0;
    int challengeTime = 0, vipTime = 0;  // tries
    int nextGiftLevel = 0, gift_pcate = 0, gift_pframe = 0;
    int reliveCost = 0, flyLevelCost = 0, challengeCost = 0;  // paid coins
    int vipLevel = 0;
    int freeRelive = 0;  // left
    void fields(auto& w) {
        w.i32(currentLevel, peakLevel, challengeTime, vipTime, nextGiftLevel, gift_pcate, gift_pframe);
        w.i32(reliveCost, flyLevelCost, challengeCost, vipLevel, freeRelive);
    }
};

// What waits on a floor.
struct TowerFloor {
    int gift_level = 0, gift_pcate = 0, gift_pframe = 0;
    // The species, then its attributes, in pairs that stand the wrong way round; the last is its blood too.
    std::vector<std::array<int, 8>> monsterArr;
    int randNum = 0;
    void fields(auto& w) {
        w.i32(gift_level, gift_pcate, gift_pframe);
        w.rows32(monsterArr);
        w.i32(randNum);
    }
};
struct TowerMonsters {
    static constexpr int id = 4301;
    int challenge_level = 0;
    TowerFloor floor;
    void fields(auto& w) {
        w.i32(challenge_level);
        floor.fields(w);
    }
};
struct TowerNext {
    static constexpr int id = 4302;
    int flag = 0;  // 0 = the next floor follows
    int challenge_level = 0;
    TowerFloor floor;
    void fields(auto& w) {
        w.i32(flag, challenge_level);
        if (flag == 0) floor.fields(w);
    }
};
struct TowerRelive {
    static constexpr int id = 4304;
    int flag = 0;  // 0 = relived
    int coin = 0;
    void fields(auto& w) { w.i32(flag, coin); }
};
struct TowerFreeRelive {
    static constexpr int id = 4310;
    int flag = 0;   // 0 = relived
    int level = 0;  // only with flag 1
    void fields(auto& w) {
        w.i32(flag);
        if (flag == 1) w.i32(level);
    }
};
struct FlyToTop {
    static constexpr int id = 4306;
    int flag = 0;  // 0 = flown, and the rest follows
    int currentLevel = 0, coin = 0, giftLevel = 0;
    void fields(auto& w) {
        w.i32(flag);
        if (flag == 0) w.i32(currentLevel, coin, giftLevel);
    }
};
struct TowerRanks {
    static constexpr int id = 4307;
    struct Row {
        int uid = 0, rank = 0;
        std::string name;
        int fights = 0, level = 0;
        void fields(auto& w) {
            w.i32(uid, rank);
            w.str(name);
            w.i32(fights, level);
        }
    };
    std::vector<Row> players;
    void fields(auto& w) { w.rows32(players); }
};
struct TowerBuyTime {
    static constexpr int id = 4308;
    int flag = 0;  // 0 = bought
    int challenge = 0;
    void fields(auto& w) { w.i32(flag, challenge); }
};
using TowerReward = solvane::GoodsWon<4309>;

}  // namespace fromCopy
}  // namespace solvane
