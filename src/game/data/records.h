// What servers tell of goods, players and servers, field by field in the order of the wire. The messages of net/ are
// made of these records, the models take them.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/value.h"

namespace solvane {

// One owned item, as every server tells it.
struct GoodsRecord {
    int onlyID = 0;  // the item's own number
    int typeID = 0, frameID = 0;
    int stutas = 0;                         // 0 = expired
    std::string attribute, synthesisLevel;  // seven numbers each, joined by "|"
    int expiration = 0;                     // Unix time, s
    int strengthenExp = 0;
    int position = 0;        // 0 or 1 bag, 3 own warehouse, 5 there and offered for rent
    int termofvalidity = 0;  // days; 0 = for ever
    int amount = 0;
    int isbind = 0;
    std::string color;  // a number
    void fields(auto& w) {
        w.i32(onlyID, typeID, frameID, stutas);
        w.str(attribute, synthesisLevel);
        w.i32(expiration, strengthenExp, position, termofvalidity, amount, isbind);
        w.str(color);
    }

    // From JSON: a list in the order above, or an object with the gateway's names (mppid, pcate …), which tells no
    // strengthenExp. Numbers may stand as texts; what is missing is 0 or "".
    static GoodsRecord of(const Value& value);
};
std::vector<GoodsRecord> goodsRecords(const Value& list);  // empty entries are left out
// What somebody wears, from the JSON text in which servers tell it; "" = nothing. None, logged, when it can't be read.
std::optional<std::vector<GoodsRecord>> wornRecords(std::string_view text);

// What goes with an item in the union's warehouse.
struct RentalInfo {
    std::uint32_t from_mid = 0;  // whose item it is
    int flag = 0;                // 1 = lent
    int expire_time = 0;         // as the server counts it
    int rental_date = 0;
    int rental_period = 0;  // minutes
    int rental_mppid = 0;
    int rental_price = 0;  // union contribution
    int unionid = 0;
    void fields(auto& w) {
        w.i32(from_mid, flag, expire_time, rental_date, rental_period, rental_mppid, rental_price, unionid);
    }
};
struct RentalRow {
    RentalInfo info;
    GoodsRecord goods;
    void fields(auto& w) {
        info.fields(w);
        goods.fields(w);
    }
};

// Somebody in a battle room. Several messages tell it, each with other fields.
struct BattleRoomPlayerRecord {
    std::uint32_t mid = 0;
    int siteID = 0, team = 0, ready = 0, isHouseOwner = 0;
    std::string charInfo;  // JSON
    std::string propInfo;  // worn items, JSON
    int exp = 0, fail = 0, win = 0;
    int delay = 0;
    int babySex = 0;
    int energy = 0;
};

// Somebody in the room of a copy's team.
struct CopyRoomPlayerRecord {
    std::uint32_t uid = 0;
    std::string babyName;
    int babySex = 0;
    int level = 0;
    int houseOwner = 0;
    std::string unused;
    int siteID = 0;        // 0 … 3
    std::string propInfo;  // worn items, JSON
    int energy = 0;
    int ready = 0;
    std::string charInfo;  // JSON
    int exp = 0;
    void fields(auto& w) {
        w.i32(uid);
        w.str(babyName);
        w.i16(babySex, level, houseOwner);
        w.str(unused);
        w.i16(siteID);
        w.str(propInfo);
        w.i32(energy);
        w.i16(ready);
        w.str(charInfo);
        w.i32(exp);
    }
};

}  // namespace solvane
