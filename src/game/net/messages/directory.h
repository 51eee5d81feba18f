// The servers' directory, where the player is, energy, VIP and the exchange center. Game server.
#pragma once
#include <vector>

#include "game/data/allroomdata.h"
#include "game/net/messages/goods.h"

namespace solvane {

namespace toGame {

using ServerList = UidMessage<Command::CLIENT_REQUEST_SERVER_LIST>;

// The order in which `fields` names the members is their order on the wire, so reordering that
// call changes the message, while reordering the declarations doesn't.
struct AllocateServer {
    static constexpr int id = Command::CLIENT_REQUEST_ALLOCATE_SERVER;
    std::uint32_t uid = 0;
    int level = 0;
    int type = 0;  // ServerManager::BATTLE …
    void fields(auto& w) { w.i32(uid, level, type); }
};
// Carries no uid, unlike the other requests here that have fields.
struct ScreenPlace {
    static constexpr int id = Command::CLIENT_COMMADN_UPDATE_SITUATION;
    int place = 0;
    void fields(auto& w) { w.i32(place); }
};
using Energy = UidMessage<Command::CLIENT_COMMAND_GETENERGY>;
using ConsumeEnergy = UidMessage<Command::CLIENT_COMMAND_CONSUMEENERGY>;

// Request and answer share one command number, so only the direction, toGame or fromGame, tells
// which layout applies.
struct Exchange {
    static constexpr int id = Command::CMD_EXCHANGE_PROP;
    struct Row {
        int onlyID = 0, count = 0;
        void fields(auto& w) { w.i32(onlyID, count); }
    };
    std::uint32_t uid = 0;
    int propid = 0;
    std::vector<Row> given;
    void fields(auto& w) {
        w.i32(uid, propid);
        w.rows32(given);
    }
};

// `uid` comes first and `who` second. The answer is matched by `who` alone, so that one must be
// set to the player asked about.
struct VipLevel {
    static constexpr int id = Command::CMD_CLIENT_KNOW_SOMEONE_VIP;
    std::uint32_t uid = 0, who = 0;
    void fields(auto& w) { w.i32(uid, who); }
};
// One layout for two commands. Each `Id` makes a type of its own, so the two requests can't be
// mixed up although their fields are equal.
template <int Id>
struct AboutVipLevel {
    static constexpr int id = Id;
    std::uint32_t uid = 0;
    int level = 0;
    void fields(auto& w) { w.i32(uid, level); }
};
using VipView = AboutVipLevel<Command::CMD_CLIENT_VIPVIEW_INFO>;
using VipGifts = AboutVipLevel<Command::CMD_CLIENT_REWARD_VIP_GIFTS>;
using AutoFightTimes = UidMessage<Command::CMD_CLIENT_AUTOFIGHT_TIMES>;
using UseAutoFight = UidMessage<Command::CMD_CLIENT_USE_AUTOFIGHT>;

}  // namespace toGame

namespace fromGame {

struct ServerList {
    static constexpr int id = Command::SERVER_RESPONSE_SERVER_LIST;
    int unused = 0;
    std::vector<ServerData> servers;
    void fields(auto& w) {
        // Has to stay although nobody needs the value: without it the list would be read from the
        // wrong position.
        w.i32(unused);
        w.rows32(servers);
    }
};
struct AllocateServer {
    static constexpr int id = Command::SERVER_RESPONSE_ALLOCATE_SERVER;
    int unused = 0, svid = 0;
    void fields(auto& w) { w.i32(unused, svid); }
};

template <int Id>
struct EnergyValue {
    static constexpr int id = Id;
    std::uint32_t uid = 0;
    int type = 0;  // ConsumeEnergy: −1 = too little, nothing was spent
    int energy = 0;
    void fields(auto& w) {
        w.i32(uid);
        // Both numbers take 16 bits on the wire though they are held as int, so a value beyond
        // that range doesn't survive the trip.
        w.i16(type, energy);
    }
};
using Energy = EnergyValue<Command::SERVER_COMMAND_GETENERGY>;
using ConsumeEnergy = EnergyValue<Command::SERVER_COMMAND_CONSUMEENERGY>;

struct Exchange {
    static constexpr int id = Command::CMD_EXCHANGE_PROP;
    int unused = 0;
    int ret = 0;  // 0 = refused
    GoodsRecord goods;
    void fields(auto& w) {
        w.i32(unused);
        w.i16(ret);
        // `ret` must be handled before this test, as it decides whether an item follows. Here 0 is
        // the refusal, while in Purchase 0 means done. After a refusal `goods` keeps its defaults.
        if (ret != 0) goods.fields(w);
    }
};

struct VipLevel {
    static constexpr int id = Command::CMD_SERVER_KNOW_SOMEONE_VIP;
    std::uint32_t self = 0, who = 0;
    int level = 0;
    void fields(auto& w) { w.i32(self, who, level); }
    // With questions about players 7 and 9 open, an answer with `who` 9 fits only the second.
    // `self` isn't compared.
    bool answers(const toGame::VipLevel& asked) const { return who == asked.who; }
};
struct VipView {
    static constexpr int id = Command::CMD_SERVER_VIPVIEW_INFO;
    struct Gift {
        int typeID = 0, frameID = 0, count = 0;
        void fields(auto& w) { w.i32(typeID, frameID, count); }
        // Gifts are equal only when type, frame and count all agree: the same item in another
        // count is a different gift.
        bool operator==(const Gift&) const = default;
    };
    std::uint32_t uid = 0;
    int vipLevel = 0;
    std::uint32_t kestuCoin = 0;  // counted towards VIP so far
    int nextLevel = 0, nextLevelCoin = 0;
    int request_level = 0;
    int isReward = 0;  // not 0 = its gifts can be taken
    int failreason = 0;
    std::vector<Gift> giftArr;
    void fields(auto& w) {
        w.i32(uid, vipLevel, kestuCoin, nextLevel, nextLevelCoin, request_level, isReward, failreason);
        w.rows32(giftArr);
    }
};
struct VipGifts {
    static constexpr int id = Command::CMD_SERVER_REWARD_VIP_GIFTS;
    std::uint32_t uid = 0;
    int flag = 0;  // 0 = refused
    std::vector<int> giftArr;
    void fields(auto& w) {
        w.i32(uid, flag);
        // The gifts are plain numbers here, not Gift rows as in VipView. With `flag` 0 no list
        // follows, not even an empty one.
        if (flag != 0) w.rows32(giftArr);
    }
};
template <int Id>
struct AutoFights {
    static constexpr int id = Id;
    std::uint32_t uid = 0;
    int todayCount = 0;  // free ones left today
    void fields(auto& w) { w.i32(uid, todayCount); }
    // The count doubles as the refusal mark: −1 is refused, while 0 is a valid answer with no free
    // fights left. Check this before showing or adding up `todayCount`.
    bool isRefused() const { return todayCount == -1; }
};
using AutoFightTimes = AutoFights<Command::CMD_SERVER_AUTOFIGHT_TIMES>;
using UseAutoFight = AutoFights<Command::CMD_SERVER_USE_AUTOFIGHT>;

}  // namespace fromGame
}  // namespace solvane
