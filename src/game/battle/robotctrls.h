// Robots. The one of a duel lives at this client alone; those of a fight of two against two follow plans that the
// room's owner makes and all clients play alike.
#pragma once
#include "game/battle/characterctrl.h"
#include "game/battle/core/plans.h"

namespace solvane {

class RobotCharacterCtrl : public CharacterCtrl {
  public:
    using CharacterCtrl::CharacterCtrl;
    void setAttackTarget(ICharacter* target);

    void ctrlStart(bool start) override;  // shoots after three seconds
    bool recordsHits() const override { return true; }

  protected:
    void advanceTimeHook(double seconds) override;
    void shootComplete() override;

  private:
    void shoot();
    Ref<Node> target_;
    bool planned_ = false;  // a shot
    double time_ = 0;
};

class RobotShowCtrl : public CharacterCtrl {
  public:
    using CharacterCtrl::CharacterCtrl;
    void setAttackTarget(ICharacter* target);
    ICharacter* attackTarget() const;

    RobotPlan getRobotFightData();  // the owner's decision for the coming turn
    int offist = -1;                // error of the turn's shot, 0 … 5; −1: drawn here
    void addSetpData(const RobotPlan::Steps& steps);

    void ctrlStart(bool start) override;
    bool recordsHits() const override { return true; }
    bool isBusy() const override { return CharacterCtrl::isBusy() || (!isDie() && (!steps_.empty() || shot_ != 0)); }

  protected:
    void advanceTimeHook(double seconds) override;
    void shootComplete() override;
    void shootTarget();

  private:
    void play(const RobotPlan::Items& items);
    void useSkill(double item);

    Ref<Node> target_;
    RobotPlan::Steps steps_;
    double time_ = 0;
    int actionPoint_ = 0, round_ = 0, bloodBox_ = 3;
    int shot_ = 0;  // the delayed call that fires
};

}  // namespace solvane
