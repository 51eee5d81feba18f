// "LEIENTWORLD": the butterfly queen, behind a column of light. She appears elsewhere before each attack: a shot, a
// rain of stars on all, or a tornado that carries its victim away.
#pragma once
#include <optional>

#include "game/copies/boss/bossworld.h"

namespace solvane {

class LeienWorld : public BossWorld {
  public:
    bool autoFightStepsBack() const override { return false; }

  protected:
    void initialize() override;
    Point bossSpot() const override { return {1300, 400}; }
    void flushBoss() override;
    void monstersAnnounced() override;
    void bossAttackHandle(BossCtrl& boss) override;

  private:
    std::optional<Point> nextSpot();  // none: she stays
    void throwTarget();
};

}  // namespace solvane
