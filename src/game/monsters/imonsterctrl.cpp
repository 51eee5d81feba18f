/*
 * Runs one monster's turn as a small state machine. ctrlStart takes it from idle to deciding,
 * where advance calls the subclass's actionRun every frame; wantAttack puts it in the side's
 * queue, attackAction begins the attack, and finish brings it back to idle. The body's completion
 * signal drives the rest: it ends a hit, lets the dead fade, and delivers the blow of an attack
 * before the turn is over.
 */
#include "game/monsters/imonsterctrl.h"

#include "game/battle/battlescene.h"
#include "game/battle/character.h"
#include "game/battle/igameworld.h"
#include "game/monsters/monsterside.h"
#include "platform/base/numbers.h"
#include "platform/tween/tween.h"

namespace solvane {

IMonsterCtrl::IMonsterCtrl(MonsterSide& side, const Ref<MonsterBass>& body, int seat, int barBelow)
    : side_(side),
      body_(body),
      hpBar_(make<HpBar>(HpBar::health, body->data().blood)),
      attr_(body->data().attr.roleAttr()),
      seat_(seat),
      barBelow_(barBelow),
      hp_(body->data().blood) {
    body_->setCtrl(this);
    body_->face(right_);
    body_->setStatus(STAND);
    body_->animationCompleteSignal.add(this, &IMonsterCtrl::animationComplete);
    // The body must be in its place by now, since the nearest ant is measured from its x.
    setAttackTarget(findNearestTarget());
    hpBar_->setScale(0.8);
    setHpBarVisible();
    updateHpBarPos();
    scene().ctrlInfoLayer().add(hpBar_);
    joinClock();
}

IMonsterCtrl::~IMonsterCtrl() { IMonsterCtrl::dispose(); }

void IMonsterCtrl::dispose() {
    if (disposed()) return;
    // Set before finish, which would otherwise make the body stand.
    isDie_ = true;
    finish();
    leaveClock();
    body_->dispose();
    hpBar_->dispose();
    target_ = nullptr;
    Owner::dispose();
}

IGameWorld* IMonsterCtrl::gameworld() const { return disposed() ? nullptr : &side_.world(); }
BattleScene& IMonsterCtrl::scene() const { return side_.world().scene(); }

void IMonsterCtrl::advance(double) {
    // Comes before actionRun, which may use the target without asking whether there is one. An
    // attack under way is left to its animation.
    if (isActing() && !isAttacking() && !hasLivingTarget()) finish();
    if (step_ == Step::deciding) actionRun();
    if (body_->y() > scene().terrain().height() + AntBody::fallenBelow) setHp(0);  // nothing could reach it there
    updateHpBarPos();
}

// ---- its turn

void IMonsterCtrl::ctrlStart() {
    if (isDie_ || isAttacking() || !hasLivingTarget()) return;
    // Set before turnBegun, which may already call finish, and finish does nothing to an idle
    // monster.
    step_ = Step::deciding;
    faceTarget();
    turnBegun();
}

void IMonsterCtrl::wantAttack() {
    step_ = Step::queued;
    faceTarget();
    standAction();
    side_.monsterAttrQueue.push(*this);
}

void IMonsterCtrl::attackAction() {
    // The target may have died while this one waited in the queue.
    if (isDie_ || !hasLivingTarget()) return finish();
    step_ = Step::attacking;
    scene().camera().swapFocus(body_.get());
    attack();
}

void IMonsterCtrl::finish() {
    // The exchange lets only the first of several calls make the body stand.
    if (std::exchange(step_, Step::idle) != Step::idle && !isDie_) standAction();
}

void IMonsterCtrl::animationComplete(const std::string& status) {
    if (status == ANGEL) {
        tween(body_.get(), 1).to(Prop::alpha, 0).onComplete(this, &IMonsterCtrl::dispose);
    } else if (status.ends_with(DIZZY)) {
        dizzyOver();
    } else if (isAttacking() && !status.ends_with(STAND)) {
        standAction();
        side_.attackSignal.dispatch(status, *this);
        // A listener may have disposed this controller; finish then finds it idle and does
        // nothing.
        if (!disposed()) attackLanded(status);
        finish();
    }
}

// ---- target

ICharacter* IMonsterCtrl::attackTarget() const { return dynamic_cast<ICharacter*>(target_.get()); }
void IMonsterCtrl::setAttackTarget(ICharacter* target) { target_ = Ref<Node>(target ? &target->node() : nullptr); }
ICharacterCtrl* IMonsterCtrl::victim() const { return target_ ? attackTarget()->icharacterCtrl() : nullptr; }
bool IMonsterCtrl::hasLivingTarget() const { return victim() && victim()->hp() > 0; }

ICharacter* IMonsterCtrl::findNearestTarget() const {
    if (disposed()) return nullptr;
    ICharacter* nearest = nullptr;
    int least = 0;
    for (ICharacter* body : scene().fighters()) {
        const ICharacterCtrl* ctrl = body->icharacterCtrl();
        if (!dynamic_cast<Character*>(body) || !ctrl || ctrl->hp() <= 0) continue;
        const int distance = cutToInt(std::abs(body->position().x - body_->x()));
        // On a tie the earlier one in the list stays: with two ants 120 points away, the second
        // doesn't replace the first.
        if (nearest && distance >= least) continue;
        nearest = body;
        least = distance;
    }
    return nearest;
}

// ---- body

void IMonsterCtrl::setDirection(bool right) {
    right_ = right;
    body_->face(right);
}

void IMonsterCtrl::faceTarget() {
    if (target_) setDirection(body_->x() < target_->x());
}

void IMonsterCtrl::show(std::string_view status) {
    if (body_->status() != status) body_->setStatus(status);
}

void IMonsterCtrl::playCry(double) {
    if (!isDie_ && !isAttacking()) dizzyAction();
}

void IMonsterCtrl::setHp(int hp) {
    if (isDie_) return;
    hp_ = hp;
    hpBar_->setHp(hp);
    if (hp <= 0) die();
}

void IMonsterCtrl::die() {
    // Set first, so that finish doesn't replace the dying animation with standing, and a further
    // setHp is ignored.
    isDie_ = true;
    body_->setStatus(ANGEL);
    finish();
    side_.dieSignal.dispatch(*this);
}

void IMonsterCtrl::setHpBarVisible(bool visible) { hpBar_->setVisible(visible && data().influ_through != 0); }

void IMonsterCtrl::updateHpBarPos() {
    // With barBelow 1 and a bar 10 high, feet at 300 put the bar at 310.
    hpBar_->setPosition(body_->x() - half(hpBar_->width()), body_->y() + barBelow_ * hpBar_->height());
}

}  // namespace solvane
