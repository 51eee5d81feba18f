/*
 * Sends what the player does in lobby, room, fight and arena to a battle server, and binds
 * callbacks to its replies and pushes. Replies pass through the readers first, which update the
 * models and may withhold a reply from the callbacks. Both sides share isFightOver_, isMatching_
 * and others_, by which a room entry decides who leaves the player list; so expectRoom() has to
 * run before members of a new room are named. A failed or ended connection leads through
 * backToHall().
 */
#include "game/net/battleserver.h"

#include "game/data/logindata.h"
#include "game/data/playerdatalist.h"
#include "game/net/goodsbooks.h"
#include "game/shell/hooks.h"
#include "platform/base/log.h"
#include "platform/kit/navigator.h"
#include "platform/loop.h"

namespace solvane {

// ---- The connection

void BattleServer::onErr(ConnectFailure why) {
    BaseServer::onErr(why);
    backToHall();
}

void BattleServer::onClose() {
    BaseServer::onClose();
    backToHall();
}

void BattleServer::onDamaged(int id) {
    // Without the room entry the members wouldn't be exchanged nor BTROOM shown. Other damaged
    // replies are dropped and the line goes on.
    if (id == fromBattle::EnterRoom::id || id == fromBattle::RobotComes::id) hangUp();
}

// close() lets an attempt to connect go on, so dropConnection() has to end that. Neither gives
// notice, hence the direct call of backToHall().
void BattleServer::hangUp() {
    close();
    dropConnection();
    backToHall();
}

void BattleServer::backToHall() {
    // What has no answer, as a prop given back or a fight's end, may be lost.
    PendingChanges::instance().markStale(Holding::belongings);
    toastByLang("connectFail");
    // Answers that are owed are lost with the line, so no reply would come to hide it.
    LoadingOverlay::instance().hiddenLoading();
    Navigator::instance().show("HALL");
}

void BattleServer::login(Reply<fromBattle::Login> callback) {
    // Whoever is still listed from before goes into others_, so that a room entry after the login
    // removes him.
    expectRoom();
    ask(toBattle::Login{LoginData::instance().mid, LoginData::instance().key, selfData().toString(),
                        selfData().babyName},
        callback);
}

// ---- Lobby and room

void BattleServer::getFightList(Reply<fromBattle::RoomList> callback, int type) {
    ask(toBattle::RoomList{type}, callback);
}
// The receipt is asked before the request, so its answer marks the end of the old room's news.
// With A and B listed, the first expectRoom() notes both; if C still comes into the old room, the
// second notes A, B and C, and the entry removes all three. Sent after the request, the receipt
// could count members of the new room among the old.
void BattleServer::askForRoom(const auto& request) {
    expectRoom();
    askForReceipt({this, &BattleServer::expectRoom});  // somebody may just be coming into the old one
    send(request);
}
// Copies the list, so players added later aren't in others_. The next room entry takes the copy
// and leaves others_ empty.
void BattleServer::expectRoom() {
    isFightOver_ = isMatching_ = false;
    others_ = PlayerDataList::instance().list();
}
void BattleServer::quickJoin(int pk_type) { askForRoom(toBattle::QuickJoin{pk_type}); }
void BattleServer::createRoom(int pk_mode, int pk_type, const std::string& password) {
    askForRoom(toBattle::CreateRoom{password, pk_type, pk_mode});
}
void BattleServer::seekRoom(int roomid, const std::string& password) {
    askForRoom(toBattle::SeekRoom{roomid, password});
}
// Changes nothing here: ready and isMatching_ follow when the server's PlayerReady comes back.
void BattleServer::selfReady(bool ready) {
    logLine(LogLevel::info, "SendCmd", ready ? " selfReady: 1" : " selfReady: 0");
    send(toBattle::Ready{ready});
}
void BattleServer::sendChangeRoom() {
    logLine(LogLevel::info, "SendCmd", "changeRoom");
    askForRoom(toBattle::ChangeRoom{});
}
void BattleServer::changeCloths() { send(toBattle::ChangeClothes{uid()}); }
void BattleServer::sendMsg(const std::string& text) { send(toBattle::Chat{text}); }
void BattleServer::sendFace(int face) { send(toBattle::Face{face}); }
// The price is taken off by the reader before the callback runs, and only if the server didn't
// refuse.
void BattleServer::buyPayProp(int prop, Reply<fromBattle::BuyPayProp> callback) {
    perform(toBattle::BuyPayProp{prop}, callback);
}
void BattleServer::cancelPayProp(int prop) { send(toBattle::CancelPayProp{prop}); }
void BattleServer::askForReceipt(Callback<> heard) {
    ask(toBattle::DelayTest{}, Reply<fromBattle::DelayTest>(this, [heard] { heard(); }));
}
// Without receipts `heard` runs before this returns, so the caller must have its own state in
// order first.
void BattleServer::whenHeard(Callback<> heard) { givesReceipts_ ? askForReceipt(std::move(heard)) : heard(); }
void BattleServer::netDelayTest() {
    askForReceipt({this, [this, start = Client::of<TimeSource>().seconds()] {
                       // Each call keeps its own start. From 12.5 s to 12.5625 s gives a delay of
                       // 62.5 ms, of which 62 is sent.
                       delay = (Client::of<TimeSource>().seconds() - start) * 1000;
                       send(toBattle::Delay{static_cast<int>(delay)});
                   }});
}
void BattleServer::sendMapPROGRESS(int percent) { send(toBattle::MapProgress{percent}); }
void BattleServer::sendLoadMapComplete() {
    send(toBattle::MapLoaded{});
    // A receipt from an earlier map says nothing of this one; until the answer comes, whenHeard()
    // doesn't wait.
    givesReceipts_ = false;
    askForReceipt({this, [this] { givesReceipts_ = true; }});
}

// Doesn't hear of the player himself: the reader withholds a reply with his own mid.
void BattleServer::otherComeOn(Reply<fromBattle::PlayerComes> callback) { on(callback); }
void BattleServer::onRobotCome(Reply<fromBattle::RobotComes> callback) { on(callback); }
void BattleServer::playerReady(Reply<fromBattle::PlayerReady> callback) { on(callback); }
// The player is still listed then, marked as leaving; the next room entry removes him.
void BattleServer::onPlayerLeave(Reply<fromBattle::PlayerLeaves> callback) { on(callback); }
void BattleServer::onChangeRoomOwner(Reply<fromBattle::RoomOwner> callback) { on(callback); }
void BattleServer::syncBody(Reply<fromBattle::SyncBody> callback) { on(callback); }
void BattleServer::onChatMsg(Reply<fromBattle::Chat> callback) { on(callback); }
void BattleServer::onFace(Reply<fromBattle::Face> callback) { on(callback); }
void BattleServer::allReadyGo(Reply<fromBattle::AllReady> callback) { on(callback); }
void BattleServer::mapPROGRESS(Reply<fromBattle::MapProgress> callback) { on(callback); }
void BattleServer::onLoadMapOverTime(Reply<fromBattle::MapTimeout> callback) { on(callback); }
// The reader has already shown the message for known codes and hidden the loading overlay.
void BattleServer::onFindRoomError(Reply<fromBattle::FindRoomError> callback) { on(callback); }
void BattleServer::onFindRoomEmpty(Reply<fromBattle::NoSuchRoom> callback) { on(callback); }
void BattleServer::onChangeRoomError(Reply<fromBattle::ChangeRoomError> callback) { on(callback); }
void BattleServer::onChangeRoomFast(Reply<fromBattle::ChangeRoomTooFast> callback) { on(callback); }

// ---- Fight

void BattleServer::sendMove(Records records, double x, double y) {
    // The casts cut towards zero: 103.9 goes as 103, -0.5 as 0.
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
// The number goes out unchanged: 5 as a LuckyDraw, 6 as a VipLuckyDraw. The empty replies leave
// the result to onLuckyDraw() and onVipLuckyDraw(). A second draw of the same kind is lost while
// the first is undecided.
void BattleServer::luckyDraw(int card) {
    if (card < 6) {
        perform(toBattle::LuckyDraw{card}, Reply<fromBattle::LuckyDraw>());
    } else {
        perform(toBattle::VipLuckyDraw{card}, Reply<fromBattle::VipLuckyDraw>());
    }
}
void BattleServer::overFlop() {
    logLine(LogLevel::info, "发送翻牌命令", "");
    // Set before sending, as the server may then lead into the room: enterRoom() keeps the listed
    // players, except those leaving, only while this is true.
    isFightOver_ = true;
    send(toBattle::CardsOver{});
}
void BattleServer::sendChangeWeaponDone() { send(toBattle::ChangeWeapon{}); }

// Has to be bound anew for each fight.
void BattleServer::gameStart(Reply<fromBattle::GameStart> callback) { once(callback); }
void BattleServer::onSetSender(Reply<fromBattle::SetSender> callback) { on(callback); }
void BattleServer::otherMove(Reply<fromBattle::Move> callback) { on(callback); }
void BattleServer::onBombPoint(Reply<fromBattle::BombPoint> callback) { on(callback); }
void BattleServer::syncAnger(Reply<fromBattle::Anger> callback) { on(callback); }
void BattleServer::onUseProp(Reply<fromBattle::UseProp> callback) { on(callback); }
void BattleServer::onAntDropDead(Reply<fromBattle::DropDead> callback) { on(callback); }
// Experience has been added by then, and robots and matched opponents are marked as leaving but
// still listed, so a result can show them.
void BattleServer::onGameOver(Reply<fromBattle::GameOver> callback) { on(callback); }
void BattleServer::onLuckyDraw(Reply<fromBattle::LuckyDraw> callback) { on(callback); }
void BattleServer::onVipLuckyDraw(Reply<fromBattle::VipLuckyDraw> callback) { on(callback); }
// Heard only when ret is 0, after the new weapons are in the model.
void BattleServer::onChangeWeaponDone(Reply<fromBattle::ChangeWeapon> callback) { on(callback); }

// ---- Robots and arena

void BattleServer::robotOver(bool lost, int damage, int damageOfRobot) {
    send(toBattle::RobotFightOver{lost, damage, damageOfRobot});
}
// The receiving reader wants a number at index 0 and a seat from 0 to 3 at index 2; a message with
// seat 4 is dropped.
void BattleServer::sendFightData(Records message) { send(toBattle::FightData{std::move(message)}); }
void BattleServer::sendGameOverInRobot(int winner, const std::array<int, 4>& damage) {
    send(toBattle::TeamRobotFightOver{winner, damage});
}
void BattleServer::rankTop50(Reply<fromBattle::Top50> callback) { ask(toBattle::Top50{uid()}, callback); }
void BattleServer::rankTop50ArrowMe(Reply<fromBattle::RankAroundMe> callback) {
    ask(toBattle::RankAroundMe{uid()}, callback);
}
// More than a question on this side: the answer counts as the beginning of a fight, and its reader
// runs expectRoom().
void BattleServer::getRankIsCanFight(Reply<fromBattle::RankFightCount> callback) {
    ask(toBattle::RankFightCount{uid()}, callback);
}
void BattleServer::sendRankFightWin(std::uint32_t robotuid, bool win, const std::string& robotName) {
    send(toBattle::RankFightResult{uid(), robotuid, win, robotName});
}
void BattleServer::getRankFightHistory(Reply<fromBattle::RankHistory> callback) {
    ask(toBattle::RankHistory{uid()}, callback);
}
// The claim is kept with the request and handed back to the reader, which confirms it only if
// `done` isn't 0.
void BattleServer::getRankReward(std::uint32_t time, Reply<fromBattle::RankReward> callback) {
    perform(GoodsClaim<toBattle::RankReward>{{uid(), time}}, callback);
}
void BattleServer::getRankSomeOneEquip(std::uint32_t who, Reply<fromBattle::RankEquip> callback) {
    ask(toBattle::RankEquip{who}, callback);
}
void BattleServer::getRankActivityFightData(Reply<fromBattle::ActivityFights> callback) {
    ask(toBattle::ActivityFights{}, callback);
}
void BattleServer::getRankActivityLevelData(Reply<fromBattle::ActivityLevels> callback) {
    ask(toBattle::ActivityLevels{}, callback);
}

void BattleServer::onStartRobot(Reply<fromBattle::StartRobotFight> callback) { once(callback); }
void BattleServer::on2v2RobotGameStart(Reply<fromBattle::TeamRobotFightStart> callback) { on(callback); }
// If no timeout comes, the binding stays; bound again for the next fight, the same callback would
// be called twice.
void BattleServer::on2v2GameTimeOut(Reply<fromBattle::TeamRobotFightTimeout> callback) { once(callback); }
// The reader has filled in action and siteID, the latter from 0 to 3.
void BattleServer::onFightData(Reply<fromBattle::FightData> callback) { on(callback); }
void BattleServer::onPlayerLeaveInRobot(Reply<fromBattle::LeaveRobotFight> callback) { on(callback); }
// Also hears the answers to getRankFightHistory(), which may therefore be called without a
// callback.
void BattleServer::onRankFightHistory(Reply<fromBattle::RankHistory> callback) { on(callback); }
void BattleServer::onRankFightRewards(Reply<fromBattle::RankReward> callback) { on(callback); }

}  // namespace solvane
