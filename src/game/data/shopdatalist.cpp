/*
 * Files the catalogue's entries by category and builds the lists for the shop's tabs from them. A
 * tab is put together by shelf, which joins categories and applies shopType, and then by
 * forPlayer, which drops what the player can't buy and turns the order round. The lists for the
 * forge are cut out of the props tab for the current player. All these lists share the same
 * ShopData objects, so a change to an entry shows in each of them.
 */
#include "game/data/shopdatalist.h"

#include <algorithm>

#include "game/data/playerdatalist.h"
#include "platform/base/xml.h"

namespace solvane {
namespace {

// The values 1 to 9 equal the typeIDs of those kinds, which categoryOf relies on when it casts;
// don't reorder them. Beyond that the two numberings part: typeID 12 is a weapon, but category 12
// is props.
enum Category {
    none,
    clothes,
    shoes,
    spectacles,
    rings,
    necklaces,
    hats,
    gloves,
    wings,
    bubbles,
    cards,
    weapons,
    props,
    formulas
};
// A typeID in none of these groups, such as 22, gives none and is not filed by category.
Category categoryOf(int typeID) {
    constexpr int ofCards[] = {10, 30, 31, 33, 35, 36};
    constexpr int ofProps[] = {15, 16, 17, 18, 19, 20, 21, 25, 26, 27, 29, 32, 34, 38, 39, 40, 41, 42, 43, 55, 105};
    if (typeID >= 1 && typeID <= 9) return static_cast<Category>(typeID);
    if (typeID >= 11 && typeID <= 14) return weapons;
    if (typeID == 37) return formulas;
    if (std::ranges::count(ofCards, typeID) > 0) return cards;
    return std::ranges::count(ofProps, typeID) > 0 ? props : none;
}

ShopDataList::Entries select(const ShopDataList::Entries& entries, auto fits) {
    ShopDataList::Entries found;
    std::copy_if(entries.begin(), entries.end(), std::back_inserter(found), [&](const auto& e) { return fits(*e); });
    return found;
}

// What this player can buy, the last first.
ShopDataList::Entries forPlayer(const ShopDataList::Entries& entries, int sex) {
    // gender is one more than babySex, so a player with sex 1 sees entries of gender 0 and 2.
    auto found =
        select(entries, [&](const ShopData& e) { return e.canBuyInShop() && (e.gender == 0 || e.gender == sex + 1); });
    std::reverse(found.begin(), found.end());
    return found;
}

}  // namespace

// Has to run before a new load, because addDataFromXML only appends. The union's goods aren't
// touched here, as addUnionDataFromXML replaces them itself.
void ShopDataList::init() {
    kinds_.clear();
    recommend_.clear();
    vip_.clear();
}

void ShopDataList::addDataFromXML(const XmlNode& propsslist) {
    for (const XmlNode& props_ : propsslist.children("props")) {
        auto entry = make<ShopData>();
        // updateForData must come first: it sets the flags tested below. An entry without a
        // category can still get into the recommended and VIP lists.
        const Category category = categoryOf(entry->updateForData(props_));
        if (entry->recommend) recommend_.push_back(entry);
        if (entry->vipGood) vip_.push_back(entry);
        if (category != none) kinds_[category].push_back(entry);
    }
}

void ShopDataList::addUnionDataFromXML(const XmlNode& cpropsslist) {
    union_.clear();
    for (const XmlNode& row : cpropsslist.children("props")) {
        union_.push_back({row.intOf("pcate"), row.intOf("pframe"), row.intOf("placelevel")});
    }
}

// An unknown category gives one shared empty list, so that a reference can be returned without
// adding anything to the map.
const ShopDataList::Entries& ShopDataList::kind(int category) const {
    static const Entries nothing;
    auto at = kinds_.find(category);
    return at == kinds_.end() ? nothing : at->second;
}

// Compares typeID as well as frameID, since a category can hold several types: 11 to 14 all lie
// under weapons. The first match wins. For an unknown pair each call makes a new entry whose
// typeID is 0, by which a caller can tell it.
Ref<ShopData> ShopDataList::getSingleData(int typeID, int frameID) const {
    for (const auto& entry : kind(categoryOf(typeID))) {
        if (entry->typeID == typeID && entry->frameID == frameID) return entry;
    }
    return make<ShopData>();
}

std::vector<UnionShopData> ShopDataList::getUnionGoodsByLevel(int level) const {
    std::vector<UnionShopData> found;
    for (const UnionShopData& row : union_) {
        if (row.placelevel == level) found.push_back(row);
    }
    return found;
}

// Entries come in the order of the categories given, and within each in the order of the file. Any
// shopType but 0 lifts the limit to sellPlace 0.
ShopDataList::Entries ShopDataList::shelf(const std::vector<int>& categories) const {
    Entries entries;
    for (int category : categories) {
        for (const auto& entry : kind(category)) {
            if (shopType != 0 || entry->sellPlace == 0) entries.push_back(entry);
        }
    }
    return entries;
}

// The sort puts high quality first and, within it, low typeIDs; forPlayer then reverses
// everything. Qualities 5, 3, 1 after sorting are returned as 1, 3, 5. An unknown tab gives an
// empty list.
ShopDataList::Entries ShopDataList::getShopDataMobile(int tab, int sex) const {
    static const std::map<int, std::vector<int>> tabs = {
        {2, {weapons}}, {3, {props}}, {4, {wings}}, {5, {clothes, hats, shoes, necklaces, rings, gloves}}};
    Entries entries;
    if (tab == 1) entries = select(recommend_, [&](const ShopData& e) { return shopType != 0 || e.sellPlace == 0; });
    if (const auto known = tabs.find(tab); known != tabs.end()) entries = shelf(known->second);
    std::stable_sort(entries.begin(), entries.end(), [](const auto& a, const auto& b) {
        return a->quality != b->quality ? a->quality > b->quality : a->typeID < b->typeID;
    });
    return forPlayer(entries, sex);
}

// Nothing is sorted here, but the reversal applies: for code 5 the necklaces come first, then the
// rings, then the bubbles.
ShopDataList::Entries ShopDataList::getShopData(int code, int sex) const {
    static const std::map<int, std::vector<int>> shelves = {
        {2, {clothes}}, {3, {hats}},  {4, {shoes}},     {5, {bubbles, rings, necklaces}},
        {6, {gloves}},  {7, {wings}}, {16, {necklaces}}};
    const auto known = shelves.find(code);
    return known == shelves.end() ? Entries() : forPlayer(shelf(known->second), sex);
}

// As this goes through the props tab, shopType and the player's babySex affect the three lists
// below too.
ShopDataList::Entries ShopDataList::ownProps() const { return getShopDataMobile(3, selfData().babySex); }
ShopDataList::Entries ShopDataList::getStoneProp(int typeID) const {
    return select(ownProps(), [&](const ShopData& e) { return e.typeID == typeID; });
}
ShopDataList::Entries ShopDataList::getSyntheticStone() const {
    return select(ownProps(), [](const ShopData& e) { return e.typeID >= 16 && e.typeID <= 19; });
}
// The props category starts at typeID 15, so what remains are types from 21 up, such as 105.
ShopDataList::Entries ShopDataList::getOtherProps() const {
    return select(ownProps(), [](const ShopData& e) { return e.typeID < 15 || e.typeID > 20; });
}

// The last digit of frameID is dropped to get the family: 1013 belongs to 101 and is magic, 1053
// belongs to 105 and is not. With magic false the list holds exactly the entries left out with
// true.
ShopDataList::Entries ShopDataList::getMagicWeapon(const Entries& list, bool magic) {
    return select(list, [&](const ShopData& e) {
        const int family = e.frameID / 10;
        return ((family >= 101 && family <= 104) || family == 111) == magic;
    });
}

// Families 101 to 111 pick the pictures in order: frame 1115 gives 111 - 101 = 10, "bow0". Any
// other family gets the mallet. The result points to constant text and stays valid.
std::string_view ShopDataList::getWeaponImageString(const ShopData* weapon) {
    constexpr std::string_view pictures[] = {"xg1",      "bl1",      "grenade1", "missile1", "xg0", "bl0",
                                             "grenade0", "missile0", "mallet",   "xq",       "bow0"};
    if (!weapon) return "";
    const int family = weapon->frameID / 10 - 101;
    return family >= 0 && family < static_cast<int>(std::size(pictures)) ? pictures[family] : "mallet";
}

}  // namespace solvane
