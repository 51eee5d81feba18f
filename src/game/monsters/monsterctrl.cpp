/*
 * Decides each frame of a turn whether the monster attacks, walks on or gives up. turnBegun resets
 * the turn's counters and turns the monster away if it stands too near; actionRun then compares
 * the distance with a band between keepAway_ and attack_dist. walk only sets the status and keeps
 * account of progress, while move, called from advance, takes the steps. Hits that arrive during a
 * hit are counted and shown one after another.
 */
#include "game/monsters/monsterctrl.h"

#include "game/battle/battlescene.h"
#include "game/battle/character.h"
#include "game/monsters/monsterside.h"
#include "game/shell/mathhelper.h"
#include "platform/base/numbers.h"

namespace solvane {
namespace {

constexpr int meleeWindow = 10;       // points between too near and too far
constexpr int archersBlindSpot = 80;  // points
constexpr int patience = 10;          // frames of a turn in which a walk may be without progress

}  // namespace

MonsterCtrl::MonsterCtrl(MonsterSide& side, const Ref<Monster>& body, int seat) : IMonsterCtrl(side, body, seat, 1) {
    // No two keep quite the same distance, so a pack doesn't stand on one spot.
    MonsterData& own = data();
    const bool isSpy = own.spiece_type == Species::spy;
    // An attack_dist of 100 gives a spread of 20, so the distance changes by up to 20 either way.
    // At 0 it stays 0, which canReach reads as no limit for a ranged one.
    const int spread = isSpy ? 0 : std::max(0, cutToInt(own.attack_dist * 0.2));
    auto draw = [&](int least, int most) {
        return side.draw ? side.draw(least, most) : MathHelper::randomWithinRange(least, most);
    };
    own.attack_dist -= draw(-spread, spread);
    // Uses the distance just drawn: at 90 it attacks from between 80 and 90. Below 10 this turns
    // negative, and the monster is never too near.
    if (isMelee() && !isSpy) keepAway_ = own.attack_dist - meleeWindow;
    if (isRanged() && own.spiece_type != Species::archer) keepAway_ = draw(100, 200);
}

bool MonsterCtrl::isRanged() const {
    return !isMelee() && (data().attack_type == MonsterData::ranged || data().spiece_type == Species::catapult);
}

double MonsterCtrl::distance() const {
    const Point way = attackTarget()->position() - monster().position();
    return std::hypot(way.x, way.y);
}

void MonsterCtrl::advance(double seconds) {
    // The step comes before the base class runs actionRun, so that walk measures the new position.
    if (isActing() && monster().status() == MOVE) move();
    IMonsterCtrl::advance(seconds);
    if (!isDie()) changeVisualAngle();
}

// ---- its turn

void MonsterCtrl::turnBegun() {
    frames_ = dizzyCount_ = 0;
    spent_ = false;
    const double gap = std::abs(attackTarget()->position().x - monster().x());
    if (data().spiece_type == Species::archer && gap < archersBlindSpot) return finish();
    if ((isMelee() || isRanged()) && distance() <= keepAway_) backAway();
    if (!std::exchange(firstShowRunAction, true)) finish();
}

// Past its target, where the map ends behind itself.
void MonsterCtrl::backAway() {
    const double target = attackTarget()->position().x, margin = data().monster_width;
    // On a map 1000 wide with margin 40, keepAway_ 120 and the target at 900, only 60 points are
    // left on the right, so it goes left.
    if (std::abs(scene().terrain().width() - margin - target) < keepAway_) return setDirection(false);
    if (std::abs(target - margin) < keepAway_) return setDirection(true);
    // ctrlStart has just made it face the target, so turning round leads away from it.
    setDirection(!direction());
}

bool MonsterCtrl::canReach() const {
    // The web has no range: neither distance nor keepAway_ matters until it has been used.
    if (isMelee() && throwsWeb()) return true;
    const double away = distance();
    return away > keepAway_ && (away < data().attack_dist || (isRanged() && data().attack_dist == 0));
}

void MonsterCtrl::actionRun() {
    if (!isMelee() && !isRanged()) return;
    // Asked before spent_, so a monster whose walk is used up can still attack from where it
    // stopped.
    if (canReach()) return wantAttack();
    if (spent_ || data().max_move <= 0) return finish();
    walk();
}

void MonsterCtrl::walk() {
    // Also true after a hit has interrupted the walk; the way is then measured afresh from here.
    if (monster().status() != MOVE) {
        monster().setStatus(MOVE);
        walkFrom_ = monster().x();
        walked_ = dizzyCount_ = 0;
    }
    const double before = std::exchange(walked_, std::abs(monster().x() - walkFrom_));
    // On the first call both values are 0, which would look like being stuck; patience keeps that
    // from counting until the twelfth call.
    spent_ = walked_ >= data().max_move || (frames_ > patience && walked_ == before);
    ++frames_;
}

void MonsterCtrl::move() {
    const MonsterData& own = data();
    const Terrain& map = scene().terrain();
    const double x = monster().x() + own.move_speed * (direction() ? 0.03 : -0.03);
    const int start = cutToInt(monster().y()), tooHigh = own.monster_height / 2;
    int y = start;
    while (start - y <= tooHigh && monster().hitMap(cutToInt(x), y, map)) --y;
    // Goes back to the last height that still touched the ground: touching at 200, 199 and 198 but
    // not at 197 gives 198. If nothing touched at 200, it gives 201, one point down.
    ++y;
    // A step of half the body's height or more is a wall. The monster then stays put, and walk
    // notices the lack of progress.
    if (start - y >= tooHigh || x <= own.monster_width || x >= map.width() - own.monster_width) return;
    monster().moveTo({x, double(y)});
    setDownStatus(true);
}

void MonsterCtrl::changeVisualAngle() {
    if (monster().position() == leant_) return;
    leant_ = monster().position();
    setDownStatus(true);
    // From its foremost to its hindmost foot.
    const int reach = data().monster_width / 3;
    // Gives the ground's height relative to the feet, from reach above to reach below; where none
    // is found, it gives reach.
    auto ground = [&](double x) {
        int y = -reach;
        while (y < reach && !scene().terrain().hitPoint({x, leant_.y + y})) ++y;
        return y;
    };
    // With a width of 60, reach is 20; ground 5 lower on the right and 5 higher on the left gives
    // atan2(10, 40), about 14 degrees. The lean can't pass 45 degrees.
    monster().setRotation(std::atan2(ground(leant_.x + reach) - ground(leant_.x - reach), 2 * reach));
}

// ---- its attack

void MonsterCtrl::attack() {
    const auto* ant = dynamic_cast<Character*>(attackTarget());
    const bool numbs = data().spiece_type == Species::spy && ant && ant->badState.empty();
    monster().setStatus(throwsWeb() ? ATTACK_CHAIN : numbs ? ATTACK_PALSY : ATTACK);
}

void MonsterCtrl::attackLanded(const std::string& status) {
    if (status == ATTACK_CHAIN) specialHit_ = true;
    // Asked again, because listeners to the attack have run since and the target may have lost its
    // controller.
    if (victim()) victim()->playCry();
}

// ---- what it shows

void MonsterCtrl::dizzyAction() {
    // A second hit doesn't restart the animation but raises the count to 2, and dizzyOver then
    // plays it once more.
    show(DIZZY);
    ++dizzyCount_;
}

void MonsterCtrl::dizzyOver() {
    // Sets the status directly, since show would skip one that is already set.
    if (--dizzyCount_ > 0) return monster().setStatus(DIZZY);
    dizzyCount_ = 0;
    standAction();
}

}  // namespace solvane
