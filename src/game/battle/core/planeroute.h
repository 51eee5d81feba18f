// The way of an ant that travels by paper plane, and collects what it touches.
#pragma once
#include <optional>
#include <vector>

#include "game/battle/core/terrain.h"

namespace solvane {

// How far an ant has to walk until it touches one of the goals, negative to the left. None when that takes more than
// `most` points.
std::optional<double> walkToGoal(const Terrain& map, Point feet, const std::vector<Point>& goals, double most);

struct PlaneThrow {
    bool right = true;
    double elevation = 45;  // degrees above the ant's forward direction
    double speed = 25;      // points a frame
};

// Reckons where planes come down, until it knows how to get to a goal by as few flights as possible.
class PlaneRoute {
  public:
    // The map must outlive it. `steps`: points that the ant can walk after a flight.
    PlaneRoute(const Terrain& map, Point feet, std::vector<Point> goals, double steps);

    void think();  // as much as a frame has time for
    // The first throw of the way; while none is known, the one that leads nearest to a goal.
    PlaneThrow next() const;

  private:
    struct Stand {
        Point feet;
        std::optional<PlaneThrow> first;  // of the way there; none for the start
    };
    void tryThrow(const Stand& from, Point aim, double elevation);

    const Terrain& map_;
    std::vector<Point> goals_;
    double steps_;
    std::vector<Stand> stands_;  // where it can get to, in the order of flights
    std::size_t aims_ = 0;       // taken so far, from all stands
    bool arrives_ = false;       // at a goal, from the last stand
};

}  // namespace solvane
