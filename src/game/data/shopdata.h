// One kind of item, as the catalogue describes it.
#pragma once
#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/ref.h"

namespace solvane {

class XmlNode;

// [0] days for which the row sells (0 = for ever), [n] the price in currency n: 1 game gold, 2 coupons, 3 paid coin,
// 4 auction coin, 5 union contribution. 0 = not sold for it.
using PriceRow = std::array<int, 6>;

// An offer in one currency.
struct Offer {
    int days = 0;  // 0 = for ever
    int price = 0;
};

// What all items of a kind have in common.
struct KindFacts {
    std::string name, dec;
    int quality = 0;        // 1 … 5
    int gender = 0;         // 0 for both, else babySex + 1
    int lowerlevel = 0;     // from which it may be worn or used
    unsigned isconsum = 0;  // 1 = lies in one heap with an amount
    int proptype = 0;       // 1 equipment, 2 prop, 10 part of a suit
    std::string buyType;    // for each currency "1" when it buys this, from currency 1 on
    std::vector<PriceRow> priceList;
    // What the forge may do with it.
    int strengthen = 0, synthesis = 0, canRL = 0, canTransfer = 0, canCZ = 0;
    bool enhance = false;  // anything of these but a transfer
    bool isEquipment = false, isWeapon = false, isWear = false;
    bool isSynthetic = false;  // a stone for synthesis
};

// Of a catalogue entry the least that an item can have, and the most; of an owned item its own values, and 0.
struct BaseAttributes {
    int attack = 0, defense = 0, nimble = 0, lucky = 0, damage = 0, armor = 0;
    int attack_high = 0, defense_high = 0, nimble_high = 0, lucky_high = 0, damage_high = 0, armor_high = 0;
};

class ShopData : public RefCounted, public KindFacts, public BaseAttributes {
  public:
    int typeID = 0;   // category: 1 clothes, 2 shoes, 5 necklace, 6 hat, 7 glove, 8 wing, 11 weapon …
    int frameID = 0;  // number within it

    int best = 0;       // a necklace's share of the level's blood, %
    int sellPlace = 0;  // 0 = in the ordinary shop
    bool recommend = false, xinping = false, dazhe = false, mianfei = false, xianshi = false, vipGood = false;
    bool isSuit = false;  // part of one
    int amount = 0;
    double color = 0;      // tint of a worn item
    int buyTypeInCar = 0;  // the currency that was chosen in the cart

    int updateForData(const XmlNode& props);   // returns typeID
    void copyShopData(const ShopData& other);  // for a row of the cart

    // Currencies as in PriceRow.
    bool canBuyType(int currency) const;
    bool canBuyInShop() const;                        // for any
    int getPriceType() const;                         // the first one; −1 = none
    std::vector<Offer> getPrice(int currency) const;  // in the catalogue's order; the first is what shops offer
    std::vector<Offer> getUnionPrice() const { return getPrice(getPriceType()); }
    int validperiod() const;               // days of the first row
    static int getSellPrice(int quality);  // in game gold

    // ---- as players read it
    static std::string getType(int category);
    std::string getExtAttrText() const;  // what the forge can do; may be ""
    std::string_view qualityStr() const;
    unsigned nameColor() const;

  private:
    void readAttributes(const XmlNode& list);
    void readFlags(int saleobj);
    void classify();
};

// What the union's store sells, from which level of the store on. The rest stands in the catalogue.
struct UnionShopData {
    int typeID = 0, frameID = 0, placelevel = 0;
};

}  // namespace solvane
