/*
 * Stages the turns of a boss that changes place before she attacks. The base world calls in here
 * twice for a turn: once when the attack is announced, to send her to the told spot, and once when
 * it takes effect, to deal it out by skill. Both read the one message that getBossHitObject()
 * keeps, so nothing about the attack is stored here.
 */
#include "game/copies/boss/leienworld.h"

#include "platform/skeleton/skeleton.h"

namespace solvane {

void LeienWorld::initialize() {
    loadAssets({.skeletons = {"COPYCHAR/LeienSkillEffect", "COPYCHAR/Leien"}, .pictures = {"COPYGAME/energyLight"}},
               "Music 6", "boss3");
}

// High in the air she has no ground to throw a shadow on.
void LeienWorld::flushBoss() {
    BossWorld::flushBoss();
    SkeletonFigure* figure = bossCtrl ? bossCtrl->monster().armature() : nullptr;
    if (Bone* shadow = figure ? figure->bone("shadow") : nullptr) shadow->setVisible(false);
}

std::optional<Point> LeienWorld::nextSpot() {
    // A zero in either coordinate means that no spot was told: 0, 400 yields none, while 900, 400
    // goes through onMap().
    const auto [x, y] = getBossHitObject().bossPos;
    return x != 0 && y != 0 ? std::optional(onMap(x, y)) : std::nullopt;
}

void LeienWorld::monstersAnnounced() {
    if (auto* queen = dynamic_cast<LeienBossCtrl*>(bossCtrl.get())) queen->setPosition(nextSpot().value_or(Point{}));
}

void LeienWorld::bossAttackHandle(BossCtrl& boss) {
    if (const auto spot = nextSpot()) boss.monster().moveTo(*spot);  // she is there, unless her turn was cut short
    switch (getBossHitObject().skill) {
        case LeienBossCtrl::NORMALSKILL:
            return hitTarget(boss);
        case LeienBossCtrl::STAR_RAIN:
            for (const auto& hit : getBossHitObject().playerHitArr) {
                if (ICharacterCtrl* victim = combatantAt(hit.siteId)) victim->playCry();
            }
            return hitAll(boss);
        case LeienBossCtrl::TORNADO:
            throwTarget();
            return hitTarget(boss);
    }
}

void LeienWorld::throwTarget() {
    CharacterCtrl* target = getCtrlBySiteID(dizzySite());
    // An empty seat or a dead ant isn't thrown, but the caller goes on to hitTarget() all the
    // same.
    if (!target || target->isDie()) return;
    Character& ant = *target->character();
    ant.moveTo(onMap(getBossHitObject().newPos[0], getBossHitObject().newPos[1]));
    target->downStart();
    scene().down(ant);  // its loss is shown where it lands
    ant.jump();
    scene().camera().swapFocus(&ant);
}

}  // namespace solvane
