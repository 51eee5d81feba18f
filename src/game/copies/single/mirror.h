// The grey copy of the player, who fights him in one stage of the spider city.
#pragma once
#include <optional>

#include "game/battle/robotctrls.h"

namespace solvane {

// What it does in a turn: it walks there, or uses these skills; then it fires.
struct MirrorPlan {
    struct Situation {
        int hp = 0, maxHp = 0;
        double x = 0, targetX = 0;
        int shootMiss = 0;
        bool neverFlies = false;  // to a target that is far away
    };
    static MirrorPlan of(const Situation& now);  // by chance

    std::optional<double> walkTo{};
    RobotPlan::Items skills{};
};

class CopyGameRobotCtrl : public RobotShowCtrl {
  public:
    // In the player's clothes, with his health and abilities, on the seat after his; it aims at his ant.
    static Ref<CopyGameRobotCtrl> addRobotToWorld(IGameWorld& world, Point at);
    using RobotShowCtrl::RobotShowCtrl;

    void ctrlStart(bool start) override;
    void countShoot(const Landing& landing);  // each of its own; after two blasts that miss it flies

  protected:
    void advanceTimeHook(double seconds) override;
    RoleAttr setAttr() override;

  private:
    void planTurn();

    std::optional<double> walkTo_;
    double turnTime_ = 0;  // seconds
    int hpBottle_ = 3, shootMiss_ = 0;
};

}  // namespace solvane
