// How the gateway tells what many of its methods tell.
#pragma once
#include <vector>

#include "game/data/gatewayrecords.h"
#include "game/data/valuewire.h"
#include "world.h"

namespace solvane::standin {

RoleRecord role(const Account& account);
Balances balances(const Account& account);
std::vector<GoodsRecord> wornBy(const Account& account);

Value done();     // {"ret": 0}
Value refusal();  // {"ret": 1, "msg": ""}

}  // namespace solvane::standin
