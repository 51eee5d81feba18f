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
    std::uint32_t uid = 0;  // who has drawn
    int cardNum = 0;        // −1 = none, as somebody else was quicker: nothing follows
    int typeID = 0, frameID = 0, hasItem = 0;
    int goldCount = 0;
    void fields(auto& w) {
        w.i32(uid, cardNum);
        if (cardNum != -1) w.i32(typeID, frameID, hasItem, goldCount);
    }
    // Not on the wire: the drawer's name, when it is in the room, and whether it is the player himself.
    std::string uname;
    bool isOwn = false;
    bool answers(const auto& /*picked*/) const { return isOwn; }
};

// A player's weapon has changed during a fight. Battle and copy servers.
template <int Id>
struct WeaponChanged {
    static constexpr int id = Id;
    int ret = 0;  // 0 = done, and the rest follows
    std::uint32_t uid = 0;
    GoodsRecord weaponArr;
    void fields(auto& w) {
        w.i32(ret);
        if (ret != 0) return;
        w.i32(uid);
        weaponArr.fields(w);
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

template <int Id>
struct OwnMove {
    static constexpr int id = Id;
    Records records;   // a list, as the ant has made them
    int x = 0, y = 0;  // where it stands
    void fields(auto& w) {
        w.records(records);
        w.i32(x, y);
    }
};
using Move = OwnMove<Command::CMD_SEND_PLAYERMOVE>;
template <int Id, std::size_t NumbersOfHit>
struct OwnBombPoint {
    static constexpr int id = Id;
    int point_x = 0, point_y = 0;
    int bullet = 0;
    int refraction = 0;
    std::vector<std::array<int, NumbersOfHit>> hitArr;
    void fields(auto& w) {
        w.i32(point_x, point_y, bullet, refraction);
        w.rows32(hitArr);
    }
};
using BombPoint = OwnBombPoint<Command::CMD_BOMBPOINT, 7>;    // seat hit, …
using Landed = EmptyMessage<Command::CLIENT_COMMAND_TOLAND>;  // the own ant, once
using ActionComplete = EmptyMessage<Command::CMD_CURRENTCOMPLETE>;
using Overtime = EmptyMessage<Command::CMD_OVERTIME>;
using GiveUp = EmptyMessage<Command::CMD_GIVEUP>;
using FellOff = EmptyMessage<Command::CMD_TOUCHDOWN_DEDUCTIONHP>;
template <int Id>
struct PropUse {
    static constexpr int id = Id;
    int type = 0;  // prop or skill; 4 the plane, 99 the anger attack
    void fields(auto& w) { w.i32(type); }
};
using UseProp = PropUse<Command::CMD_USE_PROP>;
template <int Id>
struct PickCard {
    static constexpr int id = Id;
    int cardNum = 0;
    void fields(auto& w) { w.i32(cardNum); }
};
using LuckyDraw = PickCard<Command::CMD_OVER_LUCKYDRAW>;    // 0 … 5
using VipLuckyDraw = PickCard<Command::CMD_VIP_LUCKYDRAW>;  // 6 … 11
using CardsOver = EmptyMessage<Command::CLIENT_COMMAND_WARD_OVER>;
using ChangeWeapon = EmptyMessage<Command::CLIENT_BATTLE_PLAYER_SMSG_CHANGEWEAPON>;

}  // namespace toBattle

namespace fromBattle {

struct GameStart {
    static constexpr int id = Command::CMD_PLAY_GAME;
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
    static constexpr int id = Command::CMD_SETSENDER;
    struct Site {
        int siteID = 0, hp = 0, actionPoint = 0;
        void fields(auto& w) { w.i32(siteID, hp, actionPoint); }
    };
    int siteID = 0;  // whose turn it is
    int wind = 0;
    std::vector<Site> siteData;
    void fields(auto& w) {
        w.i32(siteID, wind);
        w.rows32(siteData);
    }
};
struct Move {
    static constexpr int id = Command::CMD_PUBLIC_MOVE;
    Records records;
    int siteID = 0;
    void fields(auto& w) {
        w.records(records);
        w.i32(siteID);
    }
};
struct BombPoint {
    static constexpr int id = Command::CMD_PUBLIC_BOMBPOINT;
    int point_x = 0, point_y = 0;
    int bullet = 0;
    std::vector<std::array<int, 6>> hitArr;  // seat hit, its loss, …
    int senderSiteID = 0;
    void fields(auto& w) {
        w.i32(point_x, point_y, bullet);
        w.rows32(hitArr);
        w.i32(senderSiteID);
    }
};
struct Anger {
    static constexpr int id = Command::SERVER_COMMAND_SYNC_ANGER;
    int value = 0;
    void fields(auto& w) { w.i32(value); }
};
struct UseProp {
    static constexpr int id = Command::CMD_PUBLI_USE_PROP;
    std::uint32_t uid = 0;
    int type = 0;
    void fields(auto& w) { w.i32(uid, type); }
};
struct GameOver {
    static constexpr int id = Command::CMD_GAMEOVER;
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
using LuckyDraw = CardResult<Command::CMD_PUBLIC_LUCKYDRAW>;
using VipLuckyDraw = CardResult<Command::CMD_VIP_LUCKYDRAW>;
using GoodsWon = solvane::GoodsWon<Command::ADD_LUCKYDRAW_GOOD>;
using DropDead = UidMessage<Command::CMD_SERVER_ANT_DROP_DEAD>;
using ChangeWeapon = WeaponChanged<Command::SERVER_BATTLE_PLAYER_SMSG_CHANGEWEAPON>;

}  // namespace fromBattle
}  // namespace solvane
