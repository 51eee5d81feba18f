/*
 * Keeps each account's list of friends as ids and looks the accounts up anew for every answer, so
 * names and levels are current. Adding or deleting changes only the list of the player who asks,
 * not the friend's.
 */
#include "friends.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "game/data/friendslist.h"
#include "servers/answers.h"
#include "weddings.h"

namespace solvane::standin {

FriendRules::FriendRules(Stage& stage) : Feature(stage) {
    onMethod("GameFriends.getFrds", &FriendRules::list);
    onMethod("GameFriends.addFriend", &FriendRules::addFriend);
    onMethod("GameFriends.deleteFriend", &FriendRules::deleteFriend);
    onMethod("GameFriends.getMemStatus", &FriendRules::getMemStatus);
}

bool FriendRules::hasCompany(const Account& account) const {
    // One friend who isn't a robot is enough; an empty list means no company.
    return std::ranges::any_of(account.friends, [this](std::uint32_t mid) { return !world.find(mid)->robot; });
}

Value FriendRules::list(Account& a, const Value&) {
    Value list = Value::array();
    for (std::uint32_t mid : a.friends) {
        const Account& one = *world.find(mid);
        list.push_back(FriendData{.antId = one.mid,
                                  .nickName = one.babyName,
                                  .level = one.level(),
                                  .marrayState = other<WeddingRules>().marryState(one),
                                  .sex = one.babySex});
    }
    return list;
}

Value FriendRules::addFriend(Account& a, const Value& param) {
    const std::uint32_t mid = asInt(entry(param, 0));
    const Account* other = world.find(mid);
    // Unknown ids, the player himself and friends already listed are refused. list and hasCompany
    // use what world.find gives for a stored id without asking whether it is there, so this check
    // has to come before the id is stored.
    if (!other || other == &a || std::count(a.friends.begin(), a.friends.end(), mid)) return 1;
    a.friends.push_back(mid);
    return 0;
}

Value FriendRules::deleteFriend(Account& a, const Value& param) {
    const std::uint32_t mid = asInt(entry(param, 0));
    if (std::erase(a.friends, mid) > 0) return true;
    return {{"error", 1}};
}

Value FriendRules::getMemStatus(Account&, const Value& param) {
    const Account* other = world.find(asInt(param));
    // Anybody known to the world may be looked at, friend or not.
    if (!other) return {{"error", 1}};
    return PlayerCard{other->mid, role(*other), wornBy(*other)};
}

}  // namespace solvane::standin
