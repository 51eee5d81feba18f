/*
 * Keeps three stores: the friends, the players last seen online, and the replies about single
 * players by id. Changes to the friends are announced through changed; the online list and the
 * replies change silently, except when forget empties everything.
 */
#include "game/data/friendslist.h"

#include <algorithm>

#include "game/data/valuewire.h"

namespace solvane {
namespace {

const FriendData* findIn(const FriendsList::Players& players, std::uint32_t uid) {
    auto found = std::ranges::find(players, uid, &FriendData::antId);
    // The address lies inside the vector, so adding or removing players can make it invalid.
    return found == players.end() ? nullptr : &*found;
}

}  // namespace

FriendsList::Players FriendsList::getNoMarryFriendListData(int sex) const {
    Players singles = friends_;
    // Those of the given sex are dropped, not kept. The default -1 drops somebody for the sex only
    // if the record itself says -1.
    std::erase_if(singles,
                  [sex](const FriendData& one) { return one.marrayState != FriendData::single || one.sex == sex; });
    return singles;
}

const FriendData* FriendsList::getFriendByUID(std::uint32_t uid) const { return findIn(friends_, uid); }
const FriendData* FriendsList::getOnlinePlayerByUID(std::uint32_t uid) const { return findIn(online_, uid); }

bool FriendsList::addData(const Value& rows) {
    const auto told = rowsIn(rows);
    // An empty array is a real answer and empties the list. Anything else without rows leaves
    // friends, replies and needLoad_ as they were.
    if (!rows.is_array() && told.empty()) return false;
    cards_.clear();
    friends_.clear();
    // Starts from unknown instead of the usual single, so that a state that wasn't told doesn't
    // pass for single.
    for (const Value& row : told) friends_.push_back(readValue(row, FriendData{.marrayState = FriendData::unknown}));
    needLoad_ = false;
    changed.dispatch();
    return true;
}

void FriendsList::addFriends(const FriendData& player) {
    if (isFriend(player.antId)) return;
    friends_.push_back(player);
    changed.dispatch();
}

void FriendsList::removeFriends(std::uint32_t uid) {
    // Listeners hear of it only if somebody was really removed.
    if (std::erase_if(friends_, [uid](const FriendData& one) { return one.antId == uid; }) > 0) changed.dispatch();
}

void FriendsList::addDataAboutme(const Value& reply) {
    // emplace leaves an existing entry alone, so a second reply about the same player is ignored.
    if (reply.is_array() && !reply.empty()) cards_.emplace(asInt(reply[0]), std::make_shared<const Value>(reply));
}

const Value* FriendsList::getDataAboutme(std::uint32_t mid) const {
    auto found = cards_.find(mid);
    return found == cards_.end() ? nullptr : found->second.get();
}

void FriendsList::forget() {
    friends_.clear();
    online_.clear();
    cards_.clear();
    // The next account has to load its own list, even if this one's had come.
    needLoad_ = true;
    changed.dispatch();
}

}  // namespace solvane
