#include "game/battle/fightservers.h"

#include <nlohmann/json.hpp>

#include "game/data/playerdatalist.h"
#include "game/net/battleserver.h"
#include "game/net/copyserver.h"

namespace solvane {

void BattleFightServer::sendMove(const ActionRecords& records, Point at, Callback<> heard) {
    const Value list = actionsToValue(records);
    BattleServer::instance().sendMove(std::make_shared<const Value>(list), at.x, at.y);
    const PlayerDataList& players = PlayerDataList::instance();
    if (players.getRobotTeam().empty()) {
        BattleServer::instance().whenHeard(std::move(heard));
    } else {
        heard();  // a client ends the turns
    }
    if (players.pk_type != 1) return;
    // In a team the room's owner hears of it among the fight's data too: 0 = a move.
    const int seat = static_cast<int>(players.selfData().siteID);
    BattleServer::instance().sendFightData(std::make_shared<const Value>(Value::array({0, list, seat})));
}

void BattleFightServer::sendUseProp(int id) { BattleServer::instance().sendUseProp(id); }

void CopyFightServer::sendMove(const ActionRecords& records, Point at, Callback<> heard) {
    CopyServer::instance().sendMove(std::make_shared<const Value>(actionsToValue(records)), at.x, at.y);
    heard();
}

void CopyFightServer::sendUseProp(int id) {
    CopyServer& server = CopyServer::instance();
    server.sendUseProp(id);
    if (server.serverType == 1) server.sendUnionFightUseProp(id);
}

}  // namespace solvane
