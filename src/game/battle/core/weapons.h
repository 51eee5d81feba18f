// What each weapon fires, and between which angles it aims. A weapon's group is its frame id divided by 10.
#pragma once
#include <string_view>

#include "game/battle/core/course.h"

namespace solvane {

enum class BulletKind { watermelon, pineapple, grenade, missile, mallet, snowball, bow, plane };

// All in which shells differ, also those of monsters (monsters/shells.cpp). Sizes in points, rates in pictures a
// second.
struct BulletFacts {
    enum class Strikes { nobody, living, ants };

    std::string_view name;  // "WatermelonBullet" …
    std::string_view picture;
    bool skinned = false;    // the skin's number ends the picture's name
    int size = 0;            // that the picture is fitted into
    int bombRange = 0;       // diameter of the blast
    bool spins = false;      // else it points along its path
    std::string_view blast;  // its pictures begin so
    double blastRate = 0, blastX = 0, blastY = 0, blastScale = 1;
    std::string_view brink;  // rim of the crater; "" = it cuts none

    double tail = 0;         // it turns about a point so far behind its middle
    double rate = 0;         // it moves: its pictures begin with `picture`
    bool facesLeft = false;  // is drawn flying to the left
    double scale = 0;        // of the picture, which isn't fitted into its size
    int body = 0;            // diameter with which it touches the ground; 0: its size
    bool trail = true;
    bool stopsAtGround = true;  // else it flies through hills
    Strikes strikes = Strikes::living;
    std::string_view sound = "sound 16";  // of its blast
    Course course;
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
