/*
 * Sets running goods to expired once their end has come, for the accounts in world.players();
 * goods without a term are passed over.
 */
#include "expiry.h"

namespace solvane::standin {

constexpr int expired = 0, running = 2;  // GoodsRecord::stutas

void ExpiryRules::tick() {
    const std::int64_t now = world.now();
    for (Account* player : world.players()) {
        for (auto& [onlyID, goods] : player->goods) {
            if (goods.stutas == running && goods.termofvalidity > 0 && goods.expiration <= now) goods.stutas = expired;
        }
    }
}

}  // namespace solvane::standin
