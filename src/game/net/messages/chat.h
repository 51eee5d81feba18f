// What players say to each other, what the server tells all, who is online, and invitations. Game server.
#pragma once
#include <string>
#include <vector>

#include "game/net/wire.h"

namespace solvane {

namespace toGame {

struct ChatToFriend {
    static constexpr int id = Command::CLIENT_COMMAND_CHAT_TO_FRIEND;
    std::uint32_t friendId = 0;
    int type = 1;
    std::string text;
    void fields(auto& w) {
        w.i32(friendId, type);
        w.str(text);
    }
};
struct LoudSpeaker {
    static constexpr int id = Command::CLIENT_COMMAND_LOUDSPEAKER;
    enum { world = 0, room = 3 };
    int type = world;
    std::string text;
    int onlyID = 0;
    void fields(auto& w) {
        w.i32(type);
        w.str(text);
        w.i32(onlyID);
    }
    std::uint32_t speaker = 0;  // not on the wire
};
struct ChatToUnion {
    static constexpr int id = Command::CLIENT_COMMAND_UNIONTALK;
    std::string text;
    void fields(auto& w) { w.str(text); }
};
using OnlinePlayers = EmptyMessage<Command::CLIENT_COMMAND_INVITE_LIST_REQUEST>;
struct InviteToFight {
    static constexpr int id = Command::CLIENT_COMMAND_INVITE_PLAYER;
    std::uint32_t mid = 0;  // who is invited
    int roomId = 0, pkType = 0, serverId = 0;
    std::string password;
    void fields(auto& w) {
        w.i32(mid, roomId, pkType, serverId);
        w.str(password);
    }
};
using RefuseInvitation = UidMessage<Command::CLIENT_COMMAND_INVITE_RESPONE_REJECT>;
using AcceptInvitation = UidMessage<Command::CLIENT_COMMAND_INVITE_RESPONE_AGREE>;
using PlayersWithoutUnion = EmptyMessage<Command::CLIENT_COMMAND_INVITE_UNION>;

}  // namespace toGame

namespace fromGame {

// A broadcast of the server; `type` says what it tells.
struct SystemMessage {
    static constexpr int id = Command::SERVER_COMMAND_SYSTEM_MSG;
    int type = 0;
    std::string name;   // of the player it is about
    std::string item;   // "typeID|frameID"
    std::string place;  // type 1: a code
    std::uint32_t mid = 0;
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
    static constexpr int id = Command::SERVER_COMMAND_CHAT_TO_FRIEND;
    std::uint32_t userId = 0;  // who says it
    int type = 0;
    std::string text, name;
    void fields(auto& w) {
        w.i32(userId, type);
        w.str(text, name);
    }
};
struct ChatToUnion {
    static constexpr int id = Command::SERVER_COMMAND_UNIONTALK;
    std::uint32_t userId = 0;
    std::string name, text;
    void fields(auto& w) {
        w.i32(userId);
        w.str(name, text);
    }
};
struct LoudSpeaker {
    static constexpr int id = Command::SERVER_COMMAND_LOUDSPEAKER;
    std::uint32_t userId = 0;
    int type = 0;  // 3 = to the room, else to all
    int onlyId = 0;
    std::string name, text;
    void fields(auto& w) {
        w.i32(userId, type, onlyId);
        w.str(name, text);
    }
    // The speaker's own line comes back to him. Its text may have been changed.
    bool answers(const toGame::LoudSpeaker& said) const {
        return userId == said.speaker && type != toGame::LoudSpeaker::room;
    }
};

struct OnlinePlayer {
    std::uint32_t uid = 0;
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
    static constexpr int id = Command::SERVER_RESPONE_REQUEST_INVITE_LIST;
    std::vector<OnlinePlayer> players;
    void fields(auto& w) { w.rows32(players); }
};
struct OnlinePlayersEnd {
    static constexpr int id = Command::SERVER_COMMAND_READ_FRIENDLIST_OVER;
    void fields(auto&) {}
    // Not on the wire: all players that came before it.
    std::vector<OnlinePlayer> friendsArr;
};

struct InvitedToFight {
    static constexpr int id = Command::SERVER_COMMAND_INVITE_PALYER;
    std::uint32_t mid = 0;  // who invites
    int roomId = 0, pkType = 0, serverId = 0;
    std::string name, password;
    void fields(auto& w) {
        w.i32(mid, roomId, pkType, serverId);
        w.str(name, password);
    }
};

struct PlayersWithoutUnion {
    static constexpr int id = Command::SERVER_REQUEST_INVITE_UNION_LIST;
    struct Row {
        std::uint32_t uid = 0;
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
using PlayersWithoutUnionEnd = EmptyMessage<Command::SERVER_REQUEST_INVITE_UNION_LIST_END>;

}  // namespace fromGame
}  // namespace solvane
