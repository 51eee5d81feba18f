// Asks anew for what is stale of the things that a player owns (data/pendingchanges.h): an answer was lost or is late,
// or the line to the game server was down and with it what the server tells by itself.
//
// It waits until the line is good and every other request has been answered, and asks again until it has heard
// everything and nothing has changed meanwhile.
#pragma once
#include <deque>

#include "game/data/holdings.h"
#include "game/net/goodsreading.h"
#include "platform/client.h"

namespace solvane {

class Resync : public Owner {
  public:
    static Resync& instance() { return Client::of<Resync>(); }
    Resync();

    // Asks for a part, and calls one of the two.
    struct Ends {
        Callback<> known, lost;
    };
    void add(Holdings part, Callback<const Ends&> ask) { sources_.push_back({part, std::move(ask)}); }

    void begin();  // a player is in the game
    void end();    // nobody is any more
    bool isDone() const { return stale_ == 0; }

  private:
    struct Source {
        Holdings part;
        Callback<const Ends&> ask;
        bool isOwed = false;  // its answer of this round
    };
    void wake();
    void look();
    void ask();
    void wait();
    void heard(Source& source, bool isLost);
    void endRound();
    void askAccount(const Ends& ends);
    void askRole(const Ends& ends);
    void askEnergy(const Ends& ends);

    std::deque<Source> sources_;
    GoodsReading goods_;
    Owner round_;  // of asking
    Timer pulse_, patience_;
    bool isPlaying_ = false;
    Holdings stale_ = 0, lost_ = 0;  // of these, what this round hasn't brought
    int revision_ = 0;               // of the pending changes, when it began
    int rest_ = 0, losses_ = 0;      // pulses to wait; rounds in a row without all answers
};

}  // namespace solvane
