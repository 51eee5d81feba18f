/*
 * Turns a robot's decisions into numbers: aimAt() finds angle and speed of a shot, planTurn()
 * draws the props and the aiming offset of a turn. A RobotPlan travels as a Value, and fromValue()
 * bounds what it reads.
 */
#include "game/battle/core/plans.h"

#include <cmath>
#include <nlohmann/json.hpp>
#include <numbers>

#include "game/battle/core/flight.h"
#include "game/battle/core/shotpower.h"
#include "platform/base/numbers.h"

namespace solvane {

constexpr double fastestRise = 200;  // points a frame: eleven seconds in the air

// A positive slope falls to the right: with 10 degrees and an elevation of 45 the angle is 35 to
// the right and 125 to the left. Map y grows downwards, so the height is from.y - target.y.
RobotAim aimAt(const Course& course, Point from, Point target, bool facingRight, double elevation, double slope,
               double error) {
    RobotAim aim;
    aim.angle = facingRight ? elevation - slope : 180 - (elevation + slope);
    aim.speed = speedTo(course, target.x - from.x, from.y - target.y, aim.angle) + error;
    // On a slope that turns the aim straight up the answer is a speed from which no shell comes back.
    if (aim.speed * std::sin(aim.angle * std::numbers::pi / 180) > fastestRise) aim.speed = NAN;
    return aim;
}

Value RobotPlan::toValue() const {
    Value list = Value::array();
    for (const Items& items : steps) {
        Value step = Value::array({"use"});
        for (double item : items) step.push_back(item);
        list.push_back(std::move(step));
    }
    return Value::array({std::move(list), offset});
}

// Starts from the defaults, so an unreadable offset stays 2 and unreadable steps give an empty
// plan. A "use" step without numbers is kept as an empty one.
RobotPlan RobotPlan::fromValue(const Value& value) {
    constexpr std::size_t most = 4;  // of steps and items; planTurn() makes fewer
    RobotPlan plan;
    const Value& offset = entry(value, 1);
    if (offset.is_number()) plan.offset = std::clamp(cutToInt(offset.get<double>()), 0, 5);
    const Value& steps = entry(value, 0);
    if (!steps.is_array()) return plan;
    for (const Value& step : steps) {
        if (asText(entry(step, 0)) != "use" || plan.steps.size() == most) continue;
        Items items;
        for (std::size_t i = 1; i < step.size() && items.size() < most; ++i) {
            if (step[i].is_number()) items.push_back(step[i].get<double>());
        }
        plan.steps.push_back(std::move(items));
    }
    return plan;
}

RobotPlan planTurn(int hp, int maxHp, int& boxes, int round, const std::function<double()>& draw) {
    // Items 0, 1 and 3, once taken to the nearest number.
    auto item = [&] {
        // Drawing again between 1.5 and 2.5 leaves out 2. Of the remaining width of 2, item 1 has
        // half and items 0 and 3 a quarter each.
        double r = draw() * 3;
        while (r >= 1.5 && r < 2.5) r = draw() * 3;
        return r;
    };
    RobotPlan plan;
    // Rounding gives 0 and 5 a tenth each, and 1 to 4 a fifth each.
    plan.offset = cutToInt(nearest(draw() * 5));
    if (hp * 2 < maxHp) {
        if (boxes > 0) {
            --boxes;
            plan.steps = {{heal500, item()}};
        } else {
            plan.steps = {{item(), item(), item()}};
        }
    } else if (draw() <= 0.2 && round % 2 == 0) {
        plan.steps = {{planeFlight}};
    } else {
        plan.steps = {{item()}};
    }
    return plan;
}

}  // namespace solvane
