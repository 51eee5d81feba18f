// The catalogue of all kinds of items, and what each tab of the shop shows.
#pragma once
#include <map>
#include <string_view>
#include <vector>

#include "game/data/shopdata.h"
#include "platform/client.h"

namespace solvane {

class ShopDataList {
  public:
    using Entries = std::vector<Ref<ShopData>>;
    static ShopDataList& instance() { return Client::of<ShopDataList>(); }

    // ---- from the static data, in this order
    void init();
    void addDataFromXML(const XmlNode& propsslist);
    void addUnionDataFromXML(const XmlNode& cpropsslist);

    Ref<ShopData> getSingleData(int typeID, int frameID) const;  // an empty entry when unknown, never none
    std::vector<UnionShopData> getUnionGoodsByLevel(int level) const;
    const Entries& vipData() const { return vip_; }

    // 1 while the union's store is open: goods that the ordinary shop doesn't sell are shown too. Whoever sets it sets
    // it back to 0.
    int shopType = 0;

    // ---- tabs: what a player of this babySex can buy
    Entries getShopDataMobile(int tab, int sex) const;  // 1 hot, 2 weapons, 3 props, 4 wings, 5 equipment
    Entries getShopData(int code,
                        int sex) const;      // 2 clothes, 3 hats, 4 shoes, 5 ornaments, 6 gloves, 7 wings, 16 necklaces
    Entries getStoneProp(int typeID) const;  // 15 for strengthening, 20 for addition
    Entries getSyntheticStone() const;
    Entries getOtherProps() const;
    static Entries getMagicWeapon(const Entries& weapons, bool magic);
    static std::string_view getWeaponImageString(const ShopData* weapon);  // its picture; "" for none

  private:
    const Entries& kind(int category) const;
    Entries shelf(const std::vector<int>& categories) const;  // what this shop may sell of them
    Entries ownProps() const;

    std::map<int, Entries> kinds_;  // by the category in which a type is filed, in the order of the file
    Entries recommend_, vip_;
    std::vector<UnionShopData> union_;
};

}  // namespace solvane
