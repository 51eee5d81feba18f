// What the player owns: the bag with what is worn, the warehouse, the choice for the next fight, and what is lent and
// rented in the union. It mirrors what servers report and sends nothing.
#pragma once
#include <optional>
#include <string_view>
#include <vector>

#include "game/data/fightgoods.h"
#include "game/data/goodsdata.h"
#include "platform/base/signal.h"
#include "platform/client.h"

namespace solvane {

struct RentalRow;

struct SuitWorn {
    int id = 0, parts = 0;
};
// Sums over worn equipment.
struct AttributeTotals {
    int attack = 0, defence = 0, agility = 0, luck = 0, damage = 0, armour = 0;
    int strengthen = 0;           // levels
    std::vector<int> skills;      // of complete suits
    std::vector<SuitWorn> suits;  // with at least one part worn
    int necklace = 0;             // % of the level's blood
};

class GoodsList : public Owner {
  public:
    using Item = Ref<GoodsData>;
    using Items = std::vector<Item>;

    static GoodsList& instance() { return Client::of<GoodsList>(); }
    GoodsList();
    void init();        // empties it, before a login fills it anew
    void clearGoods();  // only bag and warehouse, before they are filled anew. What is worn out in a fight stays

    // Once, in the frame after any number of changes to the bag. An item may be a new object then: views keep onlyIDs.
    Signal<> changed;
    void markChanged();                         // for who writes into an item
    int revision() const { return revision_; }  // another number after each change
    Signal<Item> left;                          // sold, given away, used up, stored, or its rental is over

    // ---- filling and taking out
    // An item told again replaces the old one, at the end of bag or warehouse, and stays worn.
    Item addGoodsByStr(const GoodsRecord& record);
    void addGoodsByAry(const std::vector<GoodsRecord>& records);
    // Takes `count` off a heap; 0, or all that is there, removes it, as it does anything that isn't a heap. Returns the
    // place that it had.
    int removeGoodsByOnlyID(int onlyID, int count = 1);
    void reduceConsumeGoods(int typeID, int frameID, int count);  // bound ones first
    void deleteItemFromeMyStorageList(int onlyID);
    // Whether this item was worn when it expired; once.
    bool isBodyExpiration(int onlyID);
    Items inBodyExpiration;

    // ---- the bag, in its order
    const Items& list() const { return list_; }
    const Items& storageList() const { return storageList_; }      // the warehouse
    Item getGoodsByOnlyID(int onlyID) const;                       // an empty item when unknown, never none
    Item getGoodsById(int typeID, int frameID) const;              // the first, or none
    std::vector<int> getOnlyIDArr(int typeID, int frameID) const;  // of two heaps the bound one first
    struct Heaps {
        struct Heap {
            int onlyID, amount;
        };
        std::vector<Heap> heaps;
        int total = 0;
    };
    Heaps getConsumeGoods(int typeID, int frameID) const;
    int getGoodsNumInMission(int typeID, int frameID) const;
    Items getEquipment(int worn = -1) const;  // 1 worn, 0 not worn, else all
    Items getWQ(int flag = 0) const;          // weapons: 0 all, 1 worn, 2 not worn
    Items getFZ(int flag = 0) const;          // clothes, likewise
    Items getOther() const;                   // the rest
    Items getBagData() const;                 // everything that isn't worn
    Items getPropsData() const;
    Items getGoodsListUnbind() const;
    Item getGoodsByPosName(std::string_view slot) const;  // worn there, or none
    static int getTypeID(std::string_view slot);          // 0 when nothing is ever worn there
    static std::string_view slotOf(int typeID);           // "weapon" …; "" when it can't be worn

    // ---- worn
    void wearGoods(std::string_view slot, const GoodsRecord& record);
    void wearGoodsById(std::string_view slot, int typeID, int frameID);
    void takeOffGoodsById(std::string_view slot);
    void resetPlace();  // takes everything off
    // From the JSON text in which servers tell it; "" = nothing worn. A text that can't be read changes nothing.
    void resetBodyGoods(std::string_view wornItems);
    static Items getBodyGoods(std::string_view wornItems);
    static Items wornItems(const std::vector<GoodsRecord>& records);  // new items, marked as worn

    AttributeTotals getAttribute() const;  // of what the player wears
    static AttributeTotals getAttribute(const Items& items);

    // ---- the choice for the next fight: ids of skills (kept for later runs) and of props that were paid for
    const FightGoodsData* getFightDataByID(int id) const { return fightGoods().getDataByID(id); }
    std::vector<FightGoodsData> getFightGoodsListByType(int type) const { return fightGoods().getListByType(type); }
    int getPriceByFrame(int id) const { return fightGoods().getPriceByFrame(id); }
    std::vector<int> getBTPropAndSkill() const;  // skills, then props
    void setBTPropAndSkill(const std::vector<int>& props);
    void setBTPropAndSkill(const std::vector<int>& props, const std::vector<int>& skills);
    std::vector<int> normalSkillArr() const;    // the skills; when none are chosen now, those read last
    int getMyFightGoodsMinActionPoint() const;  // of the choice; 100000 without one
    std::vector<int> payPorpIdArr;
    void setPayPorps(std::string_view ids);  // joined by "|"
    void dropPayProp(int id);                // one of its kind: used up or given back

    // ---- renting in the union
    Items unionStorageList;                 // what can be rented now
    Items myRentalList;                     // copies of what the player has put there
    std::vector<int> rentArr;               // in the bag, but somebody else's
    std::vector<int> _rentalGoodsOvertime;  // rented, over, and still in the bag
    // 0 the own offers have changed, 1 what can be rented, 2 what stands in the warehouse.
    Signal<int> rentalSiganl;

    void addUnionRentalGoodsByArr(const std::vector<RentalRow>& rows);  // replaces both lists
    Item addUnionRenalGoodsByStr(const RentalInfo& rental, const GoodsRecord& record);
    Items getGoodsByTypeIDFromUnionStorage(int typeID) const;
    Items search(std::string_view name) const;
    void deleteItemFromeStorageList(int onlyID);
    void deleteItemFromMyRentalList(int onlyID, bool alsoFromWarehouse = true);
    void modifyStorageList(int onlyID);  // no longer offered
    void nobodyRentBacktoMystore(std::uint32_t mid, int onlyID);
    void modifyRentArr(int onlyID);
    void removeOvertimeRentalEquip();

  private:
    Item takeOut(int onlyID);  // of the bag; none when it isn't there

    Items list_, storageList_;
    int revision_ = 0;
    mutable std::vector<int> skills_;
    // Made at its first use, when the texts have been read.
    const StaticFightGoods& fightGoods() const { return fightGoods_ ? *fightGoods_ : fightGoods_.emplace(); }
    mutable std::optional<StaticFightGoods> fightGoods_;
};

}  // namespace solvane
