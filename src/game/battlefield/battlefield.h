// "BATTLEFIELD": players against players, one or two on each side.
//
// The server names whose turn it is, reckons the losses and decides the end. Every client moves the ants and flies the
// shells by itself; where another player's shells land comes from the client that fired them.
#pragma once
#include <map>
#include <optional>
#include <vector>

#include "game/battlefield/versusworld.h"
#include "game/net/messages/rooms.h"

namespace solvane {

class OtherCharacterCtrl;

class Battlefield : public VersusWorld {
  public:
    bool relaysLandings() const override { return true; }
    void reportWeaponChange(const GoodsData& weapon) override;

  protected:
    void startGame() override;
    void slottingCompleteSignalHandle(int seat, Landing& landing) override;
    void actionCompleteHandle(int seat) override;
    void dieSignalHandle(int seat, const std::string& how) override;
    void onTimeOver() override;
    void onPassBtnHandle() override;
    bool isMyCtrl() override { return seat_ == ownSeat(); }
    void myCtrlStartInit(bool started) override;
    void slottingSignalHandle(int, Landing&) override {}
    FightEnd::Plan planEnd() override;

  private:
    void bindNet();
    void addOther(PlayerData& player, Point at);
    void onSetSender(const fromBattle::SetSender& turn);
    void beginOthersTurn();
    void raiseTheFallen(const fromBattle::SetSender& turn);
    OtherCharacterCtrl* otherAt(int seat);  // none when it is the own one, or has gone
    OtherCharacterCtrl* acting(int seat);   // the same; if it is on turn, that has begun
    void onMove(const fromBattle::Move& move);
    void onUseProp(const fromBattle::UseProp& prop);
    void onChangeWeapon(const fromBattle::ChangeWeapon& change);
    void onAntDropDead(int seat);
    void onBombPoint(const fromBattle::BombPoint& impact);
    void tellLanding(const Landing& landing);
    void dropHp(const fromBattle::BombPoint& impact);
    void dropWaitingHp(std::optional<int> bullet = {});  // of this shell, or of all that are left
    void onPlayerLeave(const fromBattle::PlayerLeaves& gone);
    void onRest();

    std::map<int, int> fallen_;                   // seat: in which turn, until the server has heard of it
    int seat_ = -1;                               // on turn
    std::vector<fromBattle::BombPoint> impacts_;  // of others, until their shell has landed here
    int impactsTold_ = 0;                         // in this turn
    bool hasLanded_ = false;
};

}  // namespace solvane
