// A player who fights stages alone, and well: he uses his skills, and takes the best shot that the power bar can give.
// Eggs he leaves to the automatic fight.
#pragma once
#include "game/copies/single/copygameworld.h"
#include "scenarios/road.h"

namespace solvane {

class Raider : public Evening {
  public:
    // Ends in the hall, with an ant of this level.
    Raider(const std::string& name, int level, int vipLevel = 0, const Player::Options& options = {}, int edition = 3);

    void openStage(int cpdtlid);  // past the maps, for no energy; ends when the fight has begun
    void awaitFight();
    CopyGameWorld& world();
    SelfCharacterCtrl& self() { return *world().localController(); }

    bool awaitTurn();  // false: the fight is over instead
    void playTurn();
    int fight();       // to the end; gives his turns
    void turnCards();  // after a win, until the panel is there

  protected:
    Raider(const std::string& name, const Player::Options& options) : Evening(name, options) {}  // not started yet

  private:
    void collectEgg();
};

}  // namespace solvane
