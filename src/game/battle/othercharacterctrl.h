// The ant of another player: replays what that player's client has written.
#pragma once
#include <deque>

#include "game/battle/characterctrl.h"

namespace solvane {

class OtherCharacterCtrl : public CharacterCtrl {
  public:
    using CharacterCtrl::CharacterCtrl;

    void addSetpData(const ActionRecords& records);  // one is replayed a frame

    void ctrlStart(bool start) override;
    bool usesRelayedLanding() const override { return true; }  // where the world relays landings
    void advance(double seconds) override;

  private:
    void replay(const ActionRecord& record);
    void stand(const ActionRecord& record);
    void beginShoot();

    std::deque<ActionRecord> records_;
    std::optional<ActionRecord> shot_;  // waits for its landing, so that it ends where its own client saw it end
    bool onTurn_ = false;
    int release_ = 0;  // the delayed end of control
};

}  // namespace solvane
