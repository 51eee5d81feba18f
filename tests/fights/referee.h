// Holds the clients of a fight against each other, turn by turn, and against the server where that reckons.
#pragma once
#include <map>
#include <set>
#include <string>

#include "game/battlefield/turnworld.h"

namespace solvane::fights {

class Referee : public Owner {
  public:
    // Looks at a client's world whenever a turn begins there. To be called before the first; twice changes nothing.
    void watch(const std::string& who, TurnWorld& world);
    void dismiss(const std::string& who) { gone_.insert(who); }  // he has left: his last frames are nobody's
    // What was different from what another client or the server has seen, or "".
    const std::string& complaint() const { return complaint_; }
    int compared() const { return compared_; }

  private:
    struct Scene {
        std::string who;
        std::map<int, std::string> bodies;  // by seat; empty where only the others' view counts
        std::map<int, int> health;
        std::uint64_t ground;
        std::string text() const;
        bool isLike(const Scene& other) const;
    };
    void look(const std::string& who, TurnWorld& world);
    static Scene sceneOf(const std::string& who, TurnWorld& world);

    std::map<int, Scene> turns_;                 // as the first client has seen them
    std::map<std::string, int> acted_;           // the last turn in which each had control
    std::map<std::string, int> heard_;           // turns that each client has been told
    std::map<int, std::map<int, int>> decided_;  // health by turn and seat, as the battle server says
    std::set<std::string> gone_;
    std::string complaint_;
    int compared_ = 0;
};

}  // namespace solvane::fights
