// "BATTLEFIELD": players against players, one or two on each side.
//
// The server names whose turn it is, reckons the losses and decides the end. Every client moves the ants and flies the
// shells by itself; where another player's shells land comes from the client that fired them.
#pragma once
#include <map>
#include <optional>
#include <vector>

#include "game/battlefield/peerworld.h"

namespace solvane {

class Battlefield : public PeerWorld {
  protected:
    void startGame() override;
    void slottingCompleteSignalHandle(int seat, Landing& landing) override;
    void actionCompleteHandle(int seat) override;
    void dieSignalHandle(int seat, const std::string& how) override;
    void onTimeOver() override;
    void onPassBtnHandle() override;
    void myCtrlStartInit(bool started) override;
    void turnBegun() override;
    FightEnd::Plan planEnd() override;

  private:
    void bindNet();
    void onSetSender(const fromBattle::SetSender& turn);
    void raiseTheFallen(const fromBattle::SetSender& turn);
    void onMove(const fromBattle::Move& move);
    void onAntDropDead(int seat);
    void onBombPoint(const fromBattle::BombPoint& impact);
    void tellLanding(const Landing& landing);
    void dropHp(const fromBattle::BombPoint& impact);
    void dropWaitingHp(std::optional<int> bullet = {});  // of this shell, or of all that are left
    void onPlayerLeave(const fromBattle::PlayerLeaves& gone);
    void onRest();

    std::map<int, int> fallen_;                   // seat: in which turn, until the server has heard of it
    std::vector<fromBattle::BombPoint> impacts_;  // of others, until their shell has landed here
    int impactsTold_ = 0;                         // in this turn
    bool hasLanded_ = false;
};

}  // namespace solvane
