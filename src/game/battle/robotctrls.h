// Robots. The one of a duel lives at this client alone; those of a fight of two against two follow plans that the
// room's owner makes and all clients play alike.
#pragma once
#include "game/battle/characterctrl.h"
#include "game/battle/core/plans.h"

namespace solvane {

class RobotCtrl : public CharacterCtrl {
  public:
    using CharacterCtrl::CharacterCtrl;
    void setAttackTarget(ICharacter* target);
    ICharacter* attackTarget() const;

    void ctrlStart(bool start) override;
    bool recordsHits() const override { return true; }

  protected:
    void shootAtTarget(double elevation, double error);  // as for aimAt(); ends control
    void shootComplete() override;
    double time_ = 0;  // s of its turn, or since its last step

  private:
    Ref<Node> target_;
};

class RobotCharacterCtrl : public RobotCtrl {
  public:
    using RobotCtrl::RobotCtrl;

  protected:
    void advanceTimeHook(double seconds) override;  // shoots after three seconds
};

class RobotShowCtrl : public RobotCtrl {
  public:
    using RobotCtrl::RobotCtrl;

    RobotPlan getRobotFightData();  // the owner's decision for the coming turn
    int offist = -1;                // error of the turn's shot, 0 … 5; −1: drawn here
    void addSetpData(const RobotPlan::Steps& steps);

    void ctrlStart(bool start) override;
    bool isBusy() const override { return CharacterCtrl::isBusy() || (!isDie() && (!steps_.empty() || shot_ != 0)); }

  protected:
    void advanceTimeHook(double seconds) override;
    void shootTarget();

  private:
    void play(const RobotPlan::Items& items);
    void useSkill(double item);

    RobotPlan::Steps steps_;
    int actionPoint_ = 0, round_ = 0, bloodBox_ = 3;
    int shot_ = 0;  // the delayed call that fires
};

}  // namespace solvane
