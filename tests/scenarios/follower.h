// A newcomer without ideas of his own: he claims what is finished, presses "go" on what isn't, and touches what the
// guide points at. What needs money, patience or company he leaves alone.
#pragma once
#include <map>

#include "scenarios/raider.h"

namespace solvane {

class Follower : public Raider {
  public:
    explicit Follower(const std::string& name) : Raider(name, Player::Options{.takesPictures = false}) {}

    // From the hall to the hall. Throws when a claim is refused.
    void claimAll();
    int tryNextMission();  // gives its id
    void tryMission(int id);
    void goHome();  // from wherever he is

  private:
    void followGuide();
    void touchPointed();
    bool doWhatIsObvious();
    void fightDuel();
    void fightStage();

    std::map<int, int> tries_;  // by mission
};

}  // namespace solvane
