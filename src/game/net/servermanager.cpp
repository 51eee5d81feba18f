#include "game/net/servermanager.h"

#include "game/data/allroomdata.h"
#include "game/net/battleserver.h"
#include "game/net/copyserver.h"
#include "game/net/gameserver.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"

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

void ServerManager::connectCopy(int type, int serverType, Reply<fromCopy::Login> loggedIn) {
    GameServer::instance().disposeRecvFun(this);
    GameServer::instance().getServerIDByType(type,
                                             {this, [serverType, loggedIn](const fromGame::AllocateServer& reply) {
                                                  ServerData server = AllRoomData::instance().getDataByID(reply.svid);
                                                  CopyServer& copies = CopyServer::instance();
                                                  copies.init(server.ip, server.port);
                                                  copies.connect();
                                                  copies.serverType = serverType;
                                                  copies.loginSuccessful(loggedIn);
                                              }});
}

}  // namespace solvane
