/*
 * Turns a boss's skill number into an attack and moves the boss around the field for it. When a
 * turn begins the number picks an animation name, and attack hands that to the body, whose
 * setStatus times the blow. The spider also changes state with its health and leaves its place to
 * bite, while the queen can fade over to another spot first.
 */
#include "game/monsters/bossctrl.h"

#include "game/battle/battlescene.h"
#include "platform/base/log.h"
#include "platform/display/recoloured.h"
#include "platform/tween/tween.h"

namespace solvane {

Ref<BossCtrl> BossCtrl::create(MonsterSide& side, const Ref<BossMonster>& body, int seat) {
    if (body->data().spiece_type == Species::zhunhuang) return make<ZhunHuangBossCtrl>(side, body, seat);
    if (body->data().spiece_type == Species::leien) return make<LeienBossCtrl>(side, body, seat);
    return make<ScorpionKindCtrl>(side, body, seat);
}

// Skills and attackState_ are string views, so the names must be literals or other text that
// outlives the controller.
BossCtrl::BossCtrl(MonsterSide& side, const Ref<BossMonster>& body, int seat, Skills skills, int barBelow)
    : IMonsterCtrl(side, body, seat, barBelow), skills_(std::move(skills)) {}

void BossCtrl::turnBegun() {
    if (skill_ < 0 || skill_ >= static_cast<int>(skills_.size())) {
        logLine(LogLevel::warnning, "BossCtrl", "no skill " + std::to_string(skill_));
        return finish();
    }
    // The order of the list gives the numbers their meaning: for the spider 5 is "landflash", as
    // in its enum Skill.
    attackState_ = skills_[static_cast<std::size_t>(skill_)];
}

// ---- the spider

ZhunHuangBossCtrl::ZhunHuangBossCtrl(MonsterSide& side, const Ref<BossMonster>& body, int seat)
    : BossCtrl(
          side, body, seat,
          {"hangcall", "hangflash", "hangfire", "hangbuff", "landimpale", "landflash", "wildflash", "wildimpale"}) {
    ZhunHuangBossCtrl::standAction();
}

double ZhunHuangBossCtrl::getHpPercentage() {
    constexpr double above[] = {0.7, 0.4, 0.3, 0};
    const double share = double(hp()) / std::max(1, maxHp());
    if (share <= 0) return share;
    // Moves on one state for each threshold not exceeded: 0.35 fails 0.7 and 0.4 but exceeds 0.3,
    // so it stops at LAND and 0.3 is returned. Shares of 0 or less have left above; they would run
    // off the table.
    int state = INIT;
    while (share <= above[state]) ++state;
    const Ref<CopyDetailData>& copy = CopyList::instance().currentCopyData;
    // At difficulty 1 the last state is held at LAND, though the share returned is still 0.
    state_ = state == WILD && copy && copy->difficulty == 1 ? LAND : State(state);
    if (state_ == WILD && !std::exchange(isRed_, true)) turnRed();
    // Only a standing body changes its animation here, so an attack under way isn't cut short.
    if (monster().status().ends_with(STAND)) standAction();
    return above[state];
}

void ZhunHuangBossCtrl::turnRed() {
    monster().setMonsterColor({"head", "headTop", "body", "leftProtect", "rightProtect", "leftLeg1", "leftSmallLeg1",
                               "leftLeg2", "leftSmallLeg2", "leftLeg3", "leftSmallLeg3", "rightLeg1", "rightSmallLeg1",
                               "rightLeg2", "rightSmallLeg2", "rightLeg3", "rightSmallLeg3"},
                              {.red = 96, .green = -77, .blue = -118});
    monster().setMonsterColor({"breath"}, {.times = 0x57428A, .alpha = 0.64, .red = 91, .green = -11, .blue = 35});
}

void ZhunHuangBossCtrl::attack() {
    BossCtrl::attack();
    if (attackState() == "hangcall") after(1, this, [this] { summonSignal.dispatch(); });
}

void ZhunHuangBossCtrl::flashAndKill() {
    const std::string from(attackState().substr(0, 4));
    // Set only if empty, so another flash before the return keeps the original place.
    if (!home_) home_ = monster().position();
    if (ICharacter* target = attackTarget()) {
        const Node& prey = target->node();
        // A prey 60 wide and a spider 300 wide give 60 + 100 = 160, negative when direction() is
        // true.
        const double beside = (prey.width() + monster().width() / 3) * (direction() ? -1 : 1);
        const Point way = from == "hang" ? Point{15, -prey.height() - 20} : Point{beside, prey.height() / 3};
        monster().moveTo(target->position() + way);
        monster().jump();
    }
    scene().camera().swapFocus(&monster());
    monster().setStatus(from + "bite");
}

void ZhunHuangBossCtrl::attackLanded(const std::string& status) {
    if (!status.ends_with("bite")) return;
    after(0.1, this, &ZhunHuangBossCtrl::comeHome);
}

void ZhunHuangBossCtrl::comeHome() {
    if (!home_) return;
    // Emptied as it is read, so a second call does nothing.
    monster().moveTo(*std::exchange(home_, std::nullopt));
    monster().jump();
    if (attackTarget()) scene().camera().swapFocus(&attackTarget()->node());
}

// ---- the butterfly queen

LeienBossCtrl::LeienBossCtrl(MonsterSide& side, const Ref<BossMonster>& body, int seat)
    : BossCtrl(side, body, seat, {ATTACK, LeienBoss::SKILL, LeienBoss::SKILL}) {}

void LeienBossCtrl::attack() {
    if (spot_.x == 0 || spot_.y == 0) return BossCtrl::attack();
    MonsterBass& body = monster();
    setHpBarVisible(false);
    // The spot is copied, so a later setPosition doesn't divert this jump. She has faded at 0.5
    // seconds, moves unseen, and reappears between 1 and 1.5.
    tween(&body, 0.5).to(Prop::alpha, 0).onComplete(this, [this, spot = spot_] {
        monster().moveTo(spot);
        faceTarget();
    });
    tween(&body, 0.5).delay(1).to(Prop::alpha, 1);
    // The bar comes back in either case, but the blow falls only if she is still attacking.
    after(1.5, this, [this] {
        setHpBarVisible();
        if (isAttacking()) BossCtrl::attack();
    });
}

// ---- the scorpion

ScorpionKindCtrl::ScorpionKindCtrl(MonsterSide& side, const Ref<BossMonster>& body, int seat)
    : BossCtrl(side, body, seat, {NORMAL_ATTACK, SHADOW_ATTACK, TAIL_ATTACK}, 4) {}

void ScorpionKindCtrl::attack() {
    BossCtrl::attack();
    after(0.7, this, [this] {
        if (attackTarget()) scene().camera().swapFocus(&attackTarget()->node());
    });
}

}  // namespace solvane
