// The connection with a battle server: lobby, rooms, fights, arena. Made when a feature needs it, closed when that
// leaves. It doesn't come back by itself: after a failure the player stands in the hall.
//
// Requests stand here; after each group stand the pushes, which are heard until init() unless marked "once":
//
//     BattleServer::instance().onSetSender({this, &Battlefield::onTurn});
#pragma once
#include <array>
#include <string>
#include <vector>

#include "game/data/playerdata.h"
#include "game/net/baseserver.h"
#include "game/net/messages/fight.h"
#include "game/net/messages/login.h"
#include "game/net/messages/robots.h"
#include "game/net/messages/rooms.h"
#include "platform/client.h"

namespace solvane {

class BattleServer : public BaseServer {
  public:
    static BattleServer& instance() { return Client::of<BattleServer>(); }
    BattleServer();

    // The room that the player has entered last. Entering one shows the screen "BTROOM", always anew.
    RoomEntryRecord _btRoomOptionsData;
    double delay = 0;  // ms, as measured last

    // Right after connect(). The callback hears of a refusal too, by `ret`.
    void login(Reply<fromBattle::Login> callback);

    // ---- lobby and room
    void getFightList(Reply<fromBattle::RoomList> callback, int type = 0);
    void quickJoin(int pk_type);
    void createRoom(int pk_mode, int pk_type, const std::string& password = "");
    void seekRoom(int roomid, const std::string& password = "");
    void selfReady(bool ready);
    void sendChangeRoom();
    void changeCloths();
    void sendMsg(const std::string& text);
    void sendFace(int face);
    void buyPayProp(int prop, Reply<fromBattle::BuyPayProp> callback);
    void cancelPayProp(int prop);
    void askForReceipt(Callback<> heard);  // the server has heard all that was sent before
    void whenHeard(Callback<> heard);      // the same, but at once where the server gave no receipt before the fight
    bool givesReceipts() const { return givesReceipts_; }
    void netDelayTest();
    void sendMapPROGRESS(int percent);
    void sendLoadMapComplete();

    void otherComeOn(Reply<fromBattle::PlayerComes> callback);
    void onRobotCome(Reply<fromBattle::RobotComes> callback);
    void playerReady(Reply<fromBattle::PlayerReady> callback);
    void onPlayerLeave(Reply<fromBattle::PlayerLeaves> callback);
    void onChangeRoomOwner(Reply<fromBattle::RoomOwner> callback);
    void syncBody(Reply<fromBattle::SyncBody> callback);
    void onChatMsg(Reply<fromBattle::Chat> callback);
    void onFace(Reply<fromBattle::Face> callback);
    void allReadyGo(Reply<fromBattle::AllReady> callback);
    void mapPROGRESS(Reply<fromBattle::MapProgress> callback);
    void onLoadMapOverTime(Reply<fromBattle::MapTimeout> callback);
    void onFindRoomError(Reply<fromBattle::FindRoomError> callback);
    void onFindRoomEmpty(Reply<fromBattle::NoSuchRoom> callback);
    void onChangeRoomError(Reply<fromBattle::ChangeRoomError> callback);
    void onChangeRoomFast(Reply<fromBattle::ChangeRoomTooFast> callback);

    // ---- fight
    void sendMove(Records records, double x, double y);
    void sendCannonball(double x, double y, int bullet, std::vector<std::array<int, 7>> hits);
    void sendLand();
    void sendComplete();
    void sendOvertime();
    void giveUp();
    void sendDeductionHP();
    void sendUseProp(int type);
    void luckyDraw(int card);  // 6 and more are those of VIP players
    void overFlop();
    void sendChangeWeaponDone();

    void gameStart(Reply<fromBattle::GameStart> callback);  // once
    void onSetSender(Reply<fromBattle::SetSender> callback);
    void otherMove(Reply<fromBattle::Move> callback);
    void onBombPoint(Reply<fromBattle::BombPoint> callback);
    void syncAnger(Reply<fromBattle::Anger> callback);
    void onUseProp(Reply<fromBattle::UseProp> callback);
    void onAntDropDead(Reply<fromBattle::DropDead> callback);
    void onGameOver(Reply<fromBattle::GameOver> callback);
    void onLuckyDraw(Reply<fromBattle::LuckyDraw> callback);
    void onVipLuckyDraw(Reply<fromBattle::VipLuckyDraw> callback);
    void onChangeWeaponDone(Reply<fromBattle::ChangeWeapon> callback);

    // ---- robots and arena
    void robotOver(bool lost, int damage, int damageOfRobot);
    void sendFightData(Records message);
    void sendGameOverInRobot(int winner, const std::array<int, 4>& damage);
    void rankTop50(Reply<fromBattle::Top50> callback = {});
    void rankTop50ArrowMe(Reply<fromBattle::RankAroundMe> callback = {});
    void getRankIsCanFight(Reply<fromBattle::RankFightCount> callback);
    void sendRankFightWin(std::uint32_t robotuid, bool win, const std::string& robotName);
    void getRankFightHistory(Reply<fromBattle::RankHistory> callback = {});
    void getRankReward(std::uint32_t time, Reply<fromBattle::RankReward> callback = {});
    void getRankSomeOneEquip(std::uint32_t uid, Reply<fromBattle::RankEquip> callback);
    void getRankActivityFightData(Reply<fromBattle::ActivityFights> callback);
    void getRankActivityLevelData(Reply<fromBattle::ActivityLevels> callback);

    void onStartRobot(Reply<fromBattle::StartRobotFight> callback);  // once
    void on2v2RobotGameStart(Reply<fromBattle::TeamRobotFightStart> callback);
    void on2v2GameTimeOut(Reply<fromBattle::TeamRobotFightTimeout> callback);  // once
    void onFightData(Reply<fromBattle::FightData> callback);
    void onPlayerLeaveInRobot(Reply<fromBattle::LeaveRobotFight> callback);
    void onRankFightHistory(Reply<fromBattle::RankHistory> callback);
    void onRankFightRewards(Reply<fromBattle::RankReward> callback);

    // For when client and server may no longer agree on where the player is: ends the line; to the hall with a word.
    void hangUp();

  protected:
    void onDamaged(int id) override;
    void onErr(ConnectFailure why) override;
    void onClose() override;

    bool givesReceipts_ = false;  // askForReceipt() has been answered since this map was loaded

  private:
    struct Readers;  // what replies do to the models

    void backToHall();
    void askForRoom(const auto& request);

    // Servers name the members of a room before the entry into it, after it, or both.
    void expectRoom();                     // its members are those who are named from now on
    bool isFightOver_ = false;             // the next room is that of the last fight, with the players who are listed
    bool isMatching_ = false;              // ready since `expectRoom`, so an opponent may have been found
    std::vector<Ref<PlayerData>> others_;  // who is listed, but not of the room that comes next; empty: all
};

}  // namespace solvane
