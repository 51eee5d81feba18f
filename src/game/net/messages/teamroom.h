// Rooms in which a team of up to four gathers before a boss copy. Copy server.
#pragma once
#include <string>
#include <vector>

#include "game/data/records.h"
#include "game/net/wire.h"

namespace solvane {

namespace toCopy {

// Requests that only name a stage, by its cpdtlid.
template <int Id>
struct StageMessage {
    // Makes each alias below a distinct type, although they have the same single field.
    static constexpr int id = Id;
    int cpdtlid = 0;
    void fields(auto& w) { w.i32(cpdtlid); }
};
using RoomList = StageMessage<Command::COPY_CLIENT_ROOMLIST>;
using CreateRoom = StageMessage<Command::COPY_CLIENT_CREATEROOM>;
using QuickMatch = StageMessage<Command::COPY_CLIENT_MATCH>;
using StartGame = StageMessage<Command::COPY_CLIENT_GAME_START>;
using RoomCreated = EmptyMessage<Command::COPY_CLIENT_CREATE_DONE>;
struct JoinRoom {
    static constexpr int id = Command::COPY_CLIENT_JOIN;
    int roomId = 0;
    void fields(auto& w) { w.i32(roomId); }
};
// Sends the stage along with the room's number, unlike `JoinRoom`, which sends the number alone.
struct FindRoom {
    static constexpr int id = Command::COPY_CLIENT_FINDROOM;
    int roomId = 0, cpdtlid = 0;
    void fields(auto& w) { w.i32(roomId, cpdtlid); }
};
struct Ready {
    static constexpr int id = Command::COPY_CLIENT_PLAYERREADY;
    int flag = 0;
    // Sixteen bits here, while the battle server's `Ready` sends its number with `i32`. The
    // messages of the two servers can't stand in for each other.
    void fields(auto& w) { w.i16(flag); }
};
struct CloseSite {
    static constexpr int id = Command::COPY_CLIENT_CLOSESITE;
    int open = 0;  // 1 = open it, 0 = close it
    int siteId = 0;
    // Mixed widths: the flag is short, the seat is not. In the answer, `fromCopy::CloseSite`, both
    // are short.
    void fields(auto& w) {
        w.i16(open);
        w.i32(siteId);
    }
};
using KickPlayer = UidMessage<Command::COPY_CLIENT_KICKPLAYER>;
using LeaveRoom = EmptyMessage<Command::COPY_CLIENT_LEAVE>;
using ChangeClothes = EmptyMessage<Command::COPY_CLIENT_CHANGE_CLOTHES>;
using BackToRoom = EmptyMessage<Command::COPY_CLIENT_BACK_ROOM>;
using UseEnergy = EmptyMessage<Command::COPY_CLIENT_USE_ENERGY>;

}  // namespace toCopy

namespace fromCopy {

struct RoomList {
    static constexpr int id = Command::COPY_SERVER_ROOMLIST;
    struct Row {
        // An unnamed, unscoped enum, so its values convert to `int` by themselves. `state` can
        // stay a plain `int`, which `fields` passes like the other numbers.
        enum { waiting = 0, fighting = 1 };  // values of state
        int roomId = 0;
        std::string roomName, owner;
        int num = 0, total = 0;  // players, seats
        int state = waiting;
        // 3 players on 4 seats give false, 4 on 4 true. The comparison with `>=` also holds if
        // more players than seats are reported, and a row with no seats counts as full.
        bool isFull() const { return num >= total; }
        void fields(auto& w) {
            w.i32(roomId);
            w.str(roomName, owner);
            w.i16(num, total, state);
        }
    };
    std::vector<Row> rooms;
    void fields(auto& w) { w.rows32(rooms); }
};
struct CreateRoom {
    static constexpr int id = Command::COPY_SERVER_CREATEROOM;
    int flag = 0;  // 1 = done
    int roomId = 0;
    std::string roomName;
    // Stays 1 when the room wasn't created, as then it isn't on the wire.
    int size = 1;
    CopyRoomPlayerRecord player;  // who has created it
    std::vector<int> siteArr;     // by seat: 1 open, 0 closed, else taken
    int diff = 0;                 // 2 = hero
    void fields(auto& w) {
        w.i16(flag);
        // Tests the flag that the line before has just read, so that line must come first. A
        // refusal leaves out the room and its creator.
        if (flag == 1) {
            w.i32(roomId);
            w.str(roomName);
            w.i16(size);
            player.fields(w);
        }
        // Outside the condition: seats and difficulty are on the wire after a refusal too. With
        // flag 0 the message is flag, `siteArr`, `diff`. `JoinRoom` differs, as it ends at the
        // flag.
        w.shorts(siteArr);
        w.i16(diff);
    }
};
struct JoinRoom {
    static constexpr int id = Command::COPY_SERVER_JOIN;
    int flag = 0;  // 1 = done, and the rest follows
    int roomId = 0;
    std::string roomName;
    std::vector<CopyRoomPlayerRecord> players;
    std::vector<int> siteArr;  // by seat: 1 open, 0 closed, else taken
    int diff = 0;              // 2 = hero
    void fields(auto& w) {
        w.i16(flag);
        // A refusal consists of the flag alone. Going on would read data that isn't there; the
        // other members keep their defaults.
        if (flag != 1) return;
        w.i32(roomId);
        w.str(roomName);
        w.rows16(players);
        w.shorts(siteArr);
        w.i16(diff);
    }
    // Tells whether this is the answer to a given request. A refusal names no room, so it is taken
    // as the answer to whatever was asked. For a request for room 12, flag 0 gives true, flag 1
    // with room 12 true, and flag 1 with room 15 false.
    bool answers(const toCopy::JoinRoom& asked) const { return flag != 1 || roomId == asked.roomId; }
};
struct QuickMatch {
    static constexpr int id = Command::COPY_SERVER_MATCH;
    int flag = 0;  // 0 = no room
    int roomId = 0;
    void fields(auto& w) {
        w.i16(flag);
        // The number is on the wire even when no room was found, so it must be visited whatever
        // the flag is, and used only after a look at the flag.
        w.i32(roomId);
    }
};
struct FindRoom {
    static constexpr int id = Command::COPY_SERVER_FINDROOM;
    int flag = 0;  // 0 = no such room
    int roomId = 0;
    int status = 0;     // 1 = can't be entered
    int maxPlayer = 0;  // 1 = full
    void fields(auto& w) {
        w.i16(flag);
        w.i32(roomId);
        // Without a room these two aren't sent and stay 0, which reads as "can be entered" and
        // "not full". So `flag` has to be checked before either of them.
        if (flag != 0) w.i16(status, maxPlayer);
    }
};
struct Ready {
    static constexpr int id = Command::COPY_SERVER_PLAYERREADY;
    int flag = 0, site = 0;
    void fields(auto& w) { w.i16(flag, site); }
};
struct CloseSite {
    static constexpr int id = Command::COPY_SERVER_CLOSESITE;
    int flag = 0;  // 1 = open now, 0 = closed
    int site = 0;
    void fields(auto& w) { w.i16(flag, site); }
};
// The answer names the seat, while the request is a `UidMessage`. The receiver has to find the
// player through the seat.
struct KickPlayer {
    static constexpr int id = Command::COPY_SERVER_KICKPLAYER;
    int site = 0;
    void fields(auto& w) { w.i16(site); }
};
struct LeaveRoom {
    static constexpr int id = Command::COPY_SERVER_LEAVE;
    int flag = 0;
    std::uint32_t uid = 0;
    int siteId = 0;
    // The room may have another owner once this player is gone, so the owner's seat comes along
    // with every departure.
    int ownerSite = 0;  // afterwards
    void fields(auto& w) {
        w.i16(flag);
        w.i32(uid);
        w.i16(siteId, ownerSite);
    }
};
// Takes its layout from the record that `JoinRoom` lists in `players`, so a newcomer can be
// handled like those who were there before.
struct OtherJoins : CopyRoomPlayerRecord {
    static constexpr int id = Command::COPY_SERVER_OTHER_JOIN;
};
// The request is empty, so the answer has to say whose clothes changed: by uid and by seat.
struct ChangeClothes {
    static constexpr int id = Command::COPY_SERVER_CHANGE_CLOTHES;
    std::uint32_t uid = 0;
    int site = 0;
    std::string propInfo;  // worn items, JSON
    void fields(auto& w) {
        w.i32(uid);
        w.i16(site);
        w.str(propInfo);
    }
};
struct BackToRoom {
    // The same command number as in `toCopy::BackToRoom`. The number alone doesn't tell request
    // from answer; the namespace, and so the direction, does.
    static constexpr int id = Command::COPY_CLIENT_BACK_ROOM;
    int flag = 0;
    std::vector<CopyRoomPlayerRecord> players;
    std::vector<int> siteArr;  // by seat: 1 open, 0 closed, else taken
    // No branch on `flag`: players and seats are visited whatever it says, unlike in `JoinRoom`.
    void fields(auto& w) {
        w.i16(flag);
        w.rows16(players);
        w.shorts(siteArr);
    }
};
struct UseEnergy {
    // Shared with the request `toCopy::UseEnergy`, which is empty, while this one has a seat and
    // an amount.
    static constexpr int id = Command::COPY_CLIENT_USE_ENERGY;
    int siteId = 0;
    int energy = 0;  // what that player has now
    void fields(auto& w) {
        w.i16(siteId);
        w.i32(energy);
    }
};
struct StartGame {
    static constexpr int id = Command::COPY_SERVER_GAME_START;
    // Just what changes for the fight. Name and clothes aren't in it and must come from the room's
    // player records, found by `uid` or `site`.
    struct Player {
        std::uint32_t uid = 0;
        int site = 0, hp = 0;
        void fields(auto& w) {
            w.i32(uid);
            w.i16(site);
            w.i32(hp);
        }
    };
    std::vector<Player> playerInfoArr;
    void fields(auto& w) { w.rows16(playerInfoArr); }
};

}  // namespace fromCopy
}  // namespace solvane
