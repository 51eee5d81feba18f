// Every screen and dialog of the game with the way in and out, and a walk through all of them. ./play --pictures leaves
// a picture of each, ./bench road times them. A new screen or dialog is one more line in sights.cpp.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "scenarios/road.h"

namespace solvane {

// A tap on the node with this path, or any other deed.
struct Step {
    Step(const char* path);
    Step(std::invocable<Evening&> auto deed) : take(std::move(deed)) {}
    std::function<void(Evening&)> take;
};

struct Sight {
    enum Kind { town, fight };  // the last step into a fight loads its map and waits for the own turn

    std::string name;           // of its picture
    std::vector<Step> in;       // from the sight in which it lies, or from the one before when that has no way out
    std::string sign;           // the path of a node that is seen once it is built
    std::vector<Step> out;      // back to there
    std::vector<Sight> within;  // what is reached from it
    Kind kind = town;
};

// What is reached from the hall, in the edition of the running client.
std::vector<Sight> allSights();

class Tour {
  public:
    explicit Tour(Evening& evening) : evening_(evening), player_(evening.player) {}
    virtual ~Tour() = default;

    // Both from the hall to the hall. The ant comes back a day later, with the level and goods that the ways need;
    // after that it can walk again.
    void comeBackGrown();
    void walk(const std::vector<Sight>& sights);

  protected:
    // The last step in has been taken, and the frame after it has passed. Plays on until isThere().
    virtual void arrive(const Sight& sight);
    virtual void look(const Sight& sight) = 0;  // it has come to rest
    bool isThere(const Sight& sight) const;

    Evening& evening_;
    Player& player_;

  private:
    void visit(const Sight& sight);
    void rest();
};

}  // namespace solvane
