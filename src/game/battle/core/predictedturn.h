// The local player's turn takes place here before the server has heard of it (client-side prediction). Holds what the
// others are still to be told, and what is rolled back when the server ends the turn first.
#pragma once
#include <functional>
#include <optional>

#include "game/battle/core/records.h"

namespace solvane {

class PredictedTurn {
  public:
    // Whatever has brought the ant here since its last turn: all have seen it, and it was no walk.
    void begin(Point at);

    // ---- what the ant does, with all that a record can say of it. What the others know already is left out
    int recodePosition(const ActionRecord& move);  // returns the points since the last one
    void recodeTarget(const ActionRecord& aim);
    void recodeStop(const ActionRecord& aim);  // only if the others see it elsewhere, or facing the other way
    void record(const ActionRecord& now);      // in any case

    // What is to be sent now: a batch every tenth of a second. 0 seconds = at once.
    ActionRecords take(double seconds);
    // Of a batch, or of a prop's health: to be called when the server has heard of it. Returns the health if the turn
    // was over by then, so that it counts only now.
    std::function<int()> receipt(int health = 0);

    void settle() { isOpen_ = false; }  // the others have been told of the shot: nothing is rolled back any more
    int unheardHealth() const { return unheardHealth_; }
    // The server has ended the turn, or another's. `isActing`: the ant still had control, or a shot that nobody has
    // heard of. Returns how it has to stand again, if it has to.
    std::optional<ActionRecord> end(bool isActing);

  private:
    ActionRecords records_;                       // not yet sent
    std::optional<ActionRecord> walked_, aimed_;  // the last of their kinds
    ActionRecord told_, sent_, heard_;  // the last of all, of those sent, of those that the server has heard of
    double sinceSent_ = 0;              // s
    int unheardHealth_ = 0;
    int turn_ = 0;         // a receipt may be older
    bool isOpen_ = false;  // the own turn has begun, and is neither settled nor over
};

}  // namespace solvane
