// What robots decide.
#pragma once
#include <functional>
#include <vector>

#include "game/battle/core/course.h"
#include "platform/base/value.h"
#include "platform/display/geometry.h"

namespace solvane {

struct RobotAim {
    double angle = 45;  // degrees, 0 = right, 90 = up
    double speed = 0;   // points a frame; not a number when the target can't be reached so
};
// `elevation` degrees above the ground, which is tilted by `slope` degrees; `error` is added to the speed that hits.
RobotAim aimAt(const Course& course, Point from, Point target, bool facingRight, double elevation, double slope,
               double error);

// A robot's turn in a fight of two against two, as the room's owner decides it and relays it.
struct RobotPlan {
    using Items = std::vector<double>;  // props, to be taken to the nearest whole number
    using Steps = std::vector<Items>;
    Steps steps;
    int offset = 2;  // 0 … 5; 2 = no error

    Value toValue() const;                           // [[["use", item, …], …], offset]
    static RobotPlan fromValue(const Value& value);  // what can't be read is left out
};
// boxes: health boxes left, one may be used up. round: turns that the robot has begun. draw: uniform 0 ≤ r < 1.
RobotPlan planTurn(int hp, int maxHp, int& boxes, int round, const std::function<double()>& draw);

}  // namespace solvane
