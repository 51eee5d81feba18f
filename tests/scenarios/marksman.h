// Plays the turn of the local player against monsters or robots, and well: with his skills, and the best shot that the
// power bar can give. To be called inside a frame.
#pragma once
#include <cmath>
#include <functional>

#include "game/battle/core/flight.h"
#include "game/battle/gameworld.h"

namespace solvane {

inline double distance(Point a, Point b) { return std::hypot(a.x - b.x, a.y - b.y); }

class Marksman {
  public:
    explicit Marksman(GameWorld& world) : world_(world) {}
    void playTurn();

    struct Shot {
        bool right = true;
        double angle = 45, speed = 20;
    };
    using Worth = std::function<double(const Flight&)>;  // of a flight at its end
    Shot bestShot(const Worth& worth);
    void fire(const Shot& shot);

  private:
    SelfCharacterCtrl& self() { return *world_.localController(); }
    void useSkills();
    void shootMonster();

    GameWorld& world_;
};

}  // namespace solvane
