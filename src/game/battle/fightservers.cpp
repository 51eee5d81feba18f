/*
 * Passes the local player's moves and props on to the battle server or the copy server. Recorded
 * actions are turned into one list value first, and the message carries it together with the place
 * where the ant stands. A fight of teams and the union's boss each need a second message besides
 * the usual one.
 */
#include "game/battle/fightservers.h"

#include <nlohmann/json.hpp>

#include "game/data/playerdatalist.h"
#include "game/net/battleserver.h"
#include "game/net/copyserver.h"
#include "game/net/servermanager.h"

namespace solvane {

void BattleFightServer::sendMove(const ActionRecords& records, Point at) {
    BattleServer& server = BattleServer::instance();
    const PlayerDataList& players = PlayerDataList::instance();
    // Named because a team's fight sends it twice; each message is built from its own copy.
    const Value list = actionsToValue(records);
    server.sendMove(std::make_shared<const Value>(list), at.x, at.y);
    const bool isTeam = players.pk_type == 1;
    if (isTeam) {  // the room's owner hears of it among the fight's data too: 0 = a move
        const int seat = players.selfData().siteID;
        server.sendFightData(std::make_shared<const Value>(Value::array({0, list, seat})));
    }
}

void BattleFightServer::sendUseProp(int id) { BattleServer::instance().sendUseProp(id); }

void BattleFightServer::whenHeard(Callback<> heard) {
    const PlayerDataList& players = PlayerDataList::instance();
    const bool isAlone = players.pk_type != 1 && !players.getRobotTeam().empty();  // then nobody else ends a turn
    // When alone, heard() runs before this returns, so the caller must have finished its own
    // preparations.
    isAlone ? heard() : BattleServer::instance().whenHeard(std::move(heard));
}

void CopyFightServer::sendMove(const ActionRecords& records, Point at) {
    CopyServer::instance().sendMove(std::make_shared<const Value>(actionsToValue(records)), at.x, at.y);
}

void CopyFightServer::sendUseProp(int id) {
    CopyServer& server = CopyServer::instance();
    server.sendUseProp(id);
    if (ServerManager::instance().copyType() == ServerManager::UNION_BOSS) server.sendUnionFightUseProp(id);
}

}  // namespace solvane
