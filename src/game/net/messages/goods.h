// Items: what a player owns and wears, buys, sells, uses and forges. Game server.
//
// In all messages: toX is what the client sends to a server X, fromX what it hears; one command has one name.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "game/data/records.h"
#include "game/net/wire.h"

namespace solvane {

// What a purchase has cost.
struct Cost {
    int gameGold = 0, freeGold = 0, kestuCoin = 0, aucteCoin = 0, contribute = 0;
    void fields(auto& w) { w.i32(gameGold, freeGold, kestuCoin, aucteCoin, contribute); }
};

// Places where an item is worn, in the order of BodyGoods.
constexpr std::array<const char*, 13> bodySlots = {"coat",      "shoes",  "glasses",    "leftring", "rightleft",
                                                   "necklace",  "hat",    "glove",      "wing",     "chatframe",
                                                   "dbexpcard", "weapon", "weddingring"};

namespace toGame {

using AllGoods = UidMessage<Command::CLIENT_COMMAND_GETALLGOODS>;
using BodyGoods = UidMessage<Command::CLIENT_COMMAND_GETBODYGOODS>;

struct WearGoods {
    static constexpr int id = Command::CLIENT_COMMAND_SETMEMBODY;
    std::uint32_t uid = 0;
    std::string position;  // a slot by name
    int wear = 0;          // 0 = take off
    int onlyID = 0;
    void fields(auto& w) {
        w.i32(uid);
        w.str(position);
        w.i16(wear);
        w.i32(onlyID);
    }
};

struct SellGoods {
    static constexpr int id = Command::CLIENT_COMMAND_SELLGOODS;
    std::uint32_t uid = 0;
    int onlyID = 0, count = 0;
    void fields(auto& w) {
        w.i32(uid, onlyID);
        w.i16(count);
    }
};

struct Buy {
    static constexpr int id = Command::CLIENT_COMMAND_TOBUY;
    struct Row {
        int currency = 0;  // 1 game gold, 3 paid coin, 5 union contribution
        int typeID = 0, frameID = 0, days = 0, count = 0;
        std::string tag;
        void fields(auto& w) {
            w.i32(currency, typeID, frameID, days, count);
            w.str(tag);
        }
    };
    std::uint32_t uid = 0;
    int type = 0;  // 0 a purchase, 1 by cart or contribution, 2 VIP goods
    std::vector<Row> props;
    void fields(auto& w) {
        w.i32(uid);
        w.i16(type);
        w.rows16(props);
    }
};

struct UseGoods {
    static constexpr int id = Command::CLIENT_COMMAND_USEGOODS;
    std::uint32_t uid = 0;
    int onlyID = 0;
    void fields(auto& w) { w.i32(uid, onlyID); }
};

struct Renew {
    static constexpr int id = Command::CLIENT_COMMAND_RENEW;
    struct Row {
        int onlyID = 0, currency = 0, days = 0;
        void fields(auto& w) { w.i32(onlyID, currency, days); }
    };
    std::uint32_t uid = 0;
    std::vector<Row> props;
    void fields(auto& w) {
        w.i32(uid);
        w.rows16(props);
    }
};

// Stones that an item is forged with.
struct Stones {
    int onlyID = 0, count = 0;
    void fields(auto& w) {
        w.i32(onlyID);
        w.i16(count);
    }
};
struct Strengthen {
    static constexpr int id = Command::CLIENT_COMMAND_TOSTRENTHEN;
    std::uint32_t uid = 0;
    int onlyID = 0;
    std::vector<Stones> stones;
    void fields(auto& w) {
        w.i32(uid, onlyID);
        w.rows16(stones);
    }
};
struct Transfer {
    static constexpr int id = Command::CLIENT_COMMAND_TOTRANSFER;
    std::uint32_t uid = 0;
    int fromOnlyID = 0, toOnlyID = 0;
    std::vector<Stones> stones;  // none = paid with paid coins
    void fields(auto& w) {
        w.i32(uid, fromOnlyID, toOnlyID);
        w.rows16(stones);
    }
};

template <int Id>
struct ForgeWithStone {
    static constexpr int id = Id;
    std::uint32_t uid = 0;
    int onlyID = 0, stoneOnlyID = 0;
    int unused32 = 0, unused16 = 0;
    int pay = 0;  // 1 game gold, 3 paid coin
    void fields(auto& w) {
        w.i32(uid, onlyID, stoneOnlyID, unused32);
        w.i16(unused16, pay);
    }
};
using Synthesis = ForgeWithStone<Command::CLIENT_COMMAND_TOSYNTHESIS>;
using Addition = ForgeWithStone<Command::CLIENT_COMMAND_TOADDITION>;

}  // namespace toGame

// Answers that name their item belong to the request that named it. A refusal names none.
namespace fromGame {

// Comes in several frames; callbacks get one message with all items.
struct AllGoods {
    static constexpr int id = Command::SERVER_COMMAND_GETALLGOODS;
    enum { more = 0, last = 2 };
    std::uint32_t uid = 0;
    int status = last;
    std::vector<GoodsRecord> list;
    void fields(auto& w) {
        w.i32(uid);
        w.i16(status);
        if (status == more || status == last) w.rows32(list);
    }
};

struct BodyGoods {
    static constexpr int id = Command::SERVER_COMMAND_GETBODYGOODS;
    std::uint32_t uid = 0;
    int flag = 0;                // 0 = the rest follows
    std::array<int, 13> worn{};  // only ids by bodySlots; 0 = nothing
    std::string places;          // "onlyID|place,onlyID|place"
    void fields(auto& w) {
        w.i32(uid);
        w.i16(flag);
        if (flag != 0) return;
        for (int& item : worn) w.i32(item);
        w.str(places);
    }
};

struct WearGoods {
    static constexpr int id = Command::SERVER_COMMAND_SETMEMBODY;
    std::uint32_t uid = 0;
    int result = 0;        // 0 = done, and the rest follows
    std::string position;  // the slot, not always by the name in the request
    int onlyID = 0;        // 0 = taken off
    GoodsRecord goods;
    void fields(auto& w) {
        w.i32(uid);
        w.i16(result);
        if (result != 0) return;
        w.str(position);
        w.i32(onlyID);
        if (onlyID != 0) goods.fields(w);
    }
    bool answers(const toGame::WearGoods& asked) const {
        return result != 0 || onlyID == (asked.wear != 0 ? asked.onlyID : 0);
    }
};

// What the flag means isn't known: a sale is one that brings money.
struct SellGoods {
    static constexpr int id = Command::SERVER_COMMAND_SELLGOODS;
    std::uint32_t uid = 0;
    int flag = 0, onlyID = 0, count = 0, money = 0;
    void fields(auto& w) {
        w.i32(uid);
        w.i16(flag);
        w.i32(onlyID);
        w.i16(count);
        w.i32(money);
    }
    bool answers(const toGame::SellGoods& asked) const { return money <= 0 || onlyID == asked.onlyID; }
    bool sold = false;  // not on the wire
};

template <int Id>
struct Purchase {
    static constexpr int id = Id;
    std::uint32_t uid = 0;
    int ret = 0;  // 0 = done, and the rest follows
    Cost money;
    std::vector<GoodsRecord> goodsAry;
    void fields(auto& w) {
        w.i32(uid);
        w.i16(ret);
        if (ret != 0) return;
        money.fields(w);
        w.rows32(goodsAry);
    }
};
using Buy = Purchase<Command::SERVER_COMMAND_TOBUY>;
using Renew = Purchase<Command::SERVER_COMMAND_RENEW>;

// What else it holds depends on the item that was used, which only the receiver knows: GoldUsed for gold (type 26),
// PackUsed for packs (25 and 36), nothing for others.
struct UseGoods {
    static constexpr int id = Command::SERVER_COMMAND_USEGOODS;
    std::uint32_t uid = 0;
    int flag = 0;  // 1 = done, and the rest follows
    int onlyID = 0;
    int value = 0;  // of an energy potion (42): the new energy
    std::string rest;
    void fields(auto& w) {
        w.i32(uid);
        w.i16(flag);
        if (flag != 1) return;
        w.i32(onlyID);
        w.i16(value);
        w.rest(rest);
    }
    bool answers(const toGame::UseGoods& asked) const { return flag != 1 || onlyID == asked.onlyID; }
    // Not on the wire: what the player has got by it.
    int gameGold = 0, energy = 0;
    std::vector<GoodsRecord> prop;
};
struct GoldUsed {
    int gameGold = 0;
    void fields(auto& w) { w.i32(gameGold); }
};
struct PackUsed {
    std::vector<GoodsRecord> prop;
    void fields(auto& w) { w.rows16(prop); }
};

struct Strengthen {
    static constexpr int id = Command::SERVER_COMMAND_TOSTRENTHEN;
    std::uint32_t uid = 0;
    int flag = 0;  // 1 = done, and the rest follows
    int onlyID = 0;
    std::string synthesis;
    int exp = 0;  // the item's new strengthening experience
    void fields(auto& w) {
        w.i32(uid);
        w.i16(flag);
        if (flag != 1) return;
        w.i32(onlyID);
        w.str(synthesis);
        w.i16(exp);
    }
    bool answers(const toGame::Strengthen& asked) const { return flag != 1 || onlyID == asked.onlyID; }
};

struct Transfer {
    static constexpr int id = Command::SERVER_COMMAND_TOTRANSFER;
    std::uint32_t uid = 0;
    int flag = 0;  // below 1 refused, 2 failed with the stones spent, else done and the rest follows
    int fromOnlyID = 0, toOnlyID = 0;
    std::string fromSynthesis, toSynthesis;
    bool done() const { return flag > 0 && flag != 2; }
    bool answers(const toGame::Transfer& asked) const {
        return !done() || (fromOnlyID == asked.fromOnlyID && toOnlyID == asked.toOnlyID);
    }
    void fields(auto& w) {
        w.i32(uid);
        w.i16(flag);
        if (!done()) return;
        w.i32(fromOnlyID);
        w.str(fromSynthesis);
        w.i32(toOnlyID);
        w.str(toSynthesis);
    }
};

constexpr int synthesisTooPoor = -6, additionAtBound = -6, additionTooPoor = -9;
template <int Id>
struct ForgedWithStone {
    static constexpr int id = Id;
    std::uint32_t uid = 0;
    int reply = 0;        // 1 = done; else refused, for one of the reasons above or another
    GoodsRecord goodArr;  // when done
    void fields(auto& w) {
        w.i32(uid);
        w.i16(reply);
        if (reply == 1) goodArr.fields(w);
    }
    bool answers(const auto& asked) const { return reply != 1 || goodArr.onlyID == asked.onlyID; }
};
using Synthesis = ForgedWithStone<Command::SERVER_COMMAND_TOSYNTHESIS>;
using Addition = ForgedWithStone<Command::SERVER_COMMAND_TOADDITION>;

struct GoodsAdded {
    static constexpr int id = Command::ADD_GOOD;
    int unused32 = 0, unused16 = 0;
    std::vector<GoodsRecord> list;
    void fields(auto& w) {
        w.i32(unused32);
        w.i16(unused16);
        w.rows32(list);
    }
};
struct BagUpdate {
    static constexpr int id = Command::CMD_CLIENT_UPDATA_BAG;
    int unused = 0;
    std::vector<GoodsRecord> list;
    void fields(auto& w) {
        w.i32(unused);
        w.rows32(list);
    }
};

}  // namespace fromGame
}  // namespace solvane
