// The fight of a team against a boss, and relives in all copies. Copy server.
//
// Players sit on seats 0 … 3. The boss and its monsters have seats from 4 on.
#pragma once
#include <array>
#include <vector>

#include "game/net/messages/fight.h"

namespace solvane {

namespace toCopy {

struct MapProgress {
    static constexpr int id = Command::COPY_CLIENT_MAPPROGRESS;
    int percent = 0;
    void fields(auto& w) { w.i32(percent); }
};
using MapLoaded = EmptyMessage<Command::COPY_CLIENT_LOAD_MAP_COMPLETE>;
using FirstShot = EmptyMessage<Command::COPY_CLIENT_PLAYGAME>;
using BornPoints = EmptyMessage<Command::COPY_SERVER_BORNPOINT>;
using BossBornPoints = EmptyMessage<Command::COPY_SERVER_BOSS_BORNPOINT>;
using Move = toBattle::OwnMove<Command::COPY_CLIENT_PLAYER_MOVE>;
using UseProp = toBattle::PropUse<Command::COPY_CLIENT_PLAYER_USEPROP>;
// Seat hit, spill, loss, power, skill, x, y, shooter's seat.
using BombPoint = toBattle::OwnBombPoint<Command::COPY_CLIENT_BOMBPOINT, 8>;
using ActionComplete = EmptyMessage<Command::COPY_CLIENT_PLAYER_DONE>;
using ShowComplete = EmptyMessage<Command::COPY_CLIENT_PLAYER_SHOWCOMPLETE>;  // of another player's action
using GiveUp = EmptyMessage<Command::COPY_CLIENT_PLAYER_GIVEUP>;
using Dead = EmptyMessage<Command::COPY_CLIENT_PLAYER_DEAD>;
template <int Id>
struct MonsterHit {
    static constexpr int id = Id;
    int attackSite = 0, siteId = 0, dropHp = 0, isPow = 0;
    void fields(auto& w) {
        w.i16(attackSite, siteId);
        w.i32(dropHp);
        w.i16(isPow);
    }
};
using MonsterAttack = MonsterHit<Command::COPY_CLIENT_MONSTER_ATTACK>;
using MonstersShown = EmptyMessage<Command::COPY_SERVER_MONSTER_SHOWTOPLAYER>;
using ReliveInBossRoom = EmptyMessage<Command::COPY_CLIENT_RELIVE_IN_BOSSROOM>;
using ReliveInNormal = EmptyMessage<Command::COPY_CLIENT_RELIVE_IN_NORMAL>;
using FreeReliveTimes = EmptyMessage<Command::CMD_FREE_RELIVE_IN_COPY_TIMES>;
struct UseFreeRelive {
    static constexpr int id = Command::CMD_USE_FREE_RELIVE_IN_COPY;
    int type = 0;  // 1 in a boss copy, 2 in a copy for one
    void fields(auto& w) { w.i32(type); }
};
using LuckyDraw = toBattle::PickCard<Command::CMD_OVER_LUCKYDRAW>;  // all cards
using ChangeWeapon = EmptyMessage<Command::CLIENT_COPY_PLAYER_SMSG_CHANGEWEAPON>;

}  // namespace toCopy

namespace fromCopy {

struct MapProgress {
    static constexpr int id = Command::COPY_SERVER_MAPPROGRESS;
    std::uint32_t uid = 0;
    int siteID = 0, percent = 0;
    void fields(auto& w) {
        w.i32(uid);
        w.i16(siteID);
        w.i32(percent);
    }
};
using FightBegins = EmptyMessage<Command::COPY_SERVER_PLAYGAME>;

template <int Id>
struct BornPointList {
    static constexpr int id = Id;
    std::vector<std::array<int, 2>> points;  // x, y
    void fields(auto& w) { w.rows16(points); }
};
using BornPoints = BornPointList<Command::COPY_SERVER_BORNPOINT>;           // by seat
using BossBornPoints = BornPointList<Command::COPY_SERVER_BOSS_BORNPOINT>;  // by the boss's stages

struct Shooter {
    static constexpr int id = Command::COPY_SERVER_SETSHOOTER;
    int prevSiteId = 0, siteId = 0;  // whose turn ends and begins
    void fields(auto& w) { w.i16(prevSiteId, siteId); }
};
struct SwitchControl {
    static constexpr int id = Command::COPY_SERVER_TURN;
    int currentCtrl = 0;  // 0 the players, 1 the monsters
    void fields(auto& w) { w.i16(currentCtrl); }
};
struct Move {
    static constexpr int id = Command::COPY_SERVER_PLAYER_SHOWEACHOTHER;
    Records records;
    std::uint32_t uid = 0;
    int siteID = 0;
    void fields(auto& w) {
        w.records(records);
        w.i32(uid);
        w.i16(siteID);
    }
};
struct UseProp {
    static constexpr int id = Command::COPY_SERVER_PLAYER_USEPROP;
    std::uint32_t uid = 0;
    int siteID = 0, type = 0;
    void fields(auto& w) {
        w.i32(uid);
        w.i16(siteID, type);
    }
};
struct BombPoint {
    static constexpr int id = Command::COPY_SERVER_BOMBPOINT;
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
    int point_x = 0, point_y = 0, bullet = 0;
    std::vector<Hit> hitArr;
    int senderSiteID = 0;
    void fields(auto& w) {
        w.i32(point_x, point_y, bullet);
        w.rows32(hitArr);
        w.i16(senderSiteID);
    }
};

// Something that a player has done, or that has come over one.
template <int Id>
struct PlayerNotice {
    static constexpr int id = Id;
    std::uint32_t uid = 0;
    int siteId = 0;
    void fields(auto& w) {
        w.i32(uid);
        w.i16(siteId);
    }
};
using GiveUp = PlayerNotice<Command::COPY_SERVER_PLAYER_GIVEUP>;
using Timeout = PlayerNotice<Command::COPY_SERVER_PLAYER_TIMEOUT>;
using Dead = PlayerNotice<Command::COPY_SERVER_PLAYER_DEAD>;
using PlayerExits = PlayerNotice<Command::COPY_SERVER_PLAYER_EXIT>;
using PlayerStatus = EmptyMessage<Command::COPY_SERVER_PLAYER_STATUS>;
using ShowComplete = EmptyMessage<Command::COPY_SERVER_PLAYER_SHOWCOMPLETE>;

struct BossAttack {
    static constexpr int id = Command::COPY_SERVER_BOSS_ATTACK;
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
    static constexpr int id = Command::COPY_CLIENT_MONSTERSHOOTER_ATTACK;
    int siteId = 0;  // whom the monsters attack next
    void fields(auto& w) { w.i16(siteId); }
};
using MonsterAttack = toCopy::MonsterHit<Command::COPY_SERVER_MONSTER_ATTACK>;
struct MonsterCount {
    static constexpr int id = Command::COPY_SERVER_MONSTER_COUNT;
    int count = 0;  // left
    void fields(auto& w) { w.i16(count); }
};

struct ReliveInBossRoom {
    static constexpr int id = Command::COPY_SERVER_RELIVE_IN_BOSSROOM;
    int flag = 0;                 // 1 = relived
    std::uint32_t kestuCoin = 0;  // the new balance
    int x = 0, y = 0;
    void fields(auto& w) { w.i32(flag, kestuCoin, x, y); }
};
struct ReliveInNormal {
    static constexpr int id = Command::COPY_SERVER_RELIVE_IN_NORMAL;
    int flag = 0;                 // 1 = relived
    std::uint32_t kestuCoin = 0;  // the new balance
    void fields(auto& w) { w.i32(flag, kestuCoin); }
};
struct OtherRelives {
    static constexpr int id = Command::COPY_SERVER_PUBLIC_RELIVE;
    std::uint32_t uid = 0;
    int siteID = 0, x = 0, y = 0;
    void fields(auto& w) { w.i32(uid, siteID, x, y); }
};
struct FreeReliveTimes {
    static constexpr int id = Command::CMD_FREE_RELIVE_IN_COPY_TIMES;
    int freeleft = 0;
    void fields(auto& w) { w.i32(freeleft); }
};
struct UseFreeRelive {
    static constexpr int id = Command::CMD_USE_FREE_RELIVE_IN_COPY;
    int flag = 0;  // 0 = used
    int freeleft = 0;
    void fields(auto& w) {
        w.i32(flag);
        if (flag == 0) w.i32(freeleft);
    }
};

struct GameOver {
    static constexpr int id = Command::COPY_SERVER_GAMEOVER;
    int flag = 0;  // 1 = won
    int winExp = 0, vipExp = 0;
    void fields(auto& w) {
        w.i16(flag);
        w.i32(winExp, vipExp);
    }
};
using LuckyDraw = CardResult<Command::CMD_PUBLIC_LUCKYDRAW>;
using GoodsWon = solvane::GoodsWon<Command::ADD_LUCKYDRAW_GOOD>;
using ChangeWeapon = WeaponChanged<Command::SERVER_COPY_PLAYER_SMSG_CHANGEWEAPON>;

}  // namespace fromCopy
}  // namespace solvane
