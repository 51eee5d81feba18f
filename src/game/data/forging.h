// The forge's stones and prices. What depends on an item's strengthening level is GoodsData's.
#pragma once
#include <array>
#include <optional>

#include "game/data/goodsdata.h"
#include "game/data/smelting.h"

namespace solvane {

struct Forging {
    static constexpr ItemKind strengthStone{15, 1013}, transferStone{40, 1013};
    static constexpr int expOfAStone = 10, stonesOfATransfer = 10;
    static constexpr int highestLevel = 12;
    // Only these have damage or armour to be strengthened.
    static bool isForgeable(const ShopData& item) { return item.typeID == 11 || item.typeID == 1 || item.typeID == 6; }

    // ---- what synthesis and addition raise, in the order of their stones
    struct Attribute {
        ItemKind bestSynthesisStone, additionStone;
        int BaseAttributes::*value;
        int BaseAttributes::*most;  // in the catalogue
        int GoodsData::*level;
        int field;  // among the seven numbers of a record
    };
    static const std::array<Attribute, 4> attributes;     // attack, agility, defence, luck
    static const Attribute* synthesisOf(ItemKind stone);  // none for other goods
    static const Attribute* additionOf(ItemKind stone);

    static constexpr int MAX_SYN_LEVEL = 5;
    static constexpr std::array<int, MAX_SYN_LEVEL> GOLD_PAY{1000, 2000, 3000, 4000, 5000}, KESTU_PAY{2, 4, 6, 8, 10};
    static int stoneLevel(int frameID) { return (frameID - 1000) / 10; }
    static std::optional<int> synthesisPrice(int stoneFrameID, int currency);  // none for a level outside the tables

    static constexpr int GOLD = 500, KESTU = 1;
    static int additionPrice(int currency);
};

}  // namespace solvane
