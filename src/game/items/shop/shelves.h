// What the shop shows under each tab and each entry of its picker.
#pragma once
#include <string>
#include <vector>

#include "game/data/shopdatalist.h"

namespace solvane {

struct Shelves {
    enum Tab { weapons, clothes, accessories, props, vip };
    static constexpr int all = -1;

    static std::vector<std::string> names(int tab);  // of its shelves; may be none
    // What the player can buy there for this currency.
    static ShopDataList::Entries goods(int tab, int shelf, int currency);
};

}  // namespace solvane
