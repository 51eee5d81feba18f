#include "app/datainit.h"

#include <algorithm>
#include <map>
#include <nlohmann/json.hpp>
#include <set>

#include "game/data/accountdata.h"
#include "game/data/goodslist.h"
#include "game/data/localdata.h"
#include "game/data/playerdatalist.h"
#include "game/gateway/remoting.h"
#include "game/net/vipmanager.h"
#include "game/shell/application.h"
#include "game/shell/constants.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/shell/missionreport.h"
#include "platform/base/numbers.h"
#include "platform/base/text.h"
#include "platform/native/form.h"

namespace solvane {

void DataInit::init() {
    Application::log("DataInit", "readXMLDataAndRoleInfo");
    PlayerDataList::instance().removePlayers();
    selfData().forget();
    reader_.createRoleSignal.add(this, [this] { NativeForm::prepare("role", {this, &DataInit::makeRole}); });
    reader_.readCompleteSignal.addOnce(this, &DataInit::roleKnown);
    reader_.read();
    dataInitStateSignal.dispatch(State::STATE_INIT_DATA);
}

// ---- a role for who has none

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
    // When it can't be reached, the player has been told.
    Remoting::instance().getCenterSever({this, &DataInit::onServers},
                                        {this, [] { SessionControl::instance().logout(); }});
}

void DataInit::giveUp() {
    SessionControl::instance().logout();
    toastByLang("netError");
}

void DataInit::onServers(const Value& answer) {
    constexpr int patience = 20000;  // ms, for the connection and all that is asked over it
    Application::log("getCenterServer", "mgid:" + std::to_string(Constants::mgid()));
    std::optional<ServerAddress> server = gameServerIn(answer);
    if (!server) return giveUp();
    patience_.start(patience, 1, this, &DataInit::giveUp);
    Application::log("connectServer", "host:" + server->ip + " port:" + std::to_string(server->port));
    GameServer& game = GameServer::instance();
    game.init(server->ip, server->port);
    game.socketSignal.addOnce(this, &DataInit::onSocket);
    game.connect();
}

// The session tells the player of a failure itself and logs out.
void DataInit::onSocket(const std::string& signal) {
    if (signal != BaseServer::CONNECT) return;
    SessionControl::instance().connected.dispatch();
    GameServer& game = GameServer::instance();
    game.getAllGoods({this, [this](const fromGame::AllGoods& all) {
                          goods_ = all.list;
                          GameServer::instance().getMemBody({this, &DataInit::onBody});
                      }});
    game.getServerList();
    VipManager::instance().getSelfVipInfo();
}

void DataInit::onBody(const fromGame::BodyGoods& worn) {
    placeGoods(goods_, worn);
    goods_.clear();
    dataInitStateSignal.dispatch(State::STATE_COMPLETE);
}

// ---- the bag

namespace {

// "onlyID|place,onlyID|place"; of an item named twice the last counts.
std::map<int, int> savedPlaces(const std::string& text) {
    std::map<int, int> places;
    for (const std::string& pair : splitFilled(text, ",")) {
        std::vector<std::string> parts = split(pair, "|");
        if (parts.size() >= 2) places[toInt(parts[0])] = toInt(parts[1]);
    }
    return places;
}

}  // namespace

void placeGoods(const std::vector<GoodsRecord>& goods, const fromGame::BodyGoods& worn) {
    GoodsList& list = GoodsList::instance();
    list.init();
    std::map<int, int> saved = savedPlaces(worn.places);
    std::set<int> given;
    for (const GoodsRecord& record : goods) {
        auto known = saved.find(record.onlyID);
        int place = known == saved.end() ? 0 : known->second;
        if (place == 1 || given.count(place)) place = 0;
        if (std::find(worn.worn.begin(), worn.worn.end(), record.onlyID) != worn.worn.end()) place = 1;
        given.insert(place);
        list.addGoodsByStr(record)->place = place;
    }
    for (std::size_t slot = 0; slot < worn.worn.size(); ++slot) {
        int onlyID = worn.worn[slot];
        if (onlyID == 0) continue;
        GoodsList::Item item = list.getGoodsByOnlyID(onlyID);
        std::string name(bodySlots[slot]);
        if (item->onlyID != onlyID) {
            Application::error("DataInit", "nothing in the bag is worn as " + name);
            continue;
        }
        item->placeDec = name;
        if (item->stutas != 0) continue;
        list.inBodyExpiration.push_back(item);
        item->place = 0;
        GameServer::instance().setMemBody(name, false, onlyID);
    }
}

}  // namespace solvane
