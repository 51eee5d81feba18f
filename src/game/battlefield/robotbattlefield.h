// "ROBOTBATTLEFIELD": the player against one robot, which this client drives. The battle server hears what the player
// does and how it ends. The arena's challenges are fought here, too: they end by themselves, without cards.
#pragma once
#include "game/battle/robotctrls.h"
#include "game/battlefield/versusworld.h"

namespace solvane {

class RobotBattlefield : public VersusWorld {
  protected:
    void startGame() override;
    void slottingCompleteSignalHandle(int seat, Landing& landing) override;
    void actionCompleteHandle(int seat) override;
    void dieSignalHandle(int seat, const std::string& how) override;
    void onTimeOver() override;
    void onPassBtnHandle() override;
    bool isMyCtrl() override { return playerHasTurn_; }
    void ownTurnBegun() override;
    FightEnd::Plan planEnd() override;

  private:
    void switchCtrl();  // the other one's turn begins in a second
    void reportEnd(bool playerDied);
    void showFirstDuelHint();

    Ref<RobotCharacterCtrl> robot_;
    std::string robotName_;
    std::uint32_t robotUid_ = 0;
    int myhurt_ = 0, robothurt_ = 0;  // health taken from the other one
    bool playerHasTurn_ = false;      // or had the last one
    bool switching_ = false;
};

}  // namespace solvane
