// What the props of a turn have made of its shot.
#pragma once

namespace solvane {

struct ShotPower {
    int bulletTimes = 1;                     // volleys still to fire
    int bulletCount = 1;                     // shells of a volley
    int hurtfactor = 1000, hurtplus = 1000;  // thousandths
    bool anger = false, plane = false;

    // Returns the health that it gives at once. Unknown ids do nothing.
    int useProp(int id);

    int shells() const { return plane ? 1 : bulletTimes * bulletCount; }
    // Of shell i of a volley: degrees beside the aim, and its number, `left` volleys being still to come.
    double spreadOf(int i) const { return (i - (bulletCount - 1) / 2.0) * 10; }
    int idOf(int i, int left, int seat) const { return left * bulletCount + i + seat * 100; }
};

// The same, as another client tells it. One that has been changed may tell of props that no turn's action points pay
// for, and of shells that it hasn't fired.
class ToldPower : public ShotPower {
  public:
    bool mayUse(int id);  // once for each prop that is told
    bool mayLand() { return ++landed_ <= shells(); }

  private:
    int props_ = 0, points_ = 0, angers_ = 0, landed_ = 0;
    bool hasThreeShells_ = false;
};

enum FightProp {
    threeVolleys = 0,
    twoVolleys = 1,
    threeShells = 2,
    planeCard = 4,
    planeFlight = 10,
    heal500 = 11,
    heal300 = 12,
    moreAnger = 15,
    angerShot = 99
};

}  // namespace solvane
