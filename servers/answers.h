// How the gateway tells what many of its methods tell.
#pragma once
#include <vector>

#include "world.h"

namespace solvane::standin {

Value goodsRow(const GoodsRecord& goods);  // a list of its fields
Value goodsRows(const std::vector<GoodsRecord>& goods);
Value role(const Account& account);
Value balances(const Account& account);

Value done();     // {"ret": 0}
Value refusal();  // {"ret": 1, "msg": ""}

}  // namespace solvane::standin
