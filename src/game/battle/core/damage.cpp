/*
 * Reckons the loss of one hit from both sides' attributes, the shot's factors and two chance
 * numbers. The short form draws those numbers and hands them to the long one, which gives the same
 * result for the same input.
 */
#include "game/battle/core/damage.h"

#include "game/shell/mathhelper.h"
#include "platform/base/numbers.h"

namespace solvane {

// A loss is a whole number after every step.
Blow lossOf(const RoleAttr& attacker, const RoleAttr& victim, int hurtfactor, int hurtplus, bool spill, double spread,
            int roll) {
    const double attack = attacker[0], luck = attacker[3], damage = attacker[4];
    const double defence = victim[1], armour = victim[5];
    Blow blow;
    blow.loss = cutToInt((damage * 350 / (armour + 400) + 0.175 * attack * 800 / (defence + 800)) * spread);
    blow.loss = cutToInt(double(blow.loss) * hurtfactor / 1000);
    blow.loss = cutToInt(double(blow.loss) * hurtplus / 1000);
    // Luck 500 gives 200: rolls 0 to 199 are critical and multiply the loss by 15 * 2900 / 24000 =
    // 1.8125.
    blow.critical = roll < cutToInt(luck * 1000 / (luck + 2000));
    if (blow.critical) blow.loss = cutToInt(blow.loss * 15 * (2400 + luck) / 24000);
    if (spill) blow.loss = cutToInt(blow.loss * 0.75);
    return blow;
}

Blow lossOf(const RoleAttr& attacker, const RoleAttr& victim, int hurtfactor, int hurtplus, bool spill) {
    const double spread = MathHelper::randomNumberWithinRange(0.9, 1);
    return lossOf(attacker, victim, hurtfactor, hurtplus, spill, spread, MathHelper::randomWithinRange(0, 1000));
}

}  // namespace solvane
