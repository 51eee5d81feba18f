// The fight of a team against a boss, and relives in all copies. Copy server.
//
// Players sit on seats 0 … 3. The boss and its monsters have seats from 4 on.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "game/net/messages/fight.h"

namespace solvane {

namespace toCopy {

struct MapProgress {
    static constexpr int id = 4054;
    int percent = 0;
    void fields(auto& w) { w.i32(percent); }
};
using MapLoaded = EmptyMessage<4050>;
using FirstShot = EmptyMessage<4052>;
using BornPoints = EmptyMessage<4055>;
using BossBornPoints = EmptyMessage<4056>;
struct Move {
    static constexpr int id = 4102;
    Records records;
    int x = 0, y = 0;
    void fields(auto& w) {
        w.records(records);
        w.i32(x, y);
    }
};
struct UseProp {
    static constexpr int id = 4100;
    int type = 0;  // as toBattle::UseProp
    void fields(auto& w) { w.i32(type); }
};
struct BombPoint {
    static constexpr int id = 4114;
    int x = 0, y = 0, bullet = 0, refraction = 0;
    // Seat hit, spill, loss, power, skill, x, y, shooter's seat.
    std::vector<std::array<int, 8>> hits;
    void fields(auto& w) {
        w.i32(x, y, bullet, refraction);
        w.rows32(hits);
    }
};
using ActionComplete = EmptyMessage<4117>;
using ShowComplete = EmptyMessage<4110>;  // of another player's action
using GiveUp = EmptyMessage<4111>;
using Dead = EmptyMessage<4106>;
struct MonsterAttack {
    static constexpr int id = 4180;
    int attackSite = 0, siteId = 0, dropHp = 0, isPow = 0;
    void fields(auto& w) {
        w.i16(attackSite, siteId);
        w.i32(dropHp);
        w.i16(isPow);
    }
};
using MonstersShown = EmptyMessage<4116>;
using ReliveInBossRoom = EmptyMessage<4119>;
using ReliveInNormal = EmptyMessage<4120>;
using FreeReliveTimes = EmptyMessage<4122>;
struct UseFreeRelive {
    static constexpr int id = 4123;
    int type = 0;  // 1 in a boss copy, 2 in a copy for one
    void fields(auto& w) { w.i32(type); }
};
using LuckyDraw = toBattle::PickCard<1011>;  // all cards
using ChangeWeapon = EmptyMessage<4124>;

}  // namespace toCopy

namespace fromCopy {

struct MapProgress {
    static constexpr int id = 4054;
    int uid = 0, siteID = 0, percent = 0;
    void fields(auto& w) {
        w.i32(uid);
        w.i16(siteID);
        w.i32(percent);
    }
};
using FightBegins = EmptyMessage<4052>;

template <int Id>
struct BornPointList {
    static constexpr int id = Id;
    std::vector<std::array<int, 2>> points;  // x, y
    void fields(auto& w) { w.rows16(points); }
};
using BornPoints = BornPointList<4055>;      // by seat
using BossBornPoints = BornPointList<4056>;  // by the boss's stages

struct Shooter {
    static constexpr int id = 4113;
    int prevSiteId = 0, siteId = 0;  // whose turn ends and begins
    void fields(auto& w) { w.i16(prevSiteId, siteId); }
};
struct SwitchControl {
    static constexpr int id = 4007;
    int currentCtrl = 0;  // 0 the players, 1 the monsters
    void fields(auto& w) { w.i16(currentCtrl); }
};
struct Move {
    static constexpr int id = 4115;
    Records records;
    int uid = 0, siteID = 0;
    void fields(auto& w) {
        w.records(records);
        w.i32(uid);
        w.i16(siteID);
    }
};
struct UseProp {
    static constexpr int id = 4100;
    int uid = 0, siteID = 0, type = 0;
    void fields(auto& w) {
        w.i32(uid);
        w.i16(siteID, type);
    }
};
struct BombPoint {
    static constexpr int id = 4114;
    struct Hit {
        std::array<int, 8> sent{};  // as toCopy::BombPoint
        int dropHp = 0;
        int isPow = 0;
        void fields(auto& w) {
            for (int& number : sent) w.i32(number);
            w.i32(dropHp);
            w.i16(isPow);
        }
    };
    int x = 0, y = 0, bullet = 0;
    std::vector<Hit> hits;
    int senderSiteID = 0;
    void fields(auto& w) {
        w.i32(x, y, bullet);
        w.rows32(hits);
        w.i16(senderSiteID);
    }
};

// Something that a player has done, or that has come over one.
template <int Id>
struct PlayerNotice {
    static constexpr int id = Id;
    int uid = 0, siteId = 0;
    void fields(auto& w) {
        w.i32(uid);
        w.i16(siteId);
    }
};
using GiveUp = PlayerNotice<4111>;
using Timeout = PlayerNotice<4108>;
using Dead = PlayerNotice<4106>;
using PlayerExits = PlayerNotice<4112>;
using PlayerStatus = EmptyMessage<4105>;
using ShowComplete = EmptyMessage<4110>;

struct BossAttack {
    static constexpr int id = 4150;
    struct Hit {
        int siteId = 0, dropHp = 0, isPow = 0;
        void fields(auto& w) {
            w.i16(siteId);
            w.i32(dropHp, isPow);
        }
    };
    int siteId = 0;  // whom the boss and the monsters attack next
    int skill = 0;
    int dropHp = 0;  // of that seat, when the skill hits one
    int isPow = 0, status = 0;
    int cpid = 0;  // the copy's city; what follows depends on it and on the skill
    // City 2, skill 0: monsters that are called, by role, and where their row begins.
    std::vector<int> monsterArr;
    int posX = 0;
    // City 2, skills 2, 4 and 7; city 3, skill 1.
    std::vector<Hit> playerHitArr;
    // City 3: where the boss appears; skill 2: whereto the ant is thrown.
    std::array<int, 2> bossPos{}, newPos{};
    void fields(auto& w) {
        w.i16(siteId, skill);
        w.i32(dropHp, isPow);
        w.i16(status, cpid);
        if (cpid == 2) {
            if (skill == 0) w.shorts(monsterArr), w.i32(posX);
            if (skill == 2 || skill == 4 || skill == 7) w.rows16(playerHitArr);
        } else if (cpid == 3) {
            w.i32(bossPos[0], bossPos[1]);
            if (skill == 1) w.rows16(playerHitArr);
            if (skill == 2) w.i32(newPos[0], newPos[1]);
        }
    }
};
struct MonsterShooterAttack {
    static constexpr int id = 4184;
    int siteId = 0;  // whom the monsters attack next
    void fields(auto& w) { w.i16(siteId); }
};
using MonsterAttack = toCopy::MonsterAttack;
struct MonsterCount {
    static constexpr int id = 4202;
    int count = 0;  // left
    void fields(auto& w) { w.i16(count); }
};

struct ReliveInBossRoom {
    static constexpr int id = 4119;
    int flag = 0;       // 1 = relived
    int kestuCoin = 0;  // the new balance
    int x = 0, y = 0;
    void fields(auto& w) { w.i32(flag, kestuCoin, x, y); }
};
struct ReliveInNormal {
    static constexpr int id = 4120;
    int flag = 0;       // 1 = relived
    int kestuCoin = 0;  // the new balance
    void fields(auto& w) { w.i32(flag, kestuCoin); }
};
struct OtherRelives {
    static constexpr int id = 4121;
    int uid = 0, siteID = 0, x = 0, y = 0;
    void fields(auto& w) { w.i32(uid, siteID, x, y); }
};
struct FreeReliveTimes {
    static constexpr int id = 4122;
    int freeleft = 0;
    void fields(auto& w) { w.i32(freeleft); }
};
struct UseFreeRelive {
    static constexpr int id = 4123;
    int flag = 0;  // 0 = used
    int freeleft = 0;
    void fields(auto& w) {
        w.i32(flag);
        if (flag == 0) w.i32(freeleft);
    }
};

struct GameOver {
    static constexpr int id = 4053;
    int flag = 0;  // 1 = won
    int winExp = 0, vipExp = 0;
    void fields(auto& w) {
        w.i16(flag);
        w.i32(winExp, vipExp);
    }
};
using LuckyDraw = CardResult<1015>;
using GoodsWon = solvane::GoodsWon<3024>;
using ChangeWeapon = WeaponChanged<4124>;

}  // namespace fromCopy
}  // namespace solvane
