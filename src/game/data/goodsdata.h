// One item that somebody owns.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "game/data/shopdata.h"
#include "platform/base/value.h"

namespace solvane {

struct GoodsRecord;
struct RentalInfo;

class GoodsData : public ShopData {
  public:
    int onlyID = 0;    // the item's own number
    int stutas = 0;    // 0 expired; 1, 3, 4 its time doesn't run yet; 20 rented out by the union; else it runs
    int position = 0;  // on the server: 0, 1 bag, 3 warehouse, 5 offered for rent
    int place = 0;     // 1 = worn
    int attackLevel = 0, defenseLevel = 0, nimbleLevel = 0, luckyLevel = 0;  // each adds 10
    int strengthenNum = 0;                                                   // 0 … 12
    unsigned strengthenExp = 0;
    unsigned lefttime = 0;        // when it expires, Unix time
    unsigned termofvalidity = 0;  // days; 0 = for ever
    int isbind = 0;
    std::uint32_t owner = 0;
    int rentStatus = 0, rental_period = 0, expire_time = 0, rental_mppid = 0, rental_price = 0, unionid = 0;

    void updateGoodsInfo(const GoodsRecord& record);
    void updateGoodsInfoC(const Value& item);  // the gateway's object; strengthenExp stays
    void addOtherProperty(const RentalInfo& rental);
    void copyData(const GoodsData& other);
    void getShopData();  // takes over what the catalogue says of its kind

    // Seven numbers joined by "|": attack, defence, agility, damage, luck, armour, best; values or levels.
    void resolveAttribute(std::string_view text);
    void resolveSynthesis(std::string_view text);

    // ---- strengthening
    int annexDamage() const;          // what it adds
    int annexArmor() const;           //
    int nextStrengthenExp() const;    // 0 at the highest level
    int getShiftKestuCoin() const;    // price of a transfer to another item
    int getShiftProbability() const;  // its chance, %
    int max_synthesis() const;        // the highest of the four levels
    int iconID() const;               // badge: 1, 2, 3

    bool isExpired() const;    // by now, whatever the status still says
    std::string expiration();  // how long it is good, as players read it; sets the status of one that has expired

    std::string_view getPosName() const;  // "weapon" …; "" when it can't be worn
    static bool isRentFromOther(int onlyID);

  private:
    bool timeRuns() const;
    std::int64_t secondsLeft() const;

    std::string attributes_, levels_;
};

}  // namespace solvane
