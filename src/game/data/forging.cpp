/*
 * Finds which attribute a stone raises and what its use costs. Both searches go through one table
 * of four attributes, whose member pointers let callers read or write the matching fields of an
 * item.
 */
#include "game/data/forging.h"

#include "game/data/currency.h"

namespace solvane {

// The last number is the place in the "|" texts that GoodsData resolves, hence 0, 2, 1, 4: agility
// stands behind defence there, and 3 is damage.
const std::array<Forging::Attribute, 4> Forging::attributes{{
    {{16, 1051}, {20, 1011}, &BaseAttributes::attack, &BaseAttributes::attack_high, &GoodsData::attackLevel, 0},
    {{17, 1051}, {20, 1021}, &BaseAttributes::nimble, &BaseAttributes::nimble_high, &GoodsData::nimbleLevel, 2},
    {{18, 1051}, {20, 1031}, &BaseAttributes::defense, &BaseAttributes::defense_high, &GoodsData::defenseLevel, 1},
    {{19, 1051}, {20, 1041}, &BaseAttributes::lucky, &BaseAttributes::lucky_high, &GoodsData::luckyLevel, 4},
}};

const Forging::Attribute* Forging::synthesisOf(ItemKind stone) {
    for (const Attribute& attribute : attributes) {
        // The type alone decides, so stones of lower levels match as well.
        if (attribute.bestSynthesisStone.typeID == stone.typeID) return &attribute;
    }
    return nullptr;
}

const Forging::Attribute* Forging::additionOf(ItemKind stone) {
    for (const Attribute& attribute : attributes) {
        // All four addition stones share type 20; only the frame tells them apart.
        if (attribute.additionStone == stone) return &attribute;
    }
    return nullptr;
}

std::optional<int> Forging::synthesisPrice(int stoneFrameID, int currency) {
    const int level = stoneLevel(stoneFrameID);
    if (level < 1 || level > MAX_SYN_LEVEL) return std::nullopt;
    // Stone 1031 is level 3 and costs 3000 gold or 6 in any other currency.
    return (currency == Currency::gold ? GOLD_PAY : KESTU_PAY)[static_cast<std::size_t>(level - 1)];
}

int Forging::additionPrice(int currency) { return currency == Currency::gold ? GOLD : KESTU; }

}  // namespace solvane
