#include "game/data/shopdatalist.h"

#include <algorithm>

#include "game/data/playerdatalist.h"
#include "platform/base/xml.h"

namespace solvane {
namespace {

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
Category categoryOf(int typeID) {
    switch (typeID) {
        case 1:
        case 2:
        case 3:
        case 4:
        case 5:
        case 6:
        case 7:
        case 8:
        case 9:
            return static_cast<Category>(typeID);
        case 11:
        case 12:
        case 13:
        case 14:
            return weapons;
        case 15:
        case 16:
        case 17:
        case 18:
        case 19:
        case 20:
        case 21:
        case 25:
        case 26:
        case 27:
        case 29:
        case 32:
        case 34:
        case 38:
        case 39:
        case 40:
        case 41:
        case 42:
        case 43:
        case 55:
        case 105:
            return props;
        case 37:
            return formulas;
        case 10:
        case 30:
        case 31:
        case 33:
        case 35:
        case 36:
            return cards;
        default:
            return none;
    }
}

ShopDataList::Entries select(const ShopDataList::Entries& entries, auto fits) {
    ShopDataList::Entries found;
    std::copy_if(entries.begin(), entries.end(), std::back_inserter(found), [&](const auto& e) { return fits(*e); });
    return found;
}

// What this player can buy, the last first.
ShopDataList::Entries forPlayer(const ShopDataList::Entries& entries, int sex) {
    auto found =
        select(entries, [&](const ShopData& e) { return e.canBuyInShop() && (e.gender == 0 || e.gender == sex + 1); });
    std::reverse(found.begin(), found.end());
    return found;
}

}  // namespace

void ShopDataList::init() {
    kinds_.clear();
    recommend_.clear();
    vip_.clear();
}

void ShopDataList::addDataFromXML(const XmlNode& propsslist) {
    for (const XmlNode& props_ : propsslist.children("props")) {
        auto entry = make<ShopData>();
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

const ShopDataList::Entries& ShopDataList::kind(int category) const {
    static const Entries nothing;
    auto at = kinds_.find(category);
    return at == kinds_.end() ? nothing : at->second;
}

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

ShopDataList::Entries ShopDataList::shelf(const std::vector<int>& categories) const {
    Entries entries;
    for (int category : categories) {
        for (const auto& entry : kind(category)) {
            if (shopType != 0 || entry->sellPlace == 0) entries.push_back(entry);
        }
    }
    return entries;
}

ShopDataList::Entries ShopDataList::getShopDataMobile(int tab, int sex) const {
    Entries entries;
    switch (tab) {
        case 1:
            entries = select(recommend_, [&](const ShopData& e) { return shopType != 0 || e.sellPlace == 0; });
            break;
        case 2:
            entries = shelf({weapons});
            break;
        case 3:
            entries = shelf({props});
            break;
        case 4:
            entries = shelf({wings});
            break;
        case 5:
            entries = shelf({clothes, hats, shoes, necklaces, rings, gloves});
            break;
        default:
            break;
    }
    std::stable_sort(entries.begin(), entries.end(), [](const auto& a, const auto& b) {
        return a->quality != b->quality ? a->quality > b->quality : a->typeID < b->typeID;
    });
    return forPlayer(entries, sex);
}

ShopDataList::Entries ShopDataList::getShopData(int code, int sex) const {
    switch (code) {
        case 2:
            return forPlayer(shelf({clothes}), sex);
        case 3:
            return forPlayer(shelf({hats}), sex);
        case 4:
            return forPlayer(shelf({shoes}), sex);
        case 5:
            return forPlayer(shelf({bubbles, rings, necklaces}), sex);
        case 6:
            return forPlayer(shelf({gloves}), sex);
        case 7:
            return forPlayer(shelf({wings}), sex);
        case 16:
            return forPlayer(shelf({necklaces}), sex);
        default:
            return {};
    }
}

ShopDataList::Entries ShopDataList::ownProps() const { return getShopDataMobile(3, selfData().babySex); }
ShopDataList::Entries ShopDataList::getStoneProp(int typeID) const {
    return select(ownProps(), [&](const ShopData& e) { return e.typeID == typeID; });
}
ShopDataList::Entries ShopDataList::getSyntheticStone() const {
    return select(ownProps(), [](const ShopData& e) { return e.typeID >= 16 && e.typeID <= 19; });
}
ShopDataList::Entries ShopDataList::getOtherProps() const {
    return select(ownProps(), [](const ShopData& e) { return e.typeID < 15 || e.typeID > 20; });
}

ShopDataList::Entries ShopDataList::getMagicWeapon(const Entries& list, bool magic) {
    return select(list, [&](const ShopData& e) {
        const int family = e.frameID / 10;
        return ((family >= 101 && family <= 104) || family == 111) == magic;
    });
}

std::string_view ShopDataList::getWeaponImageString(const ShopData* weapon) {
    constexpr std::string_view pictures[] = {"xg1",      "bl1",      "grenade1", "missile1", "xg0", "bl0",
                                             "grenade0", "missile0", "mallet",   "xq",       "bow0"};
    if (!weapon) return "";
    const int family = weapon->frameID / 10 - 101;
    return family >= 0 && family < static_cast<int>(std::size(pictures)) ? pictures[family] : "mallet";
}

}  // namespace solvane
