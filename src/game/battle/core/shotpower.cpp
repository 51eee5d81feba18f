/*
 * Gathers a turn's props into the numbers of its shot. useProp() changes the power, while
 * ToldPower only keeps tallies that say whether a told prop or landing is still plausible.
 */
#include "game/battle/core/shotpower.h"

#include <utility>

#include "game/data/fightgoods.h"
#include "platform/base/numbers.h"

namespace solvane {

// Shares multiply and are cut after each prop: threeVolleys and then twoVolleys leave 4 volleys at
// 1000, 600, 540 thousandths. Additions to hurtplus just sum up.
int ShotPower::useProp(int id) {
    auto weaken = [this](double share) { hurtfactor = cutToInt(hurtfactor * share); };
    switch (id) {
        case threeVolleys:
            bulletTimes += 2;
            weaken(0.6);
            break;
        case twoVolleys:
            bulletTimes += 1;
            weaken(0.9);
            break;
        case threeShells:
            bulletCount += 2;
            weaken(0.5);
            break;
        case 3:
            hurtplus += 500;
            break;
        case 5:
            hurtplus += 400;
            break;
        case 6:
            hurtplus += 300;
            break;
        case 7:
            hurtplus += 200;
            break;
        case 8:
            hurtplus += 100;
            break;
        case planeCard:
        case planeFlight:
            plane = true;
            break;
        case angerShot:
            anger = true;
            // Despite the name this strengthens: 1000 becomes 1400.
            weaken(1.4);
            break;
        default:
            break;
    }
    return StaticFightGoods::healthFrom(id);
}

// Refused props stay in the tallies too. An angerShot costs no points but has its own limit, and a
// second threeShells is refused.
bool ToldPower::mayUse(int id) {
    constexpr int mostProps = 16, mostPoints = 400;  // of a turn: more than any ant has
    constexpr int mostAngers = 2;                    // the gauge is filled again by props
    if (++props_ > mostProps) return false;
    if (id == threeShells && std::exchange(hasThreeShells_, true)) return false;
    if (id == angerShot) return ++angers_ <= mostAngers;
    points_ += StaticFightGoods::pointsFor(id);
    return points_ <= mostPoints;
}

}  // namespace solvane
