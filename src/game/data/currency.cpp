/*
 * Reads and lowers the player's balances by currency number; gold and paid coins lie in
 * AccountData, contribution in the player's own record.
 */
#include "game/data/currency.h"

#include <algorithm>

#include "game/data/accountdata.h"
#include "game/data/playerdatalist.h"

namespace solvane {

std::int64_t Currency::balance(int currency) {
    if (currency == gold) return AccountData::instance().gameGold();
    if (currency == paidCoin) return AccountData::instance().kestuCoin();
    return currency == contribution ? selfData().mdevote : 0;
}

void Currency::spend(int currency, std::int64_t amount) {
    if (amount <= 0) return;
    // A price above the balance leaves 0, not a debt: 30 less 50 gives 0.
    const std::int64_t left = std::max<std::int64_t>(0, balance(currency) - amount);
    if (currency == gold) AccountData::instance().setGameGold(left);
    if (currency == paidCoin) AccountData::instance().setKestuCoin(left);
    if (currency == contribution) selfData().mdevote = static_cast<int>(left);
}

}  // namespace solvane
