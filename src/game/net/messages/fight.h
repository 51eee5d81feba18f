// A fight of players, and the cards after it. Battle server.
//
// Every client moves, aims and flies by itself; records of it go to the others. The server names whose turn it is,
// decides the damage and the end.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "game/net/messages/goods.h"

namespace solvane {

// A turned card. Battle and copy servers.
template <int Id>
struct CardResult {
    static constexpr int id = Id;
    int uid = 0;      // who has drawn
    int cardNum = 0;  // −1 = no card: nothing follows
    int typeID = 0, frameID = 0, hasItem = 0;
    int goldCount = 0;
    void fields(auto& w) {
        w.i32(uid, cardNum);
        if (cardNum != -1) w.i32(typeID, frameID, hasItem, goldCount);
    }
    // Not on the wire: the drawer's name, when it is in the room.
    std::string uname;
};

// A player's weapon has changed during a fight. Battle and copy servers.
template <int Id>
struct WeaponChanged {
    static constexpr int id = Id;
    int ret = 0;  // 0 = done, and the rest follows
    int uid = 0;
    GoodsRecord weapon;
    void fields(auto& w) {
        w.i32(ret);
        if (ret != 0) return;
        w.i32(uid);
        weapon.fields(w);
    }
};

// An item won. Battle and copy servers.
template <int Id>
struct GoodsWon {
    static constexpr int id = Id;
    GoodsRecord goods;
    void fields(auto& w) { goods.fields(w); }
};

namespace toBattle {

struct Move {
    static constexpr int id = 1002;
    Records records;   // a list, as the ant has made them
    int x = 0, y = 0;  // where it stands
    void fields(auto& w) {
        w.records(records);
        w.i32(x, y);
    }
};
struct BombPoint {
    static constexpr int id = 1005;
    int x = 0, y = 0;
    int bullet = 0;
    int refraction = 0;
    std::vector<std::array<int, 7>> hits;  // seat hit, …
    void fields(auto& w) {
        w.i32(x, y, bullet, refraction);
        w.rows32(hits);
    }
};
using Landed = EmptyMessage<39>;  // the own ant, once
using ActionComplete = EmptyMessage<1006>;
using Overtime = EmptyMessage<1007>;
using GiveUp = EmptyMessage<1014>;
using FellOff = EmptyMessage<1009>;
struct UseProp {
    static constexpr int id = 1010;
    int type = 0;  // prop or skill; 4 the plane, 99 the anger attack
    void fields(auto& w) { w.i32(type); }
};
template <int Id>
struct PickCard {
    static constexpr int id = Id;
    int cardNum = 0;
    void fields(auto& w) { w.i32(cardNum); }
};
using LuckyDraw = PickCard<1011>;     // 0 … 5
using VipLuckyDraw = PickCard<3005>;  // 6 … 11
using CardsOver = EmptyMessage<1024>;
using ChangeWeapon = EmptyMessage<3012>;

}  // namespace toBattle

namespace fromBattle {

struct GameStart {
    static constexpr int id = 1005;
    struct Health {
        int siteID = 0, hp = 0;
        void fields(auto& w) { w.i32(siteID, hp); }
    };
    int seed = 0;  // of the generator that all clients share
    std::vector<Health> hps;
    void fields(auto& w) {
        w.i32(seed);
        w.rows32(hps);
    }
};
struct SetSender {
    static constexpr int id = 1008;
    struct Site {
        int siteID = 0, hp = 0, actionPoint = 0;
        void fields(auto& w) { w.i32(siteID, hp, actionPoint); }
    };
    int siteID = 0;  // whose turn it is
    int wind = 0;
    std::vector<Site> sites;
    void fields(auto& w) {
        w.i32(siteID, wind);
        w.rows32(sites);
    }
};
struct Move {
    static constexpr int id = 1007;
    Records records;
    int siteID = 0;
    void fields(auto& w) {
        w.records(records);
        w.i32(siteID);
    }
};
struct BombPoint {
    static constexpr int id = 1010;
    int x = 0, y = 0;
    int bullet = 0;
    std::vector<std::array<int, 6>> hits;  // seat hit, its loss, …
    int senderSiteID = 0;
    void fields(auto& w) {
        w.i32(x, y, bullet);
        w.rows32(hits);
        w.i32(senderSiteID);
    }
};
struct Anger {
    static constexpr int id = 1103;
    int value = 0;
    void fields(auto& w) { w.i32(value); }
};
struct UseProp {
    static constexpr int id = 1014;
    int uid = 0, type = 0;
    void fields(auto& w) { w.i32(uid, type); }
};
struct GameOver {
    static constexpr int id = 1006;
    struct Result {
        int siteID = 0;
        int exp = 0;       // gained in all
        int expApart = 0;  // the part of it that has a line of its own
        std::array<int, 5> unused{};
        void fields(auto& w) {
            w.i32(siteID, exp, expApart);
            for (int& number : unused) w.i32(number);
        }
    };
    int winner = 0;  // team
    std::vector<Result> list;
    int isDoubleExp = 0;
    void fields(auto& w) {
        w.i32(winner);
        w.rows32(list);
        w.i32(isDoubleExp);
    }
};
using LuckyDraw = CardResult<1015>;
using VipLuckyDraw = CardResult<3005>;
using GoodsWon = solvane::GoodsWon<3024>;
using DropDead = UidMessage<3006>;
using ChangeWeapon = WeaponChanged<3012>;

}  // namespace fromBattle
}  // namespace solvane
