// One ant against monsters, decided by this client: the player and the monsters take turns, the damage rule says who
// loses what, and the fight is won when no monster lives that can be hurt. It is lost when the ant dies.
//
//     void Tower::startGame() {
//         switchPause = 2;
//         addSelfToWorld({200, 200});
//         monsters().spawn(data, 4, {700, 400});
//         switchCtrl(PLAYER);
//     }
//
// The player has seat 0, from init() on. A shot or the pass button ends his turn; it has no countdown.
#pragma once
#include "game/monsters/monsterworld.h"

namespace solvane {

class SoloWorld : public MonsterWorld {
  protected:
    enum Side { PLAYER, MONSTER };
    // That side's turn begins after the pause; or the fight is won at once. Nothing while it is over.
    void switchCtrl(Side next);
    Side currentCtrl() const { return side_; }  // who has the turn, or had it last
    double switchPause = 1;                     // seconds

    // ---- steps that worlds replace
    virtual void beforeSwitch() {}  // before isWon() is asked: the next wave comes here
    virtual bool isWon() { return monsters().allDead(); }
    virtual Side afterPlayer() { return MONSTER; }  // who is next
    // All attack the player; then his turn comes. An override gives bosses their skills first, or calls attackAction()
    // afterwards on a monster that doesn't attack by itself.
    virtual void monstersTurn();

    void init() override;
    bool isMyCtrl() override;
    void onPassBtnHandle() override;
    void slottingCompleteSignalHandle(int seat, Landing& landing) override;
    void actionCompleteHandle(int seat) override;                     // another ant's is the end of the monsters' turn
    void dieSignalHandle(int seat, const std::string& how) override;  // another ant's is a win

  private:
    Side side_ = MONSTER;
};

}  // namespace solvane
