// What clients tell each other of a turn, and what a shot has done. Positions are points of the map.
#pragma once
#include <vector>

#include "platform/base/value.h"
#include "platform/display/geometry.h"

namespace solvane {

// One action of a turn, as the other clients replay it.
struct ActionRecord {
    enum Kind { move = 0, aim = 1, shot = 2, landed = 10000 };
    static constexpr double fastest = 200;    // that a client fires
    static constexpr double plainSpeed = 10;  // of a shot whose speed is no number
    Kind kind = landed;
    double x = 0, y = 0;      // not of `landed`
    bool facingRight = true;  // of `move`
    double angle = 0;         // degrees, 0 = right, 90 = up; of `aim` and `shot`
    double speed = 0;         // points a frame; of `aim` and `shot`
    friend bool operator==(const ActionRecord&, const ActionRecord&) = default;
};
using ActionRecords = std::vector<ActionRecord>;

// A list of lists, as they travel. What another player's client may say is bounded in the reading: speeds and angles
// are cut to what can be fired, places beyond any map and what isn't a record are left out, and so is a message with
// more actions than a client could have done.
constexpr std::size_t mostRecords = 600;  // of a message, which holds a tenth of a second
Value actionsToValue(const ActionRecords& records);
ActionRecords actionsFromValue(const Value& value);
bool haveShot(const ActionRecords& records);

// Somebody hit by a shot.
struct HitRow {
    int victim = 0;      // seat
    bool spill = false;  // caught by the blast, not struck
    int x = 0, y = 0;    // where the victim stood
    int shooter = 0;     // seat
    friend bool operator==(const HitRow&, const HitRow&) = default;
};
using HitRows = std::vector<HitRow>;

// Eight numbers a row; the third to the fifth are 0. Reading leaves out rows that are shorter, and whoever is hit by
// the same shell again.
Value hitsToValue(const HitRows& rows);
HitRows hitsFromValue(const Value& value);

// The end of a flight. Listeners of a landing may change it for those after them.
struct Landing {
    enum Kind { blast = 1, outOfMap = 2, plane = 3 };
    Kind kind = blast;
    double x = 0, y = 0;
    int id = 0;  // of the shell: unique in a turn together with the shooter's seat
    HitRows hits;
    double falling = 0;  // of a plane: its speed downwards, points a frame
};

}  // namespace solvane
