// The own warehouse, and items that union members rent to each other. Game server.
#pragma once
#include <vector>

#include "game/data/records.h"
#include "game/net/wire.h"

namespace solvane {

namespace toGame {

struct MoveToStorage {
    static constexpr int id = Command::CLIENT_COMMAND_TOSTORAGE;
    std::uint32_t uid = 0;
    int onlyID = 0;
    int target = 0;  // 0 the bag, 3 the warehouse
    void fields(auto& w) {
        w.i32(uid, onlyID);
        w.i16(target);
    }
};
struct OfferForRent {
    static constexpr int id = Command::CLIENT_UNION_TO_RENTAL_STORAGE;
    std::uint32_t uid = 0;
    int onlyID = 0;
    int period = 0;  // minutes: 180 or 420
    int price = 0;   // union contribution
    void fields(auto& w) { w.i32(uid, onlyID, period, price); }
};
struct WithdrawOffer {
    static constexpr int id = Command::CLIENT_FROME_RENTAL_TO_MY_WAREHOUSE;
    std::uint32_t uid = 0;
    int onlyID = 0;
    void fields(auto& w) { w.i32(uid, onlyID); }
};
struct RentGoods {
    static constexpr int id = Command::CLIENT_RENT_GOODS;
    std::uint32_t uid = 0;
    int onlyID = 0;
    std::uint32_t owner = 0;
    void fields(auto& w) { w.i32(uid, onlyID, owner); }
};
using RentList = UidMessage<Command::CLIENT_UNION_ALL_RENT_GOODS>;

}  // namespace toGame

namespace fromGame {

template <int Id>
struct StorageResult {
    static constexpr int id = Id;
    int unused = 0;
    int result = 0;  // 0 = done, and the rest follows; else a failure by its number, with any sign
    GoodsRecord goods;
    int onlyID = 0;  // RentGoods: of the item that is rented now
    // Only a rental's answer doesn't name the item that was asked for.
    bool answers(const auto& asked) const requires(Id != Command::SERVER_RENT_GOODS) {
        return result != 0 || goods.onlyID == asked.onlyID;
    }
    void fields(auto& w) {
        w.i32(unused);
        w.i16(result);
        if (result != 0) return;
        goods.fields(w);
        w.i32(onlyID);
    }
};
using MoveToStorage = StorageResult<Command::SERVER_COMMAND_TOSTORAGE>;
using OfferForRent = StorageResult<Command::SERVER_UNION_TO_RENTAL_STORAGE>;
using WithdrawOffer = StorageResult<Command::SERVER_FROME_RENTAL_TO_MY_WAREHOUSE>;
using RentGoods = StorageResult<Command::SERVER_RENT_GOODS>;

struct RentList {
    static constexpr int id = Command::SERVER_UNION_ALL_RENT_GOODS;
    int unused = 0;
    std::vector<RentalRow> offers;
    void fields(auto& w) {
        w.i32(unused);
        w.rows32(offers);
    }
};

struct RentalExpired {
    static constexpr int id = Command::SERVER_DEL_OVER_TIME_RENTAL_GOODS;
    int unused = 0, onlyID = 0;
    void fields(auto& w) { w.i32(unused, onlyID); }
};
struct RentedItems {
    static constexpr int id = Command::SERVER_BAG_RENT_STATUS;
    int unused = 0;
    std::vector<int> onlyIDs;  // all that the player has rented from others
    void fields(auto& w) {
        w.i32(unused);
        w.rows32(onlyIDs);
    }
};
struct NobodyRented {
    static constexpr int id = Command::SERVER_NOBODY_RENT;
    std::uint32_t owner = 0;
    int onlyID = 0;
    void fields(auto& w) { w.i32(owner, onlyID); }
};

}  // namespace fromGame
}  // namespace solvane
