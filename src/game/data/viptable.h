// The ten VIP levels: what each costs and what it gives.
#pragma once

namespace solvane {

struct VipTable {
    static constexpr int MAX_VIP_LEVEL = 10;
    enum Power {
        SIGN_IN,
        OWER_PACK,
        LEVEL_PACK,
        AUTO_FIGHT,   // a day
        FIGHT_GOODS,  // the loadout's eighth slot
        UNION_WORSHIP,
        BT_EXP_ADD,  // per cent
        BT_TURN_CARD,
        ENTER_ENDLESS,
        COPY_EXP_ADD,  // per cent
        COPY_RELIVE,
        ENDLESS_RELIVE,
        powers
    };

    // Both are 0 for a level outside 1 … 10.
    static int amount(Power power, int level);  // 0: the level lacks the power
    static int threshold(int level);            // paid coins bought in all
};

}  // namespace solvane
