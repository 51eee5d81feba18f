// The connection with a battle server: lobby, rooms, fights, arena. Made when a feature needs it, closed when that
// leaves. It doesn't come back by itself: after a failure the player stands in the hall.
//
// Requests stand here; what comes unasked is heard with on():
//
//     BattleServer::instance().on<fromBattle::SetSender>(this, &Battlefield::onTurn);
#pragma once
#include <array>
#include <string>
#include <vector>

#include "game/net/messages/fight.h"
#include "game/net/messages/login.h"
#include "game/net/messages/robots.h"
#include "game/net/messages/rooms.h"
#include "game/net/session.h"

namespace solvane {

class BattleServer : public Session {
  public:
    static BattleServer& instance();
    BattleServer();

    // The room that the player has entered last. Entering one shows the screen "BTROOM", always anew.
    fromBattle::EnterRoom room;
    // Another player's shot has landed: heard before the callbacks of BombPoint, and after init() too.
    Signal<const fromBattle::BombPoint&> impact;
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
    void buyPayProp(int prop);
    void cancelPayProp(int prop);
    void netDelayTest();
    void sendMapPROGRESS(int percent);
    void sendLoadMapComplete();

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

    // ---- robots and arena
    void robotOver(bool lost, int damage, int damageOfRobot);
    void sendFightData(Records message);
    void sendGameOverInRobot(int winner, const std::array<int, 4>& damage);
    void rankTop50(Reply<fromBattle::Top50> callback = {});
    void rankTop50ArrowMe(Reply<fromBattle::RankAroundMe> callback = {});
    void getRankIsCanFight(Reply<fromBattle::RankFightCount> callback = {});
    void sendRankFightWin(int robotuid, bool win, const std::string& robotName);
    void getRankFightHistory(Reply<fromBattle::RankHistory> callback = {});
    void getRankReward(std::uint32_t time, Reply<fromBattle::RankReward> callback = {});
    void getRankSomeOneEquip(int uid, Reply<fromBattle::RankEquip> callback = {});
    void getRankActivityFightData(Reply<fromBattle::ActivityFights> callback);
    void getRankActivityLevelData(Reply<fromBattle::ActivityLevels> callback);

  protected:
    void onFailed(ConnectFailure why) override;
    void onLost() override;

  private:
    void backToHall();

    // What replies do before the callbacks hear of them; false: callbacks don't.
    template <class M>
    bool apply(M&) {
        return true;
    }
    bool apply(fromBattle::Login& reply);
    bool apply(fromBattle::LoginFailed& reply);
    bool apply(fromBattle::EnterRoom& reply);
    bool apply(fromBattle::PlayerComes& reply);
    bool apply(fromBattle::FindRoomError& reply);
    bool apply(fromBattle::NoSuchRoom& reply);
    bool apply(fromBattle::BombPoint& reply);
    bool apply(fromBattle::LuckyDraw& reply);
    bool apply(fromBattle::VipLuckyDraw& reply);
    bool apply(fromBattle::GoodsWon& reply);
    bool apply(fromBattle::ChangeWeapon& reply);
    bool apply(fromBattle::FightData& reply);
};

}  // namespace solvane
