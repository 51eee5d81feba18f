#include "app/datainit.h"

#include <nlohmann/json.hpp>

#include "game/data/goodslist.h"
#include "game/data/playerdatalist.h"
#include "game/gateway/remoting.h"
#include "game/shell/application.h"
#include "game/shell/constants.h"
#include "game/shell/hooks.h"
#include "game/shell/missionreport.h"
#include "platform/native/form.h"

namespace solvane {

void DataInit::init() {
    Application::log("DataInit", "readXMLDataAndRoleInfo");
    PlayerDataList::instance().removePlayers();
    selfData().forget();
    GoodsList::instance().init();  // missions and pushes may count what the last player had
    reader_.createRoleSignal.add(this, [this] { NativeForm::prepare("role", {this, &DataInit::makeRole}); });
    reader_.readCompleteSignal.addOnce(this, &DataInit::roleKnown);
    reader_.read();
    dataInitStateSignal.dispatch(State::STATE_INIT_DATA);
}

// ---- a role for whoever has none

void DataInit::makeRole() {
    const PlayerData& self = selfData();
    form_ = std::make_unique<CreateRole>();
    form_->init();
    form_->show();
    form_->setSex(self.sex);
    form_->setName(self.name);
    form_->confirmSignal.add(this, &DataInit::confirmRole);
}

void DataInit::confirmRole() {
    dataInitStateSignal.dispatch(State::STATE_CREATE_ROLE);
    form_->hidden();
    Remoting::instance().create(form_->getName(), form_->getSex(), "1|1|1|1", {this, &DataInit::onRole});
}

void DataInit::onRole(const Value& answer) {
    if (!member(answer, "error").is_null()) {  // the role may have been made all the same
        form_->destroy();
        toastByLang("jsonerror");
        return reader_.read();
    }
    if (asInt(member(answer, "ret")) != 1) {
        form_->refused();
        return;
    }
    form_->destroy();
    reader_.setRoleData(answer);
}

// ---- the game server

void DataInit::roleKnown() {
    MissionReport::instance().getMissionState();
    dataInitStateSignal.dispatch(State::STATE_CONNECT_SERVER);
    Application::log("readSelfDataCompplete", "getConnectServer");
    Remoting::instance().getCenterSever(
        {{this, &DataInit::onServers}, {this, [this] { giveUp("the gateway can't be reached"); }}});
}

void DataInit::giveUp(const char* why) {
    Application::log("DataInit", std::string("given up: ") + why);
    SessionControl::instance().logout();
    toastByLang("netError");
}

void DataInit::onServers(const Value& answer) {
    Application::log("getCenterServer", "mgid:" + std::to_string(Constants::mgid()));
    std::optional<ServerAddress> server = gameServerIn(answer);
    if (!server) return giveUp("the gateway names no game server of this group");
    Application::log("connectServer", "host:" + server->ip + " port:" + std::to_string(server->port));
    GameServer& game = GameServer::instance();
    game.init(server->ip, server->port);
    game.socketSignal.add(this, &DataInit::onSocket);
    game.goodsPart.add(this, &DataInit::awaitGoods);
    game.connect();
}

// The session tells the player of a failure itself and logs out. After a drop everything is asked again.
void DataInit::onSocket(const std::string& signal) {
    silence_.stop();
    if (signal != BaseServer::CONNECT) return;
    SessionControl::instance().connected.dispatch();
    const Callback<> lost{this, &DataInit::connectAgain};
    goods_.begin({this, [this] { dataInitStateSignal.dispatch(State::STATE_COMPLETE); }}, lost);
    GameServer::instance().getServerList();
    GameServer::instance().getSomeOneVipLevel(selfData().uid, {Callback<const fromGame::VipLevel&>(), lost});
    awaitGoods();
}

// An answer has come damaged. What is left of it stays behind on the old line.
void DataInit::connectAgain() {
    GameServer& game = GameServer::instance();
    if (!game.isConnect()) return;  // a line that has ended comes back by itself
    if (std::exchange(hasConnectedAgain_, true)) return giveUp("the game server's answers come damaged");
    game.close();
    game.connect();
}

void DataInit::awaitGoods() {
    silence_.start(patienceAtStartMilliseconds, 1, this, [this] { giveUp("the game server is silent"); });
}

}  // namespace solvane
