/*
 * Plays the turns of computer-led ants: a turn starts with a clock at zero, the frame hook lets it
 * run, and a computed shot ends control. One kind of robot merely waits and fires. The other takes
 * a queued step, uses its props and fires after a delay. Steps must be queued after the previous
 * turn has ended, since the end of control empties the queue.
 */
#include "game/battle/robotctrls.h"

#include <numbers>

#include "game/battle/battlescene.h"
#include "game/battle/characterviews.h"
#include "game/battle/ibtuilayer.h"
#include "game/battle/igameworld.h"
#include "game/data/fightgoods.h"
#include "game/shell/mathhelper.h"
#include "platform/base/numbers.h"

namespace solvane {
namespace {

constexpr double thinkingTime = 3, planTime = 2, betweenPropsAndShot = 1.5;
constexpr int MAXPOWER = 15, actionPower = 5;

}  // namespace

// ---- what all do

void RobotCtrl::setAttackTarget(ICharacter* target) { target_ = Ref<Node>(target ? &target->node() : nullptr); }
ICharacter* RobotCtrl::attackTarget() const { return dynamic_cast<ICharacter*>(target_.get()); }

void RobotCtrl::ctrlStart(bool start) {
    if (!hasWorld()) return;
    views().showFocus(start && !isDie());
    if (start) time_ = 0;
    if (start && attackTarget()) setDirection(attackTarget()->position().x > character()->x());
    CharacterCtrl::ctrlStart(start);
}

void RobotCtrl::shootAtTarget(double elevation, double error) {
    character()->setFiringPoint();
    // Without a target the goal is the firing point itself, at distance zero. The slope is turned
    // from radians into degrees, as the elevation is given in degrees.
    const Point from = character()->firingPoint(), to = attackTarget() ? attackTarget()->position() : from;
    const double slope = character()->rotation() * 180 / std::numbers::pi;
    const RobotAim aim = aimAt(course(), from, to, direction(), elevation, slope, error);
    shootNow(aim.angle, aim.speed);
    ctrlStart(false);
}

void RobotCtrl::shootComplete() {
    if (!hasWorld()) return;
    changeStatus(TARGET);
    ctrlStart(false);
    CharacterCtrl::shootComplete();
}

// ---- the robot of a duel

void RobotCharacterCtrl::advanceTimeHook(double seconds) {
    if (!isCtrl() || status() == SHOOT) return;
    if (time_ >= thinkingTime) return shootAtTarget(45, MathHelper::randomWithinRange(0, 5) - 2);
    time_ += seconds;
}

// ---- the robots of a fight of two against two

RobotPlan RobotShowCtrl::getRobotFightData() {
    // The round is raised when control starts, so a plan made before that sees the turns already
    // begun. Its offset is kept for shootTarget(), which otherwise would draw one.
    RobotPlan plan = planTurn(hp(), maxHp(), bloodBox_, round_, [] { return Random::instance().next(); });
    offist = plan.offset;
    return plan;
}

void RobotShowCtrl::addSetpData(const RobotPlan::Steps& steps) {
    steps_.insert(steps_.end(), steps.begin(), steps.end());
}

void RobotShowCtrl::ctrlStart(bool start) {
    if (!hasWorld()) return;
    if (start) {
        ++round_;
        actionPoint_ = MAXPOWER;
    } else {
        FrameClock::instance().cancel(std::exchange(shot_, 0));
        steps_.clear();  // of a turn that was cut short
    }
    RobotCtrl::ctrlStart(start);
}

void RobotShowCtrl::advanceTimeHook(double seconds) {
    if (steps_.empty() || !isCtrl()) return;
    if (time_ < planTime) {
        time_ += seconds;
        return;
    }
    time_ = 0;
    actionPoint_ -= actionPower;
    const RobotPlan::Items items = steps_.front();
    steps_.erase(steps_.begin());
    play(items);
}

// The step itself has cost 5 of the 15 points. Items are used at 10, 5 and 0 points; a fourth
// finds −5 and is skipped.
void RobotShowCtrl::play(const RobotPlan::Items& items) {
    for (double item : items) {
        if (actionPoint_ >= 0) useSkill(item);
    }
    shot_ = after(betweenPropsAndShot, this, &RobotShowCtrl::shootTarget);
}

void RobotShowCtrl::useSkill(double item) {
    const int id = cutToInt(nearest(item));
    useProp(id);
    // A robot's box heals twice as much as a player's.
    if (const int health = StaticFightGoods::healthFrom(id); health > 0) setHp(hp() + health);
    gameworld()->UILayer().updateCharHP(siteID(), hp());
    actionPoint_ -= actionPower;
}

void RobotShowCtrl::shootTarget() {
    // Cleared before the early return, because isBusy() takes any other value for a shot still to
    // come.
    shot_ = 0;
    if (!hasWorld() || isDie()) return;
    const Point from = character()->position(), to = attackTarget() ? attackTarget()->position() : from;
    setDirection(to.x > from.x);
    // y grows downwards: from 500, a target at 290 is 210 higher and gets the steep 75.
    const bool isHigh = character()->centerY() - to.y > 200;
    // A planned offset of 0 to 5 becomes an error of −2 to 3.
    const int offset = offist >= 0 ? offist : MathHelper::randomWithinRange(0, 5);
    shootAtTarget(isHigh ? 75 : 45, offset - 2);
}

}  // namespace solvane
