#include "game/net/battleserver.h"

#include <nlohmann/json.hpp>

#include "game/data/goodslist.h"
#include "game/data/logindata.h"
#include "game/net/cards.h"
#include "game/net/messages/all.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "platform/base/log.h"
#include "platform/kit/navigator.h"
#include "platform/loop.h"

namespace solvane {

namespace {

PlayerData& self() { return PlayerDataList::instance().selfData(); }
int uid() { return static_cast<int>(self().uid); }
void toast(std::string_view key) { Notifier::instance().toast(LangManager::t(key)); }

}  // namespace

BattleServer& BattleServer::instance() { return Client::of<BattleServer>(); }

BattleServer::BattleServer() : Session("BattleServer") {
    readsAll<BattleReplies>([this](auto& reply) { return apply(reply); });
}

// ---- The connection

void BattleServer::onFailed(ConnectFailure why) {
    Session::onFailed(why);
    backToHall();
}

void BattleServer::onLost() {
    Session::onLost();
    backToHall();
}

void BattleServer::backToHall() {
    toast("connectFail");
    LoadingOverlay::instance().hiddenLoading();
    Navigator::instance().show("HALL");
}

void BattleServer::login(Reply<fromBattle::Login> callback) {
    ask(toBattle::Login{LoginData::instance().mid, LoginData::instance().key, self().toString(), self().babyName},
        callback);
}

bool BattleServer::apply(fromBattle::Login& reply) {
    self().setExp(reply.exp);
    GoodsList::instance().resetBodyGoods(reply.goodsStr);
    if (!reply.btprop.empty()) GoodsList::instance().setPayPorps(reply.btprop);
    self().ranking = reply.rank;
    return true;
}

bool BattleServer::apply(fromBattle::LoginFailed& reply) {
    fromBattle::Login refused;
    refused.ret = 1;
    refused.errCode = reply.errCode;
    call(refused);
    return false;
}

// ---- Lobby and room

void BattleServer::getFightList(Reply<fromBattle::RoomList> callback, int type) {
    ask(toBattle::RoomList{type}, callback);
}
void BattleServer::quickJoin(int pk_type) { send(toBattle::QuickJoin{pk_type}); }
void BattleServer::createRoom(int pk_mode, int pk_type, const std::string& password) {
    send(toBattle::CreateRoom{password, pk_type, pk_mode});
}
void BattleServer::seekRoom(int roomid, const std::string& password) { send(toBattle::SeekRoom{roomid, password}); }
void BattleServer::selfReady(bool ready) { send(toBattle::Ready{ready}); }
void BattleServer::sendChangeRoom() { send(toBattle::ChangeRoom{}); }
void BattleServer::changeCloths() { send(toBattle::ChangeClothes{uid()}); }
void BattleServer::sendMsg(const std::string& text) { send(toBattle::Chat{text}); }
void BattleServer::sendFace(int face) { send(toBattle::Face{face}); }
void BattleServer::buyPayProp(int prop) { send(toBattle::BuyPayProp{prop}); }
void BattleServer::cancelPayProp(int prop) { send(toBattle::CancelPayProp{prop}); }
void BattleServer::netDelayTest() {
    double start = Client::of<TimeSource>().seconds();
    send(toBattle::DelayTest{});
    once<fromBattle::DelayTest>(this, [this, start] {
        delay = (Client::of<TimeSource>().seconds() - start) * 1000;
        send(toBattle::Delay{static_cast<int>(delay)});
    });
}
void BattleServer::sendMapPROGRESS(int percent) { send(toBattle::MapProgress{percent}); }
void BattleServer::sendLoadMapComplete() { send(toBattle::MapLoaded{}); }

bool BattleServer::apply(fromBattle::EnterRoom& reply) {
    room = reply;
    self().siteID = static_cast<std::uint32_t>(reply.siteID);
    self().team = reply.team;
    self().houseOwner = reply.isHouseOwner;
    Navigator& navigator = Navigator::instance();
    if (navigator.activeId() == "BTROOM") navigator.clear();
    navigator.show("BTROOM");
    return true;
}

bool BattleServer::apply(fromBattle::PlayerComes& reply) {
    PlayerDataList::instance().addPlayer(reply);
    return true;
}

bool BattleServer::apply(fromBattle::FindRoomError& reply) {
    if (reply.code == 1) toast("net_gamestart");
    if (reply.code == 2) toast("net_roomfull");
    if (reply.code == 4 || reply.code == 7) toast("passwordWrong");
    LoadingOverlay::instance().hiddenLoading();
    logLine(LogLevel::info, "BattleServer", "no entry into the room: " + std::to_string(reply.code));
    if (self().inFight()) Navigator::instance().show("SHOW_BT_HALL");
    return true;
}

bool BattleServer::apply(fromBattle::NoSuchRoom&) {
    toast("net_notroom");
    return true;
}

// ---- Fight

void BattleServer::sendMove(Records records, double x, double y) {
    send(toBattle::Move{std::move(records), static_cast<int>(x), static_cast<int>(y)});
}
void BattleServer::sendCannonball(double x, double y, int bullet, std::vector<std::array<int, 7>> hits) {
    send(toBattle::BombPoint{static_cast<int>(x), static_cast<int>(y), bullet, 0, std::move(hits)});
}
void BattleServer::sendLand() { send(toBattle::Landed{}); }
void BattleServer::sendComplete() { send(toBattle::ActionComplete{}); }
void BattleServer::sendOvertime() { send(toBattle::Overtime{}); }
void BattleServer::giveUp() { send(toBattle::GiveUp{}); }
void BattleServer::sendDeductionHP() { send(toBattle::FellOff{}); }
void BattleServer::sendUseProp(int type) { send(toBattle::UseProp{type}); }
void BattleServer::luckyDraw(int card) {
    if (card < 6) {
        send(toBattle::LuckyDraw{card});
    } else {
        send(toBattle::VipLuckyDraw{card});
    }
}
void BattleServer::overFlop() { send(toBattle::CardsOver{}); }
void BattleServer::sendChangeWeaponDone() { send(toBattle::ChangeWeapon{}); }

bool BattleServer::apply(fromBattle::BombPoint& reply) {
    if (static_cast<std::uint32_t>(reply.senderSiteID) != self().siteID) impact.dispatch(reply);
    return true;
}

bool BattleServer::apply(fromBattle::LuckyDraw& reply) { return takeCard(reply); }
bool BattleServer::apply(fromBattle::VipLuckyDraw& reply) { return takeCard(reply); }
bool BattleServer::apply(fromBattle::GoodsWon& reply) {
    GoodsList::instance().addGoodsByStr(reply.goods);
    return true;
}
bool BattleServer::apply(fromBattle::ChangeWeapon& reply) { return reply.ret == 0; }

// ---- Robots and arena

// Another player's client has made it: what isn't [number, anything, seat] is dropped.
bool BattleServer::apply(fromBattle::FightData& reply) {
    const Value &action = entry(*reply.message, 0), &seat = entry(*reply.message, 2);
    if (!action.is_number() || !seat.is_number()) return false;
    reply.action = asInt(action);
    reply.siteID = asInt(seat);
    return reply.siteID >= 0 && reply.siteID < 4;
}

void BattleServer::robotOver(bool lost, int damage, int damageOfRobot) {
    send(toBattle::RobotFightOver{lost, damage, damageOfRobot});
}
void BattleServer::sendFightData(Records message) { send(toBattle::FightData{std::move(message)}); }
void BattleServer::sendGameOverInRobot(int winner, const std::array<int, 4>& damage) {
    send(toBattle::TeamRobotFightOver{winner, damage});
}
void BattleServer::rankTop50(Reply<fromBattle::Top50> callback) { ask(toBattle::Top50{uid()}, callback); }
void BattleServer::rankTop50ArrowMe(Reply<fromBattle::RankAroundMe> callback) {
    ask(toBattle::RankAroundMe{uid()}, callback);
}
void BattleServer::getRankIsCanFight(Reply<fromBattle::RankFightCount> callback) {
    ask(toBattle::RankFightCount{uid()}, callback);
}
void BattleServer::sendRankFightWin(int robotuid, bool win, const std::string& robotName) {
    send(toBattle::RankFightResult{uid(), robotuid, win, robotName});
}
void BattleServer::getRankFightHistory(Reply<fromBattle::RankHistory> callback) {
    ask(toBattle::RankHistory{uid()}, callback);
}
void BattleServer::getRankReward(std::uint32_t time, Reply<fromBattle::RankReward> callback) {
    ask(toBattle::RankReward{uid(), time}, callback);
}
void BattleServer::getRankSomeOneEquip(int who, Reply<fromBattle::RankEquip> callback) {
    ask(toBattle::RankEquip{who}, callback);
}
void BattleServer::getRankActivityFightData(Reply<fromBattle::ActivityFights> callback) {
    ask(toBattle::ActivityFights{}, callback);
}
void BattleServer::getRankActivityLevelData(Reply<fromBattle::ActivityLevels> callback) {
    ask(toBattle::ActivityLevels{}, callback);
}

}  // namespace solvane
