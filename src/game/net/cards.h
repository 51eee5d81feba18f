// What a turned card brings, on both servers that draw cards.
#pragma once
#include "game/data/accountdata.h"
#include "game/data/playerdatalist.h"
#include "game/net/messages/fight.h"

namespace solvane {

// Pays the gold if the card is the own player's, and finds out who has turned it. False when there is no card.
template <int Id>
bool takeCard(CardResult<Id>& card) {
    if (card.cardNum == -1) return false;
    PlayerDataList& players = PlayerDataList::instance();
    auto uid = static_cast<std::uint32_t>(card.uid);
    if (uid == players.selfData().uid && card.goldCount > 0) {
        AccountData::instance().setGameGold(AccountData::instance().gameGold() + card.goldCount);
    }
    if (PlayerDataList::Player player = players.getDataByUID(uid)) card.uname = player->babyName;
    return true;
}

}  // namespace solvane
