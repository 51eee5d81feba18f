// The windows about another player, for the folders that can't include them. Nothing opens until src/app puts the real
// one in place (Client::use). Who is a friend stands in data/friendslist.h, befriending in gateway/friends.h.
#pragma once
#include <string>

#include "game/data/friendslist.h"
#include "platform/client.h"

namespace solvane {

class FriendBook {
  public:
    static FriendBook& instance() { return Client::of<FriendBook>(); }
    virtual ~FriendBook() = default;
    // The chat window, over everything, in a private talk with this player.
    virtual void talkTo(const std::string& /*name*/, std::uint32_t /*uid*/) {}
    // The player's card (AboutMe), over everything; it fetches what it shows.
    virtual void showCard(const FriendData& /*player*/) {}
    // What can be done with this player (talk, look, befriend), at the last touch.
    virtual void offerActions(std::uint32_t /*uid*/) {}
};

}  // namespace solvane
