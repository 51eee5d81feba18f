/*
 * Turns an account into the records that the gateway's answers carry, and builds the two plain
 * outcomes, without changing the account.
 */
#include "answers.h"

#include <nlohmann/json.hpp>

namespace solvane::standin {

RoleRecord role(const Account& a) {
    return {.mid = a.mid,
            .babyName = a.babyName,
            .appearance = a.appearance,
            .babySex = a.babySex,
            .exp = a.exp,
            .win = a.win,
            .fail = a.fail,
            .runaway = a.flee,
            .kill = 0,
            .freshpack = a.lessons};
}
Balances balances(const Account& a) {
    // The casts are needed because braces refuse to turn a whole number into a double by
    // themselves.
    return {
        .gold = static_cast<double>(a.gold), .freeCoin = 0, .kestuCoin = static_cast<double>(a.coin), .aucteCoin = 0};
}

std::vector<GoodsRecord> wornBy(const Account& a) {
    std::vector<GoodsRecord> worn;
    for (const auto& [slot, onlyID] : a.worn) worn.push_back(a.goods.at(onlyID));
    return worn;
}

Value done() { return {{"ret", 0}}; }
Value refusal() { return {{"ret", 1}, {"msg", ""}}; }

}  // namespace solvane::standin
