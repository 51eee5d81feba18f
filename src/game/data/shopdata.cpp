/*
 * Turns one "props" row of the catalogue into a ShopData and answers questions about it.
 * updateForData copies the columns, then has readAttributes, readFlags and classify derive the
 * rest, so the derived fields mean something only once it has run. The price and currency methods
 * read just buyType and priceList, and the texts for players come from the quality table and the
 * language keys. Both buyType and the forge text hold one digit for each place, which digit()
 * reads.
 */
#include "game/data/shopdata.h"

#include <map>

#include "game/shell/lang.h"
#include "platform/base/xml.h"

namespace solvane {
namespace {

// A digit of a text of flags; 0 where there is none.
int digit(std::string_view flags, int place) {
    // A text that is too short thus reads as if filled up with zeros, and currency 0, which asks
    // for place -1, simply can't buy.
    if (place < 0 || place >= static_cast<int>(flags.size())) return 0;
    const char c = flags[static_cast<std::size_t>(place)];
    return c >= '0' && c <= '9' ? c - '0' : 0;
}

struct Quality {
    int price;  // game gold that selling brings
    const char* name;
    unsigned colour;
};
// The row for quality q stands at index q - 1, so the order matters.
constexpr Quality qualities[] = {{50, "普通", 0x0E7B00},
                                 {100, "精良", 0x0068A4},
                                 {200, "卓越", 0xB71B01},
                                 {500, "史诗", 0xA8217D},
                                 {1000, "传说", 0xA8217D}};
// Any quality outside 1 to 5, such as the 0 of an entry that was never filled, gets the looks and
// the selling price of quality 1.
const Quality& looks(int quality) { return qualities[quality >= 1 && quality <= 5 ? quality - 1 : 0]; }

}  // namespace

// Call it once on a fresh entry: the price rows are appended to priceList, which isn't cleared, so
// a second call would list each offer twice.
int ShopData::updateForData(const XmlNode& props) {
    typeID = props.intOf("pcate");
    frameID = props.intOf("pframe");
    name = props.textOf("pname");
    buyType = props.textOf("pstatus");
    if (buyType == "0100") buyType = "01000";
    dec = props.textOf("pdec");
    gender = props.intOf("pgender");
    quality = props.intOf("plevel");
    sellPlace = props.intOf("sellplace");
    lowerlevel = props.intOf("lowerlevel");
    isconsum = static_cast<unsigned>(props.intOf("isconsum"));
    proptype = props.intOf("proptype");
    readAttributes(props.child("atlist"));
    for (const XmlNode& row : props.child("pricelist").children("attribute")) {
        // The order must match PriceRow, since getPrice uses the currency number as the index:
        // curprice lands at 1, cdevote at 5.
        priceList.push_back({row.intOf("validperiod"), row.intOf("curprice"), row.intOf("exprice"),
                             row.intOf("kestuprice"), row.intOf("auctecoin"), row.intOf("cdevote")});
    }
    // classify reads typeID and frameID, so it has to come after they are set above.
    readFlags(props.intOf("saleobj"));
    classify();

    // With "10010" the item can be strengthened and transferred, and enhance is true; with "00010"
    // canTransfer is 1 but enhance stays false.
    const std::string forge = props.textOf("upgradetype");
    strengthen = digit(forge, 0);
    synthesis = digit(forge, 1);
    canRL = digit(forge, 2);
    canTransfer = digit(forge, 3);
    canCZ = digit(forge, 4);
    enhance = strengthen || synthesis || canRL || canCZ;
    return typeID;
}

// Each row names its attribute by a number from 101 on, which becomes an index into a table of
// member pointers: 101 writes defense and defense_high, 102 attack and attack_high, 107 best
// alone. Other numbers are skipped, and attributes without a row keep their values.
void ShopData::readAttributes(const XmlNode& list) {
    struct Slot {
        int ShopData::*least;
        int ShopData::*most;
    };
    static constexpr Slot slots[] = {{&ShopData::defense, &ShopData::defense_high},
                                     {&ShopData::attack, &ShopData::attack_high},
                                     {&ShopData::nimble, &ShopData::nimble_high},
                                     {&ShopData::lucky, &ShopData::lucky_high},
                                     {&ShopData::armor, &ShopData::armor_high},
                                     {&ShopData::damage, &ShopData::damage_high},
                                     {&ShopData::best, nullptr}};
    for (const XmlNode& row : list.children("attribute")) {
        const int slot = row.intOf("atid") - 101;
        if (slot < 0 || slot >= static_cast<int>(std::size(slots))) continue;
        this->*slots[slot].least = row.intOf("lower_value");
        if (slots[slot].most) this->*slots[slot].most = row.intOf("high_value");
    }
}

// The column holds a single code, not a set of bits, so at most one flag is set, except that 6
// sets both recommend and vipGood. Such an entry therefore ends up in both lists of ShopDataList.
void ShopData::readFlags(int saleobj) {
    recommend = saleobj == 1 || saleobj == 6;
    xinping = saleobj == 2;
    dazhe = saleobj == 3;
    mianfei = saleobj == 4;
    xianshi = saleobj == 5;
    vipGood = saleobj == 6;
}

// The order counts: isWeapon builds on isEquipment, and isWear on both. Type 105 with frame 6 to
// 17 is equipment but no weapon, so it counts as wear.
void ShopData::classify() {
    isEquipment = typeID < 15 || (typeID == 105 && frameID >= 6 && frameID <= 17);
    isWeapon = isEquipment && typeID >= 11 && typeID <= 14;
    isWear = isEquipment && !isWeapon;
    isSynthetic = typeID >= 16 && typeID <= 19;
}

// Copying by base class takes along any field that is later added to KindFacts or BaseAttributes.
// The fields of ShopData itself, such as best, sellPlace, color and amount, keep their values
// here; a new one that the copy needs must get its own line.
void ShopData::copyShopData(const ShopData& other) {
    static_cast<KindFacts&>(*this) = other;
    static_cast<BaseAttributes&>(*this) = other;
    typeID = other.typeID;
    frameID = other.frameID;
}

bool ShopData::canBuyType(int currency) const { return digit(buyType, currency - 1) != 0; }
bool ShopData::canBuyInShop() const { return buyType.find('1') != std::string::npos; }

// "01000" has its first other digit at place 1 and gives currency 2. For -1 getPrice returns no
// offers, so getUnionPrice is then empty.
int ShopData::getPriceType() const {
    const std::size_t first = buyType.find_first_not_of('0');
    return first == std::string::npos ? -1 : static_cast<int>(first) + 1;
}

// Goes by the prices alone and doesn't ask canBuyType. For currency 2 a row {7, 0, 30, 0, 0, 0}
// yields the offer of 7 days for 30, while for currency 1 it is left out. Index 0 holds the days,
// so currencies below 1 are refused, as are those above 5.
std::vector<Offer> ShopData::getPrice(int currency) const {
    std::vector<Offer> offers;
    if (currency < 1 || currency >= static_cast<int>(PriceRow().size())) return offers;
    for (const PriceRow& row : priceList) {
        const int price = row[static_cast<std::size_t>(currency)];
        if (price) offers.push_back({row[0], price});
    }
    return offers;
}

// Looks at the first row whatever its currencies, so this may differ from the days of the first
// offer of getPrice.
int ShopData::validperiod() const { return priceList.empty() ? 0 : priceList.front()[0]; }
int ShopData::getSellPrice(int quality) { return looks(quality).price; }
std::string_view ShopData::qualityStr() const { return looks(quality).name; }
unsigned ShopData::nameColor() const { return looks(quality).colour; }

std::string ShopData::getType(int category) {
    static const std::map<int, const char*> keys = {{1, "fjs1"}, {2, "fjs1"},  {6, "fjs1"}, {7, "fjs1"},
                                                    {8, "pss1"}, {11, "wqs1"}, {12, "wqs1"}};
    const auto known = keys.find(category);
    return LangManager::t(known == keys.end() ? "prop" : known->second);
}

// The slash goes in only when both abilities are there, and the leading words only when there is
// at least one.
std::string ShopData::getExtAttrText() const {
    std::string text;
    if (strengthen == 1) text = LangManager::t("strengthen");
    if (canTransfer == 1) text += (text.empty() ? "" : "/") + LangManager::t("zhuanYi");
    return text.empty() ? text : LangManager::t("kqhhc") + text;
}

}  // namespace solvane
