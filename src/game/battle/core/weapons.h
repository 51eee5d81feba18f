// What each weapon fires, and between which angles it aims. A weapon's group is its frame id divided by 10.
#pragma once
#include <string_view>

namespace solvane {

enum class BulletKind { watermelon, pineapple, grenade, missile, mallet, snowball, bow, plane };

struct BulletFacts {
    BulletKind kind;
    std::string_view name;     // "WatermelonBullet" …
    std::string_view picture;  // in the weapons' atlas
    bool skinned;              // the skin's number ends the picture's name
    int size;                  // points that the picture is fitted into
    int bombRange;             // diameter of the blast, points
    bool spins;                // else it points along its path
    std::string_view blast;    // its pictures begin so
    double blastRate, blastX, blastY, blastScale;
    std::string_view brink;  // rim of the crater; "" = it cuts none
};
const BulletFacts& factsOf(BulletKind kind);

struct AngleRange {
    double least = 0, most = 1;  // degrees above the ant's forward direction
};
constexpr AngleRange planeRange{1, 89};

struct WeaponFacts {
    int group;
    BulletKind kind;
    int skin;
    AngleRange range;
};
// None for a group without an entry: such a weapon fires mallets.
const WeaponFacts* weaponFacts(int frameId);
// frameId 0 = no weapon. Unknown weapons are logged and aim like the mallet.
AngleRange getWeaponRange(int frameId);

}  // namespace solvane
