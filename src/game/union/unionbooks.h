// What a success of the calls about unions changes: balances, the own union's record, missions. Each function takes the
// reply, tells the player, and lets all dialogs show the record anew. They are for UnionRequest::Outcome, which calls
// them also when the dialog that asked has gone. What the game server answers is booked in net/goodsbooks.h.
#pragma once
#include "game/gateway/gametable.h"
#include "game/net/messages/unionboss.h"

namespace solvane {

void bookFounding(bool withPaidCoin);
void bookJoining(const Value& reply);  // by an invitation
void bookLeaving(const Value& reply);  // the player's own; also as the chairman, which ends the union

void bookLevelUp(GameTable::Building building, const Value& reply);
void bookDonation(GameTable::Gift gift, const Value& reply);
void bookWorship(const Value& reply);  // one that was paid, or what those received were worth
void bookDemands(int level, int power);

void bookBossReward(const fromCopy::UnionFightReward& reply);  // also a refusal

}  // namespace solvane
