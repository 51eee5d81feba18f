// One fight: who fights, how they come to their room, what they do and what befalls them follows from its seed.
//
// Players walk, shoot, pass, use props, planes and their anger, and change weapons. Lines stall, phones go to the
// background for up to a minute, servers end turns early, and players leave at any moment, also from the cards.
// Whenever a turn begins, all clients must agree on who fights, where everybody stands, on health and on every pixel of
// the ground, and so must the server on what it reckons.
#pragma once
#include "fights/referee.h"
#include "fights/town.h"
#include "monkey/dice.h"

namespace solvane::fights {

// A fight, and perhaps more with the same people in the same room. Returns "", or what has happened up to a fault.
std::string playEvening(Town& town, unsigned seed, Tally& tally);

class Fight {
  public:
    Fight(Town& town, Kind kind, bool isMatched, unsigned seed, Tally& tally);
    ~Fight();
    void play();  // throws what is wrong
    std::string story() const { return story_; }

  private:
    enum Door { lobby, search, anotherRoom, invitedInHall, invitedInArena };
    struct Fighter {
        std::size_t who;
        int missed = 0;       // frames in which its app has had no time
        int awayUntil = 0;    // in the background up to this frame
        bool sleeps = false;  // and there the system gives the app no time at all
        int nextDeed = 0;     // frame
        bool isWalking = false, hasLeft = false;
    };

    // ---- to the fight (rooms.cpp)
    void gather();
    bool gatherAgain();  // in the room of the last fight
    void toHall(std::size_t who);
    void toLobby(std::size_t who);
    int open(std::size_t host, int type, int mode);  // returns the room's number
    void come(std::size_t guest, std::size_t host, int type, Door door);
    void comeFromAnotherRoom(std::size_t guest, int room, int type, int mode);
    void comeInvited(std::size_t guest, std::size_t host);
    void gatherTeam();
    void joinTeam(std::size_t who);
    void start();

    // ---- in the fight
    void befall(Fighter& fighter);
    void act(Fighter& fighter);
    void deed(Fighter& fighter, TurnWorld& world);
    void shoot(TurnWorld& world);
    void leave(Fighter& fighter);
    void leaveAny();
    void playCards(Fighter& fighter);
    TurnWorld* world(const Fighter& fighter);  // none outside of the fight
    void remember();                           // who is where afterwards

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
    bool isMatched_;  // opponents are found by the server
    bool isStormy_, isHurried_;
    int deserterLeaves_;  // frame; 0 = nobody deserts
    std::vector<Fighter> fighters_;
    std::string story_;
    int frames_ = 0;
};

}  // namespace solvane::fights
