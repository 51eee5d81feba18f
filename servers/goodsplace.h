// Where an owned item is, GoodsRecord::position, and how it stands with it, GoodsRecord::stutas.
#pragma once
#include "game/data/records.h"

namespace solvane::standin {

enum GoodsPlace { inBag = 0, inStore = 3, onOffer = 5 };
enum GoodsState { expired = 0, running = 2, rented = 20 };
inline bool isInBag(const GoodsRecord& goods) { return goods.position != inStore && goods.position != onOffer; }

}  // namespace solvane::standin
