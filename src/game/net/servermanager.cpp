#include "game/net/servermanager.h"

#include "game/data/playerdatalist.h"
#include "game/net/battleserver.h"
#include "game/net/copyserver.h"
#include "game/net/gameserver.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "platform/base/log.h"

namespace solvane {

void ServerManager::keepOnly(Line line) {
    if (line != Line::battle) BattleServer::instance().close();
    if (line != Line::copy) giveUpCopy();
    if (line == Line::no) PlayerDataList::instance().removePlayers();
}

void ServerManager::connectServer(Reply<fromBattle::Login> success, Reply<fromBattle::Login> fail) {
    success_ = success;
    fail_ = fail;
    if (BattleServer::instance().isConnect()) return success_({});
    findServer(BATTLE, *this, {this, [this](const ServerData& server) {
                                   allocated_ = "{\"ret\":0,\"svid\":" + std::to_string(server.serverID) + "}";
                                   logLine(LogLevel::info, "BATTLE-SERVERIP", allocated_);
                                   BattleServer::instance().init(server.ip, server.port);
                                   BattleServer::instance().connect();
                                   BattleServer::instance().login({this, &ServerManager::onBattleLogin});
                               }});
}

void ServerManager::findServer(int type, Owner& asker, Callback<const ServerData&> found) {
    GameServer& game = GameServer::instance();
    game.disposeRecvFun(&asker);  // an earlier question that had no answer
    auto allocated = [&asker, found](const fromGame::AllocateServer& reply) {
        auto lookUp = [found, id = reply.svid] { found(AllRoomData::instance().getDataByID(id)); };
        if (AllRoomData::instance().getDataByID(reply.svid).port != 0) return lookUp();
        GameServer::instance().getServerList({&asker, lookUp});  // the list is old, or never came
    };
    game.getServerIDByType(type, {&asker, allocated});
}

void ServerManager::giveUpBattle() {
    GameServer::instance().disposeRecvFun(this);
    BattleServer::instance().init("", 0);
}

void ServerManager::onBattleLogin(const fromBattle::Login& result) {
    logLine(LogLevel::info, "BATTLE-CONNECT", allocated_);
    if (result.ret == 0) return success_(result);
    Notifier::instance().toast(LangManager::t("longinBattleFail") + std::to_string(result.errCode));
    BattleServer::instance().close();
    fail_(result);
}

void ServerManager::connectCopy(int type, Reply<fromCopy::Login> loggedIn, std::string wayBack) {
    auto onLogin = [loggedIn](const fromCopy::Login& result) {
        logLine(LogLevel::info, "CopyServer", "login: " + std::to_string(result.result));
        loggedIn(result);
    };
    auto connect = [=, this](const ServerData& server) {
        CopyServer& copies = CopyServer::instance();
        copies.init(server.ip, server.port);
        copies.wayBack = wayBack;
        copies.connect();
        copies.loginSuccessful({{this, onLogin}, loggedIn.lost});
    };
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
