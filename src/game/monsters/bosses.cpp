/*
 * Times what a boss's attack does, counted from the moment its status is set. Each setStatus
 * passes the status to BossMonster first and then schedules the shot, spikes or flash that belongs
 * to it. The spider's and the queen's attacks with such an effect don't report when their
 * animation ends, and a bullet or stab without a target reports at once instead.
 */
#include "game/monsters/bosses.h"

#include "game/battle/battlescene.h"
#include "game/battle/character.h"
#include "game/battle/igameworld.h"
#include "game/monsters/bossctrl.h"
#include "game/monsters/shells.h"

namespace solvane {

void BossMonster::useArmatureBullet(std::string_view figure, Point beside, double width) {
    if (!target()) return report();
    showOnTarget(make<ArmatureBullet>(*target(), figure, beside, width));
}

// ---- the spider

void ZhunHuangBoss::setStatus(std::string_view status) {
    static constexpr Launch web{.shell = &Shell::CobWebBullet, .elevation = 30, .above = 20, .sound = "sound 41"};
    BossMonster::setStatus(status);
    auto* spider = dynamic_cast<ZhunHuangBossCtrl*>(ctrl());
    if (status == "hangfire") later(0.5, {this, [this] { fire(web); }});
    if (status.ends_with("impale")) later(1, {this, &ZhunHuangBoss::stab});
    // The controller takes over here: it moves the body and sets the bite. With another kind of
    // controller nothing is scheduled.
    if (status.ends_with("flash") && spider) later(0.5, {spider, &ZhunHuangBossCtrl::flashAndKill});
}

void ZhunHuangBoss::onAnimationComplete() {
    // A flash isn't reported because it goes on as a bite; "hangbite" matches none of these and
    // reports when its animation ends.
    if (status() != "hangfire" && !status().ends_with("impale") && !status().ends_with("flash")) report();
}

// Under every ant that lives.
void ZhunHuangBoss::stab() {
    if (!target()) return report();
    BattleScene& scene = ctrl()->gameworld()->scene();
    for (ICharacter* body : scene.fighters()) {
        const bool lives = dynamic_cast<Character*>(body) && body->icharacterCtrl() && body->icharacterCtrl()->hp() > 0;
        // The target is left out here, as it gets its own spike through showOnTarget below. With
        // three living ants, two spikes start here and one there.
        if (lives && body != target()) make<AnimationBullet>(*body, AnimationBullet::StabBullet)->start(scene);
    }
    showOnTarget(make<AnimationBullet>(*target(), AnimationBullet::StabBullet));
}

std::string_view ZhunHuangBoss::soundOf(std::string_view status) const {
    // By the end of the status' name.
    static constexpr std::pair<std::string_view, std::string_view> sounds[] = {
        {"dizzy", "sound 50"},     {"hangbuff", "sound 51"},   {"hangcall", "sound 52"},   {"hangflash", "sound 53"},
        {"landflash", "sound 53"}, {"landimpale", "sound 55"}, {"wildimpale", "sound 57"}, {"bite", "sound 58"},
        {"hangdrop", "sound 59"},  {"AndSike", "sound 60"},    {"hangfire", "sound 61"},   {"angel", "sound 62"}};
    // The first matching ending wins, so "bite" serves "hangbite", "landbite" and "wildbite"
    // alike.
    for (const auto& [ending, sound] : sounds) {
        if (status.ends_with(ending)) return sound;
    }
    return "";
}

// ---- the butterfly queen

bool LeienBoss::isAttack() const { return status() == BossCtrl::ATTACK || status() == SKILL; }

void LeienBoss::setStatus(std::string_view status) {
    BossMonster::setStatus(status);
    if (!isAttack()) return;
    // Star rain and tornado share one animation, so only the number tells them apart. The cast to
    // a reference throws if the controller is no BossCtrl.
    const int skill = dynamic_cast<BossCtrl&>(*ctrl()).currentSkill();
    if (skill == LeienBossCtrl::STAR_RAIN) {
        later(1.8, {this, [this] { useArmatureBullet("starRain"); }});
    } else if (skill == LeienBossCtrl::TORNADO) {
        later(1.8, {this, [this] { useArmatureBullet("tornado", {70, 0}); }});
    } else {
        later(1.2, {this, [this] { useArmatureBullet("LeienBullet", {}, 300); }});
    }
}

void LeienBoss::onAnimationComplete() {
    if (!isAttack()) report();
}

// ---- the scorpion

void ScorpionKind::setStatus(std::string_view status) {
    BossMonster::setStatus(status);
    if (status == ScorpionKindCtrl::NORMAL_ATTACK)
        later(1.5, {this, [this] { useArmatureBullet("scropionBullet", {}, 150); }});
    // This attack and the next have no bullet, so the clock reports them, after 1 and 1.1 seconds.
    if (status == ScorpionKindCtrl::SHADOW_ATTACK) later(1, {this, [this] { report(); }});
    if (status == ScorpionKindCtrl::TAIL_ATTACK) later(1.1, {this, [this] { report(); }});
}

}  // namespace solvane
