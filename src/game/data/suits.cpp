/*
 * Loads the suits from XML and works out what worn goods gain by belonging to them. addSuitData()
 * has to fill the list before a lookup can find anything. getSuitAttribute() leads the rest: it
 * matches items to suits with isSuit(), gathers the filled positions of each suit and hands their
 * number to getAttribute(), whose bonuses it adds to the caller's totals.
 */
#include "game/data/suits.h"

#include <algorithm>

#include "game/data/goodslist.h"
#include "game/data/shopdatalist.h"
#include "game/data/smelting.h"
#include "platform/base/xml.h"

namespace solvane {

void SuitData::updateForData(const XmlNode& suit) {
    id = suit.intOf("stid");
    name = suit.textOf("stname");
    dec = suit.textOf("stdesc");
    skill = suit.intOf("skid1");
    type = suit.intOf("sttype");
    // Rows are appended, so this expects a fresh SuitData; filling the same one twice would list
    // its rows twice. Their order in the XML is kept, and getAttribute() depends on it.
    for (const XmlNode& row : suit.child("suitattributes").children("suitattribute")) {
        suitattributes.push_back({row.intOf("num"), row.intOf("atid"), row.intOf("value")});
    }
    for (const XmlNode& row : suit.child("suitcontents").children("suitcontent")) {
        const Content part{row.intOf("position"), row.intOf("pcate"), row.intOf("pframe")};
        ShopDataList::instance().getSingleData(part.typeID, part.frameID)->isSuit = true;
        suitContents.push_back(part);
    }
}

SuitMatch SuitData::isSuit(int typeID, int frameID) const {
    const ItemKind base = RLGSDataList::instance().matchsuit({typeID, frameID});
    SuitMatch match{id, {}};
    for (const Content& part : suitContents) {
        if (base == ItemKind{part.typeID, part.frameID}) match.positions.push_back(part.position);
    }
    return match;
}

SuitBonus SuitData::getAttribute(int parts) const {
    SuitBonus bonus;
    // In the order of atid from 101, which isn't that of SuitBonus: atid 105 picks sums[4],
    // armour, and 106 picks damage. Other atids are passed over.
    int* const sums[] = {&bonus.defence, &bonus.attack, &bonus.agility, &bonus.luck, &bonus.armour, &bonus.damage};
    for (const Attribute& row : suitattributes) {
        // Rows have to come with num ascending, as the first that asks for more parts ends the
        // sum. Those before it add up: of rows for 2, 3 and 5 parts, 3 parts earn the first two.
        if (row.num > parts) break;
        if (row.atid >= 101 && row.atid <= 106) *sums[row.atid - 101] += row.value;
    }
    if (parts >= static_cast<int>(suitContents.size())) bonus.skill = skill;
    return bonus;
}

void SuitDataList::addSuitData(const XmlNode& suits) {
    // Pointers from getSuitData() and getSuitByType() lead into list_, so they die here and have
    // to be looked up again.
    list_.clear();
    for (const XmlNode& suit : suits.children("suit")) list_.emplace_back().updateForData(suit);
}

SuitMatch SuitDataList::isSuit(int typeID, int frameID) const {
    for (const SuitData& suit : list_) {
        if (SuitMatch match = suit.isSuit(typeID, frameID)) return match;
    }
    return {};
}

SuitBonus SuitDataList::getAttribute(int suit, int parts) const {
    const SuitData* data = getSuitData(suit);
    return data ? data->getAttribute(parts) : SuitBonus();
}

const SuitData* SuitDataList::getSuitData(int id) const {
    auto at = std::find_if(list_.begin(), list_.end(), [&](const SuitData& suit) { return suit.id == id; });
    return at == list_.end() ? nullptr : &*at;
}

std::vector<const SuitData*> SuitDataList::getSuitByType(int type) const {
    std::vector<const SuitData*> found;
    for (const SuitData& suit : list_) {
        if (suit.type == type) found.push_back(&suit);
    }
    return found;
}

void SuitDataList::getSuitAttribute(const std::vector<Ref<GoodsData>>& items, AttributeTotals& totals) const {
    std::vector<SuitMatch> worn;
    for (const auto& item : items) {
        const SuitMatch match = isSuit(item->typeID, item->frameID);
        if (!match) continue;
        auto group = std::find_if(worn.begin(), worn.end(), [&](const SuitMatch& w) { return w.suit == match.suit; });
        if (group == worn.end()) {
            worn.push_back(match);
            continue;
        }
        auto& held = group->positions;
        auto free = std::find_if(match.positions.begin(), match.positions.end(), [&](int position) {
            return std::find(held.begin(), held.end(), position) == held.end();
        });
        // A further item takes one position, the first of its own that the group lacks: with 1
        // held, an item for 1 and 2 takes 2. With none left it adds no part.
        if (free != match.positions.end()) held.push_back(*free);
    }
    for (const SuitMatch& group : worn) {
        const int parts = static_cast<int>(group.positions.size());
        const SuitBonus bonus = getAttribute(group.suit, parts);
        totals.attack += bonus.attack;
        totals.defence += bonus.defence;
        totals.agility += bonus.agility;
        totals.luck += bonus.luck;
        totals.damage += bonus.damage;
        totals.armour += bonus.armour;
        if (bonus.skill) totals.skills.push_back(bonus.skill);
        // Listed even when the parts are too few for any bonus.
        totals.suits.push_back({group.suit, parts});
    }
}

}  // namespace solvane
