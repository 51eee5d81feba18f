// Where an owned item is: GoodsRecord::position. Only what is in the bag can be worn, spent or added to.
#pragma once
#include "game/data/records.h"

namespace solvane::standin {

enum GoodsPlace { inBag = 0, inStore = 3, onOffer = 5 };
inline bool isInBag(const GoodsRecord& goods) { return goods.position != inStore && goods.position != onOffer; }

}  // namespace solvane::standin
