// The own warehouse, and items that union members rent to each other. Game server.
#pragma once
#include <string>
#include <vector>

#include "game/data/records.h"
#include "game/net/wire.h"

namespace solvane {

namespace toGame {

struct MoveToStorage {
    static constexpr int id = 3018;
    int uid = 0, onlyID = 0;
    int target = 0;  // 0 the bag, 3 the warehouse
    void fields(auto& w) {
        w.i32(uid, onlyID);
        w.i16(target);
    }
};
struct OfferForRent {
    static constexpr int id = 3107;
    int uid = 0, onlyID = 0;
    int period = 0;  // minutes: 180 or 420
    int price = 0;   // union contribution
    void fields(auto& w) { w.i32(uid, onlyID, period, price); }
};
struct WithdrawOffer {
    static constexpr int id = 3108;
    int uid = 0, onlyID = 0;
    void fields(auto& w) { w.i32(uid, onlyID); }
};
struct RentGoods {
    static constexpr int id = 3109;
    int uid = 0, onlyID = 0, owner = 0;
    void fields(auto& w) { w.i32(uid, onlyID, owner); }
};
using RentList = UidMessage<3117>;

}  // namespace toGame

namespace fromGame {

template <int Id>
struct StorageResult {
    static constexpr int id = Id;
    int unused = 0;
    int result = 0;  // 0 = done, and the rest follows; else a failure by its number, with any sign
    GoodsRecord goods;
    int onlyID = 0;  // RentGoods: of the item that is rented now
    void fields(auto& w) {
        w.i32(unused);
        w.i16(result);
        if (result != 0) return;
        goods.fields(w);
        w.i32(onlyID);
    }
};
using MoveToStorage = StorageResult<3018>;
using OfferForRent = StorageResult<3107>;
using WithdrawOffer = StorageResult<3108>;
using RentGoods = StorageResult<3109>;

struct RentList {
    static constexpr int id = 3117;
    int unused = 0;
    std::vector<RentalRow> offers;
    void fields(auto& w) {
        w.i32(unused);
        w.rows32(offers);
    }
};

struct RentalExpired {
    static constexpr int id = 3118;
    int unused = 0, onlyID = 0;
    void fields(auto& w) { w.i32(unused, onlyID); }
};
struct RentedItems {
    static constexpr int id = 3119;
    int unused = 0;
    std::vector<int> onlyIDs;  // all that the player has rented from others
    void fields(auto& w) {
        w.i32(unused);
        w.rows32(onlyIDs);
    }
};
struct NobodyRented {
    static constexpr int id = 3120;
    int owner = 0, onlyID = 0;
    void fields(auto& w) { w.i32(owner, onlyID); }
};

}  // namespace fromGame
}  // namespace solvane
