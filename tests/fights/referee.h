// Holds the clients of a fight against each other, turn by turn.
#pragma once
#include <map>
#include <string>

#include "game/battlefield/turnworld.h"

namespace solvane::fights {

class Referee : public Owner {
  public:
    // Looks at a client's world whenever a turn begins there. Twice changes nothing.
    void watch(const std::string& who, TurnWorld& world);
    // What was different from what another client has seen, or "".
    const std::string& complaint() const { return complaint_; }
    int turns() const { return static_cast<int>(turns_.size()); }
    int compared() const { return compared_; }

  private:
    struct Scene {
        std::string who;
        std::string ants;  // a line for each seat
        std::uint64_t ground;
    };
    void look(const std::string& who, TurnWorld& world);
    static Scene sceneOf(const std::string& who, TurnWorld& world);

    std::map<int, Scene> turns_;  // as the first client has seen them
    std::string complaint_;
    int compared_ = 0;
};

}  // namespace solvane::fights
