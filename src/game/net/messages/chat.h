// What players say to each other, what the server tells all, who is online, and invitations. Game server.
#pragma once
#include <string>
#include <vector>

#include "game/net/wire.h"

namespace solvane {

namespace toGame {

struct ChatToFriend {
    static constexpr int id = 1002;
    int friendId = 0;
    int type = 1;
    std::string text;
    void fields(auto& w) {
        w.i32(friendId, type);
        w.str(text);
    }
};
struct LoudSpeaker {
    static constexpr int id = 1007;
    enum { world = 0, room = 3 };
    int type = world;
    std::string text;
    int onlyID = 0;
    void fields(auto& w) {
        w.i32(type);
        w.str(text);
        w.i32(onlyID);
    }
};
struct ChatToUnion {
    static constexpr int id = 1008;
    std::string text;
    void fields(auto& w) { w.str(text); }
};
using OnlinePlayers = EmptyMessage<1009>;
struct InviteToFight {
    static constexpr int id = 1010;
    int mid = 0;  // who is invited
    int roomId = 0, pkType = 0, serverId = 0;
    std::string password;
    void fields(auto& w) {
        w.i32(mid, roomId, pkType, serverId);
        w.str(password);
    }
};
using RefuseInvitation = UidMessage<1011>;
using AcceptInvitation = UidMessage<1012>;
using PlayersWithoutUnion = EmptyMessage<1016>;

}  // namespace toGame

namespace fromGame {

// A broadcast of the server; `type` says what it tells.
struct SystemMessage {
    static constexpr int id = 1001;
    int type = 0;
    std::string name;   // of the player it is about
    std::string item;   // "typeID|frameID"
    std::string place;  // type 1: a code
    int mid = 0;
    std::string unused;
    int firstCopyKill = 0, copyID = 0, copyDif = 0;
    std::string unionName;
    int ranking = 0, level = 0, min = 0, multi = 0;
    std::string actName;
    std::string str;  // type 6 the text, type 7 a union's news: a code and its values, joined by "|"
    void fields(auto& w) {
        w.i32(type);
        switch (type) {
            case 1:
                w.str(name, item, place), w.i32(mid);
                break;
            case 2:
                w.str(unused), w.i32(firstCopyKill, copyID, copyDif), w.str(unionName);
                break;
            case 3:
                w.str(name), w.i32(ranking, mid);
                break;
            case 4:
                w.str(name, item), w.i32(level, min);
                break;
            case 5:
                w.str(name, item), w.i32(level, mid);
                break;
            case 6:
            case 7:
                w.str(str);
                break;
            case 8:
                w.str(name), w.i32(mid), w.i8(multi), w.str(actName);
                break;
            case 9:
            case 12:
                w.str(name, item);
                break;
            case 10:
            case 11:
                w.str(item);
                break;
        }
    }
    // Not on the wire: the item by numbers and by name, when there is one. `place` and `str` come as players read them.
    int typeID = 0, frameID = 0;
    std::string propName;
};

struct ChatToFriend {
    static constexpr int id = 1002;
    int userId = 0;  // who says it
    int type = 0;
    std::string text, name;
    void fields(auto& w) {
        w.i32(userId, type);
        w.str(text, name);
    }
};
struct ChatToUnion {
    static constexpr int id = 1009;
    int userId = 0;
    std::string name, text;
    void fields(auto& w) {
        w.i32(userId);
        w.str(name, text);
    }
};
struct LoudSpeaker {
    static constexpr int id = 1026;
    int userId = 0;
    int type = 0;  // 3 = to the room, else to all
    int onlyId = 0;
    std::string name, text;
    void fields(auto& w) {
        w.i32(userId, type, onlyId);
        w.str(name, text);
    }
};

struct OnlinePlayer {
    int uid = 0;
    std::string name;
    int level = 0, invited = 0;
    int marryState = 0;  // 1 married, 2 engaged, 3 single
    void fields(auto& w) {
        w.i32(uid);
        w.str(name);
        w.i32(level, invited, marryState);
    }
};
// Some of the players; OnlinePlayersEnd follows. Callbacks listen to that one.
struct OnlinePlayers {
    static constexpr int id = 1013;
    std::vector<OnlinePlayer> players;
    void fields(auto& w) { w.rows32(players); }
};
struct OnlinePlayersEnd {
    static constexpr int id = 1022;
    void fields(auto&) {}
    // Not on the wire: all players that came before it.
    std::vector<OnlinePlayer> players;
};

struct InvitedToFight {
    static constexpr int id = 1017;
    int mid = 0;  // who invites
    int roomId = 0, pkType = 0, serverId = 0;
    std::string name, password;
    void fields(auto& w) {
        w.i32(mid, roomId, pkType, serverId);
        w.str(name, password);
    }
};

struct PlayersWithoutUnion {
    static constexpr int id = 1023;
    // EventCenter::SocketEvent() tells the rows under this name, to whoever hasn't asked himself.
    static constexpr const char* event = "OnlineFriendList";
    struct Row {
        int uid = 0;
        std::string name;
        int level = 0, power = 0, unused = 0;
        void fields(auto& w) {
            w.i32(uid);
            w.str(name);
            w.i32(level, power, unused);
        }
    };
    std::vector<Row> players;
    void fields(auto& w) { w.rows32(players); }
};
using PlayersWithoutUnionEnd = EmptyMessage<1024>;

}  // namespace fromGame
}  // namespace solvane
