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
    // Four pairs, however many ants take part: the size is fixed by the array and no count is
    // passed, so both ends must agree on it.
    std::array<std::array<int, 2>, 4> born{};  // x, y
    void fields(auto& w) {
        w.i32(mapID);
        w.str(mapURL, musicURL);
        w.i32(mapType);
        // The reference matters: with a plain `auto` the numbers read would land in a copy and
        // `born` would stay zero. The wire has x and y of the first place, then of the second,
        // eight numbers in all.
        for (auto& [x, y] : born) w.i32(x, y);
    }
};

// A room, and the player's place in it.
struct RoomEntryRecord {
    // This record has no `id`, as it isn't a message by itself. `EnterRoom` derives from it and
    // adds the number.
    int roomid = 0, siteID = 0, team = 0, isHouseOwner = 0, pk_type = 0, pk_mode = 0;
    std::vector<int> siteStatusArr;  // by seat
    int mapID = 0;
    std::string password;
    void fields(auto& w) {
        w.i32(roomid, siteID, team, isHouseOwner, pk_type, pk_mode);
        w.rows32(siteStatusArr);
        // Comes after a list of varying length, so it has no fixed offset. It can be reached only
        // by going through `siteStatusArr` first.
        w.i32(mapID);
        w.str(password);
    }
};

namespace toBattle {

struct RoomList {
    static constexpr int id = Command::CLIENT_COMMAND_GETFIHGTLIST;
    int type = 0;  // 0 = all
    void fields(auto& w) { w.i32(type); }
};
struct QuickJoin {
    static constexpr int id = Command::CLIENT_COMMAND_QUICK_JOIN_GAME;
    int pk_type = 0;
    void fields(auto& w) { w.i32(pk_type); }
};
// Here the password goes before the numbers, while in `SeekRoom` it goes after the room's number.
// The two layouts can't be exchanged.
struct CreateRoom {
    static constexpr int id = Command::CLIENT_CREATE_BTROOM;
    std::string password;  // "" = open
    int pk_type = 0, pk_mode = 0;
    void fields(auto& w) {
        w.str(password);
        w.i32(pk_type, pk_mode);
    }
};
struct SeekRoom {
    static constexpr int id = Command::CLIENT_COMMAND_SEARCH_ROOM;
    int roomid = 0;
    std::string password;
    void fields(auto& w) {
        w.i32(roomid);
        w.str(password);
    }
};
struct Ready {
    static constexpr int id = Command::CLIENT_COMMAND_USER_READY;
    int ready = 0;
    void fields(auto& w) { w.i32(ready); }
};
using ChangeRoom = EmptyMessage<Command::CLIENT_COMMAND_CHANGE_ROOM>;
using ChangeClothes = UidMessage<Command::CLIENT_COMMAND_CHANGE_EQUIP>;
// Names no sender. The message that comes back, `fromBattle::Chat`, has a `uid` in front of the
// text, and `Face` differs between the directions in the same way.
struct Chat {
    static constexpr int id = Command::CMD_SEND_CHAT;
    std::string chat;
    void fields(auto& w) { w.str(chat); }
};
struct Face {
    static constexpr int id = Command::CMD_SEND_EXPRESSION;
    int type = 0;  // 1 … 26
    void fields(auto& w) { w.i32(type); }
};
struct BuyPayProp {
    static constexpr int id = Command::CLIENT_SEND_BUY_PROP;
    int propID = 0;
    void fields(auto& w) { w.i32(propID); }
};
struct CancelPayProp {
    static constexpr int id = Command::CLIENT_CANCEL_BUY_PROP;
    int propID = 0;
    void fields(auto& w) { w.i32(propID); }
};
using DelayTest = EmptyMessage<Command::CLIENT_COMMAND_NET_DELAY>;
// `DelayTest` is empty in both directions and so carries no time. The figure is reported
// separately, in this message.
struct Delay {
    static constexpr int id = Command::CLIENT_COMMAND_UPDATE_NET_DELAY;
    int milliseconds = 0;
    void fields(auto& w) { w.i32(milliseconds); }
};
// The client sends its percentage alone; in the server's message of the same name a seat goes
// before it, to tell whose progress it is.
struct MapProgress {
    static constexpr int id = Command::CLIENT_MAP_PROGRESS;
    int percent = 0;
    void fields(auto& w) { w.i32(percent); }
};
using MapLoaded = EmptyMessage<Command::CMD_LAOD_COMPELELT>;

}  // namespace toBattle

namespace fromBattle {

struct RoomList {
    static constexpr int id = Command::SERVER_COMMAND_GETFIGHTLIST;
    struct Row {
        int roomId = 0;
        // Keeps the place of a number between the room's id and its name. Leaving it out of
        // `fields` would shift the rest of this row and all later rows.
        int unused = 0;
        std::string roomName;
        int mode = 0, type = 0;
        int currentPlayer = 0, maxPlayer = 0;
        int isFight = 0, isJoin = 0;
        std::string password;
        // The row has no lock flag of its own, so the lock is derived from the password: "" gives
        // false, any other text true.
        bool isLock() const { return !password.empty(); }
        void fields(auto& w) {
            w.i32(roomId, unused);
            w.str(roomName);
            // Six numbers of the same type in a row: if two of them change places, it still
            // compiles and the list shows wrong values. `mode` goes before `type` here, whereas
            // `RoomEntryRecord` has `pk_type` before `pk_mode`.
            w.i32(mode, type, currentPlayer, maxPlayer, isFight, isJoin);
            w.str(password);
        }
    };
    std::vector<Row> roomArr;
    void fields(auto& w) { w.rows32(roomArr); }
};

// The player's own entry.
struct EnterRoom : RoomEntryRecord {
    // `fields` is inherited, so the wire layout of this message is changed in `RoomEntryRecord`.
    static constexpr int id = Command::SERVER_COMMAND_RESPONSE_ENTER_ROOM;
};
// Lists its members itself, because the messages that fill a `BattleRoomPlayerRecord` carry
// different parts of it. What isn't listed keeps the value it had when the record was made.
struct PlayerComes : BattleRoomPlayerRecord {
    static constexpr int id = Command::CMD_PUBLIC_COMEON;
    void fields(auto& w) {
        w.i32(mid, siteID, team, ready, isHouseOwner);
        w.str(charInfo, propInfo);
        w.i32(exp, fail, win, delay);
    }
};
struct RobotComes : BattleRoomPlayerRecord {
    static constexpr int id = Command::SERVER_COMMAND_ENTER_ROBOT_MODE;
    void fields(auto& w) {
        w.i32(mid, siteID, team, ready, isHouseOwner);
        w.str(charInfo, propInfo);
        // Ends earlier than `PlayerComes`: `win` and `delay` aren't sent for a robot and keep
        // their initial values. Visiting them here would read beyond this message's data.
        w.i32(exp, fail);
    }
};
using PlayerLeaves = UidMessage<Command::SERVER_COMMAND_BROADCAST_USER_LEAVE_ROOM>;
// Names the player by seat, while `PlayerLeaves` and `RoomOwner` name one by uid. A receiver needs
// both keys to keep its room up to date.
struct PlayerReady {
    static constexpr int id = Command::SERVER_COMMAND_BROADCAST_USER_READY;
    int siteID = 0, ready = 0;
    void fields(auto& w) { w.i32(siteID, ready); }
};
using RoomOwner = UidMessage<Command::SERVER_COMMAND_PUBLIC_HOUSEOWNER>;  // the new one
// Carries the seat and the worn items, nothing else of the player, so the other data of that seat
// has to be kept from the message that brought the player in.
struct SyncBody {
    static constexpr int id = Command::SERVER_COMMAND_BROADCAST_SYNC_BODY;
    int siteID = 0;
    std::string propInfo;  // worn items, JSON
    void fields(auto& w) {
        w.i32(siteID);
        w.str(propInfo);
    }
};
struct Chat {
    static constexpr int id = Command::CMD_RECV_CHAT;
    std::uint32_t uid = 0;
    std::string chat;
    void fields(auto& w) {
        w.i32(uid);
        w.str(chat);
    }
};
struct Face {
    static constexpr int id = Command::CMD_RECV_EXPRESSION;
    std::uint32_t uid = 0;
    int type = 0;
    void fields(auto& w) { w.i32(uid, type); }
};
struct BuyPayProp {
    static constexpr int id = Command::CMD_RECV_BUY_PROP;
    int propID = 0;
    int type = 0;
    void fields(auto& w) { w.i32(propID, type); }
    // Only 1 is a refusal. With `type` 0 or 2 this returns false, so a new failure number would
    // count as success until it is added here.
    bool isRefused() const { return type == 1; }
};
// Has the layout of `MapStart`, which the robot fight's start message derives from too. A change
// to that base alters both ways of starting a fight.
struct AllReady : MapStart {
    static constexpr int id = Command::SERVER_COMMAND_BROADCAST_GAME_READY_GO;
};
struct MapProgress {
    static constexpr int id = Command::SERVER_MAP_PROGRESS;
    int siteID = 0, percent = 0;
    void fields(auto& w) { w.i32(siteID, percent); }
};
struct MapTimeout {
    static constexpr int id = Command::CMD_LOADMAP_OVERTIME;
    std::uint32_t uid = 0;
    int err = 0;  // who has not loaded in time
    void fields(auto& w) { w.i32(uid, err); }
};
// One number for several failures of entering a room; 4 and 7 mean the same to the player.
// `NoSuchRoom` is a message of its own, with no code.
struct FindRoomError {
    static constexpr int id = Command::SERVER_COMMAND_FIND_ROOM_ERROR;
    int code = 0;  // 1 fight has begun, 2 full, 4 and 7 wrong password
    void fields(auto& w) { w.i32(code); }
};
using NoSuchRoom = EmptyMessage<Command::SERVER_COMMAND_EMPTY_ROOM>;
using ChangeRoomError = EmptyMessage<Command::SERVER_COMMAND_CHANGE_ROOM_ERROR>;  // no other room now
using ChangeRoomTooFast = EmptyMessage<Command::SERVER_COMMAND_2V2_CHANGEROOM_FAST>;
using DelayTest = EmptyMessage<Command::SERVER_COMMAND_NET_DELAY>;

}  // namespace fromBattle
}  // namespace solvane
