/*
 * Plays the player's grey double in a fight. At the start of a turn planTurn() asks
 * MirrorPlan::of() what to do, judging by health, distance and misses, and the answer is either a
 * place to walk to or a list of skills. Skills are handed on at once as step data, while a walk is
 * carried out by advanceTimeHook(), which fires at its end. countShoot() feeds the misses back
 * into the next plan.
 */
#include "game/copies/single/mirror.h"

#include <algorithm>

#include "game/battle/battlescene.h"
#include "game/battle/igameworld.h"
#include "game/battle/selfcharacterctrl.h"
#include "game/battlefield/fighters.h"
#include "game/data/playerdatalist.h"
#include "platform/base/numbers.h"

namespace solvane {
namespace {

constexpr int missesBeforeFlight = 2;
constexpr double walksFrom = 2, walksUntil = 6;  // seconds of its turn

// A skill of those up to `most`; never three shells, never the plane.
double randNum(int most) {
    for (;;) {
        const double skill = nearest(Random::instance().next() * most);
        if (skill != int(threeShells) && skill != int(planeCard)) return skill;
    }
}

}  // namespace

MirrorPlan MirrorPlan::of(const Situation& now) {
    const double gap = std::abs(now.x - now.targetX);
    // The order of the cases is their rank: misses outweigh low health, and low health outweighs
    // distance.
    if (now.shootMiss >= missesBeforeFlight) return {.skills = {planeFlight}};
    if (now.hp < 0.2 * now.maxHp) return {.skills = {heal500, angerShot, randNum(3), randNum(3)}};
    if (now.hp < 0.5 * now.maxHp) return {.skills = {heal500, randNum(3), randNum(3)}};
    if (gap > 700 && now.neverFlies) return {.skills = {randNum(8), randNum(8)}};
    if (gap > 700) return {.skills = {planeFlight}};
    if (gap <= 100) {
        // It steps to 100 on one side of the target, away from it unless an edge is near. From 600
        // with the target at 550 it goes to 650; from 1300 with the target at 1250 it turns back
        // through to 1150; from 80 with the target at 120 it goes to 220.
        const bool toTheRight = now.x < 1200 && (now.x > now.targetX || now.x <= 100);
        return {.walkTo = now.targetX + (toTheRight ? 100 : -100)};
    }
    if (now.hp > 0.75 * now.maxHp) return {.skills = {randNum(8)}};
    return {.skills = {randNum(5), randNum(5), randNum(5)}};
}

Ref<CopyGameRobotCtrl> CopyGameRobotCtrl::addRobotToWorld(IGameWorld& world, Point at) {
    PlayerData& player = selfData();
    const Ref<Character> ant = addAnt(world.scene(), player, at);
    ant->setSaturation(-1);
    return make<CopyGameRobotCtrl>(world, ant, player.siteID + 1, player.HP(), "~" + player.babyName);
}

RoleAttr CopyGameRobotCtrl::setAttr() { return gameworld()->localController()->roleAttr(); }

void CopyGameRobotCtrl::ctrlStart(bool start) {
    walkTo_.reset();
    turnTime_ = 0;
    if (status() == MOVE) changeStatus(TARGET);  // the stage has ended while it walked
    if (start && hasWorld()) planTurn();
    RobotShowCtrl::ctrlStart(start);
}

void CopyGameRobotCtrl::planTurn() {
    Character* target = gameworld()->localController()->character();  // another one after a relive
    setAttackTarget(target);
    MirrorPlan plan =
        MirrorPlan::of({hp(), maxHp(), character()->x(), target->x(), shootMiss_, scene().getMap().getMapId() == 1002});
    // Cleared only after the plan has read it, so that the flight is chosen for this turn and not
    // again for the next.
    if (shootMiss_ >= missesBeforeFlight) shootMiss_ = 0;
    walkTo_ = plan.walkTo;
    if (walkTo_) return;
    // A plan without a walk has at least one skill, so front() is valid. The bottle is counted
    // only when healing comes first: three such turns heal, later ones drop that skill and use the
    // rest.
    if (plan.skills.front() == int(heal500) && hpBottle_-- <= 0) plan.skills.erase(plan.skills.begin());
    addSetpData({plan.skills});
}

void CopyGameRobotCtrl::advanceTimeHook(double seconds) {
    RobotShowCtrl::advanceTimeHook(seconds);
    // The time is added last in the test, so it runs only in a turn with a walk and while the
    // mirror has control.
    if (!walkTo_ || !isCtrl() || (turnTime_ += seconds) < walksFrom) return;
    const double way = *walkTo_ - character()->x();
    // A frame's step may jump over the goal, so having passed it counts as arriving: on the way
    // right to 650, a position of 653 gives a way of -3 against the direction.
    const bool hasArrived = std::abs(way) <= 2 || (status() == MOVE && (way > 0) != direction());
    if (hasArrived || turnTime_ >= walksUntil) return shootTarget();
    if (status() == MOVE) return;
    setDirection(way > 0);
    changeStatus(MOVE);
}

void CopyGameRobotCtrl::countShoot(const Landing& landing) {
    if (landing.kind != Landing::blast) return;
    // A blast that strikes nobody but the mirror itself is a miss.
    const bool hasHit = std::ranges::any_of(landing.hits, [this](const HitRow& row) { return row.victim != siteID(); });
    shootMiss_ = hasHit ? 1 : shootMiss_ + 1;
}

}  // namespace solvane
