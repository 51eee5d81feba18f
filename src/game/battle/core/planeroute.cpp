/*
 * Searches breadth first for a way to a goal by flights and a last walk; stands_ is both the queue
 * and the result. A call of think() takes one pair of a stand and an aim, tryThrow() simulates the
 * throws for it and appends new resting places, and walkToGoal() tells whether a goal is in reach
 * from there. next() only reads what has been found, so it can be asked before the search is over.
 */
#include "game/battle/core/planeroute.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "game/battle/core/flight.h"
#include "game/battle/core/plans.h"
#include "game/battle/core/walking.h"
#include "game/battle/core/weapons.h"
#include "game/shell/mathhelper.h"

namespace solvane {
namespace {

const AntBody passenger;
constexpr double fullPower = 100;  // the fastest that a player can throw

double gap(Point a, Point b) { return std::hypot(a.x - b.x, a.y - b.y); }

bool touches(Point feet, Point goal) {
    return MathHelper::check_circleAndRectangle(goal, 0, {feet.x, feet.y, AntBody::boxWidth, AntBody::boxHeight});
}

// None when it falls out of the map.
std::optional<Point> rest(Point at, const Terrain& map) {
    // restBelow() reports a fall as a y beneath the map, which becomes none here.
    const int y = restBelow(passenger, at, map);
    return y <= map.height() ? std::optional(Point{at.x, double(y)}) : std::nullopt;
}

// Where the passenger stands afterwards. None when the plane leaves the map, or he falls out of it.
std::optional<Point> fly(Point feet, Point hand, const RobotAim& aim, const Terrain& map) {
    const BulletFacts& plane = factsOf(BulletKind::plane);
    static const Shape body = PixelBitmap::circle(plane.body);
    Flight flight(plane.course, hand, aim.angle, aim.speed, Constants::starR / 2);
    do {
        flight.step();
        if (flight.leftMap(map)) return std::nullopt;
    } while (!flight.armed() || !flight.hitsGround(body, map));
    flight.settle(map);
    const auto exit = planeHitCheck(passenger, flight.at, -flight.vy, feet.x, map);
    return exit ? rest(*exit, map) : std::nullopt;
}

}  // namespace

// Walks frame by frame towards a goal, dropping to the ground after each step, so slopes and holes
// count as in a real walk. A goal farther off than the walk and the ant's height is skipped
// without simulating. A goal touched at the start gives 0.
std::optional<double> walkToGoal(const Terrain& map, Point feet, const std::vector<Point>& goals, double most) {
    constexpr double frame = 1 / 30.0;
    for (Point goal : goals) {
        if (gap(feet, goal) > most + AntBody::boxHeight) continue;
        std::optional<Point> at = feet;
        while (at && std::abs(at->x - feet.x) <= most) {
            if (touches(*at, goal)) return at->x - feet.x;
            at = walkStep(passenger, *at, goal.x > feet.x, frame, map);
            if (at) at = rest(*at, map);
        }
    }
    return std::nullopt;
}

PlaneRoute::PlaneRoute(const Terrain& map, Point feet, std::vector<Point> goals, double steps)
    : map_(map), goals_(std::move(goals)), steps_(steps), stands_{{feet, {}}} {
    std::erase_if(goals_, [feet](Point goal) { return touches(feet, goal); });  // it is being collected
    std::ranges::sort(goals_, {}, [feet](Point goal) { return gap(feet, goal); });
}

void PlaneRoute::think() {
    // Ground from which a goal can be reached lies to the sides.
    static constexpr double aside[] = {150, -150, 300, -300, 450, -450, 600, -600, 750, -750};
    // With 2 goals there are 12 aims to a stand: aims_ = 14 is stand 1, aim 2, which is the first
    // one aside, 150 points to the right.
    const std::size_t each = goals_.size() + std::size(aside), stand = aims_ / each, i = aims_ % each;
    if (arrives_ || stand == stands_.size()) return;
    ++aims_;
    // A copy, because tryThrow() may grow stands_ between two elevations and so move its elements.
    const Stand from = stands_[stand];
    const Point aim = i < goals_.size() ? goals_[i] : from.feet + Point{aside[i - goals_.size()], 0};
    for (double elevation = 45; elevation <= 75 && !arrives_; elevation += 10) tryThrow(from, aim, elevation);
}

void PlaneRoute::tryThrow(const Stand& from, Point aim, double elevation) {
    constexpr double samePlace = 40;
    const bool right = aim.x > from.feet.x;
    const double slope = groundTilt(from.feet, map_) * 180 / std::numbers::pi;
    // aimAt() takes the slope off again, so that the throw keeps its angle to the horizon. On 10
    // degrees falling to the right, 45 becomes 55 to the right and 35 to the left. Only the clamp
    // changes that angle.
    elevation = std::clamp(elevation + (right ? slope : -slope), planeRange.least, planeRange.most);
    const Point hand = from.feet - Point{0, AntBody::charHeight / 2};
    const RobotAim shot = aimAt(factsOf(BulletKind::plane).course, hand, aim, right, elevation, slope, 0);
    // Negated as a whole so that a speed which is not a number fails too.
    if (!(shot.speed > 0 && shot.speed <= fullPower)) return;  // it lies too high or too far
    const auto feet = fly(from.feet, hand, shot, map_);
    if (!feet) return;
    arrives_ = walkToGoal(map_, *feet, goals_, steps_).has_value();
    const bool isKnown =
        std::ranges::any_of(stands_, [&](const Stand& stand) { return gap(stand.feet, *feet) < samePlace; });
    // The arriving stand is added even if its place is known, as next() takes the last one. Later
    // stands inherit the first throw of their way; only those reached from the start record their
    // own.
    if (arrives_ || !isKnown) stands_.push_back({*feet, from.first.value_or(PlaneThrow{right, elevation, shot.speed})});
}

PlaneThrow PlaneRoute::next() const {
    const auto missOf = [this](const Stand& stand) {
        double least = 1e9;
        for (Point goal : goals_) least = std::min(least, gap(stand.feet, goal));
        return least;
    };
    // The start has no throw, so when it is itself nearest, or no goals are left, the default
    // throw is returned.
    const Stand& end = arrives_ ? stands_.back() : *std::ranges::min_element(stands_, {}, missOf);
    return end.first.value_or(PlaneThrow{});
}

}  // namespace solvane
