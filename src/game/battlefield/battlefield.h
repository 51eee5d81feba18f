// "BATTLEFIELD": players against players, one or two on each side.
//
// The server names whose turn it is, reckons the losses and decides the end. Every client moves the ants and flies the
// shells by itself; where another player's shells land comes from the client that fired them.
#pragma once
#include <deque>

#include "game/battlefield/versusworld.h"

namespace solvane {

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
    void onBombPoint(const fromBattle::BombPoint& impact);
    void dropHp(const fromBattle::BombPoint& impact);
    void onPlayerLeave(int uid);
    void onRest();

    int seat_ = -1;                              // on turn
    std::deque<fromBattle::BombPoint> impacts_;  // of others, until their shell has landed here
    bool hasLanded_ = false;
};

}  // namespace solvane
