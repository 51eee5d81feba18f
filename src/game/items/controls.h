// What shop, bag and forge are all made of.
#pragma once
#include <string>

#include "game/data/goodslist.h"
#include "game/ui/buttons.h"
#include "game/ui/rows.h"

namespace solvane {

// An item of the bag as it is now; none when it has left.
GoodsList::Item itemInBag(int onlyID);

// Writes gold and paid coins into these two texts of a view, now and whenever they change.
void followBalances(const Parts& view, const std::string& gold, const std::string& paidCoins);

}  // namespace solvane
