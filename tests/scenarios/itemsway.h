// The way from the hall to shop, bag and forge, and back. Each ends when the player can go on.
#pragma once
#include <string>

#include "harness/player.h"

namespace solvane {

inline void openShop(Player& player) {
    player.tap("sc");
    player.waitFor("btnS_buy");
}
inline void leaveShop(Player& player) {  // with an empty cart
    player.tap("btnS_close");
    player.waitFor("yxdt");
}

inline void openBackpack(Player& player) {
    player.tap("backPackBtn");
    player.waitFor("backpack/list");  // "tab0" weapons, "tab1" clothes, "tab2" props
}
inline void closeBackpack(Player& player) {
    player.tap("backpack/btnS_close");
    player.waitFor("the end of the bag", [&] { return !player.see("backpack"); });
}

inline void openForge(Player& player) {
    player.tap("wqgf");
    player.waitFor("qiangHuaBtn");
}
// From the forge's first page: "qiangHuaBtn", "transformBtn", "synthesisBtn", "additionBtn".
inline void openForgePage(Player& player, const std::string& entry) {
    player.tap(entry);
    player.waitFor("goodsList");
}
inline void leaveForge(Player& player) {
    player.tap("exitBtn");
    player.waitFor("yxdt");
}

}  // namespace solvane
