#include "game/battle/robotctrls.h"

#include <numbers>

#include "game/battle/battlescene.h"
#include "game/battle/characterviews.h"
#include "game/battle/ibtuilayer.h"
#include "game/battle/igameworld.h"
#include "game/shell/mathhelper.h"
#include "platform/base/numbers.h"

namespace solvane {
namespace {

constexpr double thinkingTime = 3, planTime = 2, betweenPropsAndShot = 1.5;
constexpr int MAXPOWER = 15, actionPower = 5;

ICharacter* bodyOf(const Ref<Node>& node) { return dynamic_cast<ICharacter*>(node.get()); }
Ref<Node> nodeOf(ICharacter* body) { return Ref<Node>(body ? &body->node() : nullptr); }
double slopeOf(const Character& ant) { return ant.rotation() * 180 / std::numbers::pi; }

}  // namespace

// ---- the robot of a duel

void RobotCharacterCtrl::setAttackTarget(ICharacter* target) { target_ = nodeOf(target); }

void RobotCharacterCtrl::ctrlStart(bool start) {
    if (!hasWorld()) return;
    views().showFocus(start && !isDie());
    if (start) {
        planned_ = true;
        time_ = 0;
        if (ICharacter* target = bodyOf(target_)) setDirection(target->position().x > character()->x());
    }
    CharacterCtrl::ctrlStart(start);
}

void RobotCharacterCtrl::advanceTimeHook(double seconds) {
    if (!planned_ || !isCtrl()) return;
    if (time_ < thinkingTime) {
        time_ += seconds;
        return;
    }
    time_ = 0;
    if (status() != SHOOT) shoot();
}

void RobotCharacterCtrl::shoot() {
    planned_ = false;
    character()->setFiringPoint();
    const Point from = character()->firingPoint();
    const ICharacter* target = bodyOf(target_);
    const int error = MathHelper::randomWithinRange(0, 5) - 2;
    const RobotAim aim =
        aimAt(course(), from, target ? target->position() : from, direction(), 45, slopeOf(*character()), error);
    shootNow(aim.angle, aim.speed);
    ctrlStart(false);
}

void RobotCharacterCtrl::shootComplete() {
    if (!hasWorld()) return;
    changeStatus(TARGET);
    ctrlStart(false);
    CharacterCtrl::shootComplete();
}

// ---- the robots of a fight of two against two

void RobotShowCtrl::setAttackTarget(ICharacter* target) { target_ = nodeOf(target); }
ICharacter* RobotShowCtrl::attackTarget() const { return bodyOf(target_); }

RobotPlan RobotShowCtrl::getRobotFightData() {
    RobotPlan plan = planTurn(hp(), maxHp(), bloodBox_, round_, [] { return Random::instance().next(); });
    offist = plan.offset;
    return plan;
}

void RobotShowCtrl::addSetpData(const RobotPlan::Steps& steps) {
    steps_.insert(steps_.end(), steps.begin(), steps.end());
}

void RobotShowCtrl::ctrlStart(bool start) {
    if (!hasWorld()) return;
    views().showFocus(start && !isDie());
    if (!start) {
        FrameClock::instance().cancel(std::exchange(shot_, 0));
        steps_.clear();  // of a turn that was cut short
    }
    if (start) {
        ++round_;
        actionPoint_ = MAXPOWER;
        time_ = 0;
        if (attackTarget()) setDirection(attackTarget()->position().x > character()->x());
    }
    CharacterCtrl::ctrlStart(start);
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
    if (id == heal500) setHp(hp() + 500);
    if (id == heal300) setHp(hp() + 300);
    gameworld()->UILayer().updateCharHP(siteID(), hp());
    actionPoint_ -= actionPower;
}

void RobotShowCtrl::shootTarget() {
    shot_ = 0;
    if (!hasWorld() || isDie()) return;
    character()->setFiringPoint();
    const Point from = character()->firingPoint();
    const Point to = attackTarget() ? attackTarget()->position() : from;
    setDirection(to.x > character()->x());
    const double elevation = from.y - to.y > 200 ? 75 : 45;
    const int offset = offist >= 0 ? offist : MathHelper::randomWithinRange(0, 5);
    const RobotAim aim = aimAt(course(), from, to, direction(), elevation, slopeOf(*character()), offset - 2);
    shootNow(aim.angle, aim.speed);
    ctrlStart(false);
}

void RobotShowCtrl::shootComplete() {
    if (!hasWorld()) return;
    changeStatus(TARGET);
    ctrlStart(false);
    CharacterCtrl::shootComplete();
}

}  // namespace solvane
