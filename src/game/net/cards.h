// What a turned card brings, on both servers that draw cards.
#pragma once
#include <set>

#include "game/data/accountdata.h"
#include "game/data/playerdatalist.h"
#include "game/net/messages/fight.h"
#include "platform/client.h"

namespace solvane {

struct TurnedCards {
    std::set<std::pair<std::uint32_t, int>> cards;  // since the end of the last fight: player and number
};

// A fight is over: all cards lie face down.
inline void dealCards() { Client::of<TurnedCards>() = {}; }

// Pays the gold if the card is the own player's, and finds out who has turned it. False for one that was told before,
// and when somebody else has got none.
template <int Id>
bool takeCard(CardResult<Id>& card) {
    PlayerDataList& players = PlayerDataList::instance();
    card.isOwn = card.uid == players.selfData().uid;
    if (card.cardNum == -1) return card.isOwn;
    if (!Client::of<TurnedCards>().cards.emplace(card.uid, card.cardNum).second) return false;
    if (card.isOwn && card.goldCount > 0) {
        AccountData::instance().setGameGold(AccountData::instance().gameGold() + card.goldCount);
    }
    if (PlayerDataList::Player player = players.getDataByUID(card.uid)) card.uname = player->babyName;
    return true;
}

}  // namespace solvane
