/*
 * Answers two lookups from constant tables: the traits of a shell by its kind, and the weapon row
 * behind a frame id. A weapon's row names its shell kind, so a caller goes from frame id to weapon
 * and from there to the shell. The results point into static storage and stay valid as long as the
 * program runs.
 */
#include "game/battle/core/weapons.h"

#include "platform/base/log.h"

namespace solvane {

const BulletFacts& factsOf(BulletKind kind) {
    static constexpr BulletFacts table[] = {
        // name, picture, skinned, size, range, spins, blast: pictures, rate, x, y, scale, brink
        {"WatermelonBullet", "xg", true, 50, 160, true, "xgbz00", 13, 30, 80, 3, "xgk0"},
        {"PineappleBullet", "bl", true, 50, 140, true, "blbz00", 13, 30, 80, 3, "k0"},
        {"GrenadeBullet", "grenade", true, 40, 150, true, "l00", 13, 30, 80, 3, "k0"},
        {"MissileBullet", "daodan01", false, 50, 160, false, "ddbz00", 13, 30, 80, 3, "k0", 30},
        {"MalletBullet", "mallet", false, 50, 140, true, "mc00", 13, 30, 80, 3, "k0"},
        {"SnowballBullet", "xq", false, 50, 170, true, "xq00", 13, 30, 80, 3, "xqk0"},
        {"BowBullet", "jian", true, 70, 200, false, "ddbz00", 13, 30, 80, 4, "k0"},
        {.name = "PlaneBullet",
         .picture = "planeplay",
         .size = 80,
         .blast = "ld000",
         .blastRate = 15,
         .blastX = 60,
         .rate = 10,
         .body = 30,
         .trail = false,
         .strikes = BulletFacts::Strikes::nobody,
         .sound = ""},
    };
    // The kind's value is the index, so the rows must stand in the order of the enum; only their
    // number is checked here. A kind added behind plane must take its place in this check.
    static_assert(std::size(table) == static_cast<std::size_t>(BulletKind::plane) + 1,
                  "a row for each, in their order");
    return table[static_cast<int>(kind)];
}

const WeaponFacts* weaponFacts(int frameId) {
    using K = BulletKind;
    static constexpr WeaponFacts table[] = {
        {101, K::watermelon, 1, {20, 50}}, {102, K::pineapple, 1, {55, 70}},  {103, K::grenade, 1, {45, 70}},
        {104, K::missile, 1, {20, 50}},    {105, K::watermelon, 0, {20, 50}}, {106, K::pineapple, 0, {55, 70}},
        {107, K::grenade, 0, {45, 70}},    {108, K::missile, 0, {20, 50}},    {109, K::mallet, 0, {1, 89}},
        {110, K::snowball, 0, {30, 65}},   {111, K::bow, 1, {30, 65}},
    };
    for (const WeaponFacts& weapon : table) {
        // Integer division drops the last digit: 1010 to 1019 all find group 101.
        if (weapon.group == frameId / 10) return &weapon;
    }
    return nullptr;
}

AngleRange getWeaponRange(int frameId) {
    // Asked before the table, where group 0 would be missing and be logged as an error.
    if (frameId == 0) return {0, 1};
    if (const WeaponFacts* weapon = weaponFacts(frameId)) return weapon->range;
    logLine(LogLevel::error, "Weapons", "找不到对应的武器角度，请检查武器传入是否正确");
    return {1, 89};
}

}  // namespace solvane
