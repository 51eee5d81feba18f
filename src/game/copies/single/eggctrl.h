// An egg of the egg stage. It never acts and is never hit: the ant that touches it collects it.
#pragma once
#include "game/monsters/monsterctrl.h"

namespace solvane {

class EggCtrl : public MonsterCtrl {
  public:
    static constexpr int places = 11;
    // At the place of this number, 1 … 11, behind the ground; at `elsewhere` when the map has no such place.
    static Ref<EggCtrl> lay(MonsterSide& side, const MonsterData& data, int number, Point elsewhere);
    EggCtrl(MonsterSide& side, const Ref<Monster>& body, int number);

    Signal<> collectedSignal;  // it has faded, and is disposed
    void advance(double seconds) override;

  protected:
    void turnBegun() override { finish(); }

  private:
    bool hitTestEgg();
    int radius_;
};

}  // namespace solvane
