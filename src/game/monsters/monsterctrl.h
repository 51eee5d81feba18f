// What a monster does in its turn: it walks towards the distance from which it can attack, as far as a turn takes it,
// and attacks once it is there.
#pragma once
#include "game/monsters/imonsterctrl.h"
#include "game/monsters/monster.h"

namespace solvane {

class MonsterCtrl : public IMonsterCtrl {
  public:
    static constexpr std::string_view ATTACK_PALSY = "palsy", ATTACK_CHAIN = "chain";

    MonsterCtrl(MonsterSide& side, const Ref<Monster>& body, int seat);

    bool firstShowRunAction = true;  // false: in its next turn it only turns round

    void advance(double seconds) override;

  protected:
    void turnBegun() override;
    void actionRun() override;
    void attack() override;
    void attackLanded(const std::string& status) override;
    void dizzyAction() override;
    void dizzyOver() override;

  private:
    bool isMelee() const { return data().attack_type == MonsterData::melee; }
    bool isRanged() const;
    bool throwsWeb() const { return data().spiece_type == Species::weaver && !specialHit_; }
    double distance() const;  // to its target, as the crow flies
    bool canReach() const;
    void backAway();
    void walk();
    void move();
    void changeVisualAngle();  // leans with the ground

    int keepAway_ = 0;         // it attacks only from farther than this
    bool specialHit_ = false;  // a weaver has thrown its one web
    int dizzyCount_ = 0;       // hits that it has still to show
    Point leant_;              // where the slope was taken last
    // of this turn
    int frames_ = 0;
    double walkFrom_ = 0, walked_ = 0;
    bool spent_ = false;  // it can walk no farther
};

}  // namespace solvane
