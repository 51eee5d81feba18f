// What screens do with friends through the gateway. Each keeps FriendsList true, also when its caller has gone by the
// time of the answer. `done` hears whether it is known to have worked.
#pragma once
#include "game/data/friendslist.h"
#include "game/gateway/gateway.h"

namespace solvane {

void resetMyFriendsList(Callback<bool> done = {});  // a refusal keeps the list as it is
void needFriends(Callback<bool> done = {});         // the same, but only while the list hasn't come; else at once

// Both tell the player of a success; a refused parting and a lost answer are told too.
void befriend(const FriendData& player, Callback<bool> done = {});
void unfriend(std::uint32_t uid, Callback<bool> done = {});

// The reply of Remoting::getMemStatus: at once when it is kept, else it is fetched and kept.
void needAboutMe(std::uint32_t mid, const Answer& answer);

}  // namespace solvane
