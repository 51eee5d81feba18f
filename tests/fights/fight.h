// One fight: who fights, how they come to their room, what they do and what befalls them follows from its seed.
//
// Players walk, shoot, pass, use props, planes and their anger. Lines stall, phones go to the background for up to a
// minute, and players leave at any moment. Whenever a turn begins, all clients must agree on who fights, where
// everybody stands, on health and on every pixel of the ground.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "fights/referee.h"
#include "monkey/dice.h"
#include "scenarios/company.h"

namespace solvane::fights {

// Four people whose clients live on from fight to fight.
class Town {
  public:
    static constexpr int fightsOfADay = 25;  // then they start anew
    Town();
    ~Town();

    Company people;
    // What happens to an answer of the battle server on its way.
    std::function<std::optional<standin::Fault>()> line;
    std::vector<std::size_t> together;  // who has come back to one room from the last fight
    int kind = -1;                      // of that room
};

struct Tally {
    std::map<std::string, int> counts;  // of fights and of what has befallen them
    void print() const;
};

class Fight {
  public:
    Fight(Town& town, unsigned seed, Tally& tally);
    ~Fight();
    void play();  // throws what is wrong
    std::string story() const { return story_; }

  private:
    enum Kind { duel, twoAgainstTwo, besideRobots };
    enum Door { lobby, search, anotherRoom, arena };  // an invitation may be taken in the arena
    struct Fighter {
        std::size_t who;
        int missed = 0;       // frames in which its app has had no time
        int awayUntil = 0;    // in the background up to this frame
        bool sleeps = false;  // and there the system gives the app no time at all
        int nextDeed = 0;     // frame
        bool isWalking = false, hasLeft = false;
    };

    // ---- to the room
    void gather();
    void toLobby(std::size_t who);
    int open(std::size_t host, int type, int mode);  // returns the room's number
    void come(std::size_t guest, int room, int type, Door door);
    void start();

    // ---- in the fight
    void befall(Fighter& fighter);
    void act(Fighter& fighter);
    void deed(Fighter& fighter, TurnWorld& world);
    void shoot(TurnWorld& world);
    void leave(Fighter& fighter);
    TurnWorld* world(const Fighter& fighter);  // none outside of the fight

    void frame();
    void step(Fighter& fighter);
    void wait(const std::string& what, const std::function<bool()>& done, double atMost = 120);
    template <class F>
    auto as(std::size_t who, F deed) {
        return town_.people.as(who, [&](Player&) { return deed(); });
    }
    void note(const std::string& deed);

    Town& town_;
    monkey::Dice dice_;
    Tally& tally_;
    Referee referee_;
    Kind kind_;
    bool isStormy_;
    int deserterLeaves_;  // frame; 0 = nobody deserts
    std::vector<Fighter> fighters_;
    std::string story_;
    int frames_ = 0;
};

}  // namespace solvane::fights
