/*
 * Takes the battle and copy sessions from a server type or number to a login: the game server
 * allocates a number, the room data turns it into an address, and the session is then set up,
 * connected and logged in. Battle searches hang on this object and copy searches on copyAsker_, so
 * one can be given up while the other goes on.
 */
#include "game/net/servermanager.h"

#include "game/data/playerdatalist.h"
#include "game/net/battleserver.h"
#include "game/net/copyserver.h"
#include "game/net/gameserver.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "platform/base/log.h"

namespace solvane {

// As the game server has allocated it, for the log.
static std::string answerFor(int serverId) { return "{\"ret\":0,\"svid\":" + std::to_string(serverId) + "}"; }

void ServerManager::keepOnly(Line line) {
    if (line != Line::battle) BattleServer::instance().close();
    if (line != Line::copy) giveUpCopy();
    if (line == Line::no) PlayerDataList::instance().removePlayers();
}

// battleId_ outlives the connection, so the session is asked first.
int ServerManager::battleServer() const { return BattleServer::instance().isConnect() ? battleId_ : 0; }

void ServerManager::connectServer(Reply<fromBattle::Login> success, Reply<fromBattle::Login> fail, int serverId) {
    // Only the latest call is remembered: its callbacks replace those of an earlier one, which
    // hear nothing more.
    success_ = success;
    fail_ = fail;
    GameServer::instance().disposeRecvFun(this);  // an earlier question that had no answer
    // While connected to server 7, a request for 0 or 7 ends here; one for 9 goes on to lookUp().
    if (BattleServer::instance().isConnect() && (serverId == 0 || serverId == battleId_)) return success_({});
    if (serverId == 0) return findServer(BATTLE, *this, {this, &ServerManager::connectBattle});
    lookUp(serverId, *this, {this, [this](const ServerData& server) {
                                 // If the number belongs to another type of server, it starts over
                                 // with serverId 0 and settles for any battle server. As 0 never
                                 // reaches lookUp() from here, this can't go round in circles.
                                 server.svtype == BATTLE ? connectBattle(server) : connectServer(success_, fail_);
                             }});
}

void ServerManager::connectBattle(const ServerData& server) {
    battleId_ = server.serverID;
    logLine(LogLevel::info, "BATTLE-SERVERIP", answerFor(battleId_));
    BattleServer::instance().init(server.ip, server.port);
    BattleServer::instance().connect();
    BattleServer::instance().login({this, &ServerManager::onBattleLogin});
}

void ServerManager::findServer(int type, Owner& asker, Callback<const ServerData&> found) {
    // asker is captured by reference, so it must outlive the question; both callers pass this
    // object or its own member.
    auto allocated = [=, this, &asker](const fromGame::AllocateServer& reply) { lookUp(reply.svid, asker, found); };
    GameServer::instance().getServerIDByType(type, {&asker, allocated});
}

void ServerManager::lookUp(int serverId, Owner& asker, Callback<const ServerData&> found) {
    auto tell = [found, serverId] { found(AllRoomData::instance().getDataByID(serverId)); };
    // Port 0 marks an entry without a usable address. The list is then fetched once, and found
    // gets whatever the second look gives, possibly port 0 again.
    if (AllRoomData::instance().getDataByID(serverId).port != 0) return tell();
    GameServer::instance().getServerList({&asker, tell});  // the list is old, or never came
}

void ServerManager::giveUpBattle() {
    GameServer::instance().disposeRecvFun(this);
    BattleServer::instance().init("", 0);
}

void ServerManager::onBattleLogin(const fromBattle::Login& result) {
    logLine(LogLevel::info, "BATTLE-CONNECT", answerFor(battleId_));
    if (result.ret == 0) return success_(result);
    Notifier::instance().toast(LangManager::t("longinBattleFail") + std::to_string(result.errCode));
    BattleServer::instance().close();
    // Comes last because fail_ may call connectServer() again: with the session still open, that
    // would count as connected and report success at once.
    fail_(result);
}

void ServerManager::connectCopy(int type, Reply<fromCopy::Login> loggedIn, std::string wayBack) {
    auto onLogin = [loggedIn](const fromCopy::Login& result) {
        logLine(LogLevel::info, "CopyServer", "login: " + std::to_string(result.result));
        loggedIn(result);
    };
    auto connect = [=, this](const ServerData& server) {
        if (server.port == 0 && loggedIn.lost) return loggedIn.lost();
        CopyServer& copies = CopyServer::instance();
        copies.init(server.ip, server.port);
        copies.wayBack = wayBack;
        copies.connect();
        copies.loginSuccessful({{this, onLogin}, loggedIn.lost});
    };
    // Has to run before findServer(), since it drops everything that hangs on copyAsker_ and would
    // take the new question with it.
    giveUpCopy();
    copyType_ = type;
    findServer(type, copyAsker_, {this, connect});
}

int ServerManager::copyType() const { return CopyServer::instance().isConnect() ? copyType_ : 0; }

void ServerManager::giveUpCopy() {
    copyAsker_.dropCallbacks();
    CopyServer::instance().init("", 0);
}

}  // namespace solvane
