#include "game/net/servermanager.h"

#include "game/data/allroomdata.h"
#include "game/net/battleserver.h"
#include "game/net/copyserver.h"
#include "game/net/gameserver.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "platform/base/log.h"

namespace solvane {

ServerManager& ServerManager::instance() { return Client::of<ServerManager>(); }

void ServerManager::connectServer(Reply<fromBattle::Login> success, Reply<fromBattle::Login> fail) {
    success_ = success;
    fail_ = fail;
    if (BattleServer::instance().isConnect()) return success_({});
    GameServer::instance().disposeRecvFun(this);  // an earlier question that had no answer
    GameServer::instance().getServerIDByType(BATTLE,
                                             {this, [this](const fromGame::AllocateServer& reply) {
                                                  ServerData server = AllRoomData::instance().getDataByID(reply.svid);
                                                  BattleServer::instance().init(server.ip, server.port);
                                                  BattleServer::instance().connect();
                                                  BattleServer::instance().login({this, &ServerManager::onBattleLogin});
                                              }});
}

void ServerManager::giveUpBattle() {
    GameServer::instance().disposeRecvFun(this);
    BattleServer::instance().init("", 0);
}

void ServerManager::onBattleLogin(const fromBattle::Login& result) {
    if (result.ret == 0) return success_(result);
    Notifier::instance().toast(LangManager::t("longinBattleFail") + std::to_string(result.errCode));
    BattleServer::instance().close();
    fail_(result);
}

void ServerManager::connectCopy(int type, int serverType, Reply<fromCopy::Login> loggedIn, std::string wayBack) {
    auto onLogin = [loggedIn](const fromCopy::Login& result) {
        logLine(LogLevel::info, "CopyServer", "login: " + std::to_string(result.result));
        loggedIn(result);
    };
    auto connect = [=, this](const fromGame::AllocateServer& reply) {
        const ServerData server = AllRoomData::instance().getDataByID(reply.svid);
        CopyServer& copies = CopyServer::instance();
        copies.init(server.ip, server.port);
        copies.serverType = serverType;
        copies.wayBack = wayBack;
        copies.connect();
        copies.loginSuccessful({this, onLogin});
    };
    copyAsker_.dropCallbacks();  // an earlier question that had no answer
    GameServer::instance().getServerIDByType(type, {&copyAsker_, connect});
}

void ServerManager::giveUpCopy() {
    copyAsker_.dropCallbacks();
    CopyServer::instance().init("", 0);
}

}  // namespace solvane
