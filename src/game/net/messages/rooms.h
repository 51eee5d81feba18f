// The battle lobby and its rooms, until the fight starts. Battle server.
//
// Seats are numbered 0 … 3; 0 and 1 are team 0. pk_type: 0 one against one, 1 two against two. pk_mode: 0 a room whose
// opponents are found by the server, 1 a free room.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "game/data/records.h"
#include "game/net/wire.h"

namespace solvane {

// The map of a fight, and where its ants are born.
struct MapStart {
    int mapID = 0;
    std::string mapURL, musicURL;
    int mapType = 0;
    std::array<std::array<int, 2>, 4> born{};  // x, y
    void fields(auto& w) {
        w.i32(mapID);
        w.str(mapURL, musicURL);
        w.i32(mapType);
        for (auto& [x, y] : born) w.i32(x, y);
    }
};

namespace toBattle {

struct RoomList {
    static constexpr int id = 3007;
    int type = 0;  // 0 = all
    void fields(auto& w) { w.i32(type); }
};
struct QuickJoin {
    static constexpr int id = 6;
    int pk_type = 0;
    void fields(auto& w) { w.i32(pk_type); }
};
struct CreateRoom {
    static constexpr int id = 3008;
    std::string password;  // "" = open
    int pk_type = 0, pk_mode = 0;
    void fields(auto& w) {
        w.str(password);
        w.i32(pk_type, pk_mode);
    }
};
struct SeekRoom {
    static constexpr int id = 13;
    int roomid = 0;
    std::string password;
    void fields(auto& w) {
        w.i32(roomid);
        w.str(password);
    }
};
struct Ready {
    static constexpr int id = 7;
    int ready = 0;
    void fields(auto& w) { w.i32(ready); }
};
using ChangeRoom = EmptyMessage<31>;
using ChangeClothes = UidMessage<1206>;
struct Chat {
    static constexpr int id = 3;
    std::string chat;
    void fields(auto& w) { w.str(chat); }
};
struct Face {
    static constexpr int id = 4;
    int type = 0;  // 1 … 26
    void fields(auto& w) { w.i32(type); }
};
struct BuyPayProp {
    static constexpr int id = 29;
    int propID = 0;
    void fields(auto& w) { w.i32(propID); }
};
struct CancelPayProp {
    static constexpr int id = 30;
    int propID = 0;
    void fields(auto& w) { w.i32(propID); }
};
using DelayTest = EmptyMessage<37>;
struct Delay {
    static constexpr int id = 38;
    int milliseconds = 0;
    void fields(auto& w) { w.i32(milliseconds); }
};
struct MapProgress {
    static constexpr int id = 34;
    int percent = 0;
    void fields(auto& w) { w.i32(percent); }
};
using MapLoaded = EmptyMessage<1001>;

}  // namespace toBattle

namespace fromBattle {

struct RoomList {
    static constexpr int id = 3007;
    struct Row {
        int roomid = 0;
        int unused = 0;
        std::string name;
        int pk_mode = 0, pk_type = 0;
        int players = 0, seats = 0;
        int fighting = 0, joinable = 0;
        std::string password;  // "" = open
        void fields(auto& w) {
            w.i32(roomid, unused);
            w.str(name);
            w.i32(pk_mode, pk_type, players, seats, fighting, joinable);
            w.str(password);
        }
    };
    std::vector<Row> rooms;
    void fields(auto& w) { w.rows32(rooms); }
};

// The player's own entry.
struct EnterRoom {
    static constexpr int id = 5;
    int roomid = 0, siteID = 0, team = 0, isHouseOwner = 0, pk_type = 0, pk_mode = 0;
    std::vector<int> siteStatusArr;  // by seat
    int mapID = 0;
    std::string password;
    void fields(auto& w) {
        w.i32(roomid, siteID, team, isHouseOwner, pk_type, pk_mode);
        w.rows32(siteStatusArr);
        w.i32(mapID);
        w.str(password);
    }
};
struct PlayerComes : BattleRoomPlayerRecord {
    static constexpr int id = 6;
    void fields(auto& w) {
        w.i32(mid, siteID, team, ready, isHouseOwner);
        w.str(charInfo, propInfo);
        w.i32(exp, fail, win, delay);
    }
};
struct RobotComes : BattleRoomPlayerRecord {
    static constexpr int id = 38;
    void fields(auto& w) {
        w.i32(mid, siteID, team, ready, isHouseOwner);
        w.str(charInfo, propInfo);
        w.i32(exp, fail);
    }
};
using PlayerLeaves = UidMessage<7>;
struct PlayerReady {
    static constexpr int id = 8;
    int siteID = 0, ready = 0;
    void fields(auto& w) { w.i32(siteID, ready); }
};
using RoomOwner = UidMessage<9>;  // the new one
struct SyncBody {
    static constexpr int id = 1001;
    int siteID = 0;
    std::string propInfo;  // worn items, JSON
    void fields(auto& w) {
        w.i32(siteID);
        w.str(propInfo);
    }
};
struct Chat {
    static constexpr int id = 3;
    int uid = 0;
    std::string chat;
    void fields(auto& w) {
        w.i32(uid);
        w.str(chat);
    }
};
struct Face {
    static constexpr int id = 4;
    int uid = 0, type = 0;
    void fields(auto& w) { w.i32(uid, type); }
};
struct BuyPayProp {
    static constexpr int id = 1019;
    int propID = 0;
    int type = 0;  // 1 = refused
    void fields(auto& w) { w.i32(propID, type); }
};
struct AllReady : MapStart {
    static constexpr int id = 24;
};
struct MapProgress {
    static constexpr int id = 30;
    int siteID = 0, percent = 0;
    void fields(auto& w) { w.i32(siteID, percent); }
};
struct MapTimeout {
    static constexpr int id = 1017;
    int uid = 0, err = 0;  // who has not loaded in time
    void fields(auto& w) { w.i32(uid, err); }
};
struct FindRoomError {
    static constexpr int id = 12;
    int code = 0;  // 1 fight has begun, 2 full, 4 and 7 wrong password
    void fields(auto& w) { w.i32(code); }
};
using NoSuchRoom = EmptyMessage<3000>;
using ChangeRoomError = EmptyMessage<27>;  // no other room now
using ChangeRoomTooFast = EmptyMessage<1201>;
using DelayTest = EmptyMessage<32>;

}  // namespace fromBattle
}  // namespace solvane
