// Asks anew what the player owns whenever that is in doubt (data/deeds.h): an answer was lost or is late, or the line
// to the game server was down and with it what the server reports by itself.
//
// It waits until the line is good and every other deed has been answered, and asks again until it has heard everything
// and nothing has changed meanwhile.
#pragma once
#include <vector>

#include "game/net/goodsreading.h"

namespace solvane {

class Stocktaking : public Owner {
  public:
    static Stocktaking& instance();
    Stocktaking();

    // What others keep of what a player owns, as missions or the union: asks for it, and calls one of the two.
    struct Ends {
        Callback<> known, lost;
    };
    void add(Callback<const Ends&> part) { parts_.push_back(std::move(part)); }

    void begin();  // a player is in the game
    void end();    // nobody is any more
    bool isDone() const { return !isWanted_; }

  private:
    void wake();
    void look();
    void ask();
    void stopAsking();
    void known();
    void overdue();
    void lost();
    void askAccount(const Ends& ends);
    void askRole(const Ends& ends);
    void askEnergy(const Ends& ends);

    std::vector<Callback<const Ends&>> parts_;
    GoodsReading goods_;
    Owner round_;  // of asking
    Timer pulse_, patience_, energy_;
    bool isPlaying_ = false, isWanted_ = false;
    bool isTrue_ = true;         // nothing has changed since this round began
    bool isWhole_ = true;        // no part was lost in it
    int missing_ = 0;            // answers
    int missingHere_ = 0;        // of these, the ones that are no part's
    int changes_ = 0;            // of the deeds, when it began
    int rest_ = 0, losses_ = 0;  // pulses to wait; rounds in a row without all answers
    int gaps_ = 0;               // of these, the ones in which only parts were lost
};

}  // namespace solvane
