// A newcomer who does what the game shows him: he takes the rewards that badges call him to, reads the missions,
// presses "go", touches what finger and arrow point at, and goes on from a result where it offers that. What comes to
// nothing, as all that needs money or company, he leaves for later.
#pragma once
#include <map>
#include <string>

#include "scenarios/raider.h"

namespace solvane {

class Follower : public Raider {
  public:
    explicit Follower(const std::string& name) : Raider(name, Player::Options{.takesPictures = false}) {}

    // All from the hall to the hall.
    int claimAll();              // gives the number of rewards; throws when a claim is refused
    std::string takeNextStep();  // gives the mission's title
    void tryMission(int id);
    void goHome();  // from wherever he is

    int fights() const { return fights_; }

  private:
    struct Offer {
        const char* tab;
        std::string row, title;
    };
    void openMissions(const char* tab);
    int claimOnBothTabs();
    Offer leastTried();

    bool followGuide();  // false: it came to nothing
    void touchPointed();
    bool doWhatIsObvious();
    void fightDuel();
    void fightStages();
    void fightFloor();
    void strengthen();
    void goShopping();
    void dress();

    std::map<std::string, int> tries_;  // by title
    int fights_ = 0, losses_ = 0, pointed_ = 0;
};

}  // namespace solvane
