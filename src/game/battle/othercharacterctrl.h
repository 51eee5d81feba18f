// The ant of another player: replays what that player's client has written.
#pragma once
#include <deque>

#include "game/battle/characterctrl.h"

namespace solvane {

class OtherCharacterCtrl : public CharacterCtrl {
  public:
    using CharacterCtrl::CharacterCtrl;

    void addSetpData(const ActionRecords& records);  // one is replayed a frame, more only after a long delay
    // False, and without effect, when its client couldn't have used it.
    bool replayProp(int id);
    void takeWeapon(const Ref<GoodsData>& weapon);  // with the next step

    void ctrlStart(bool start) override;
    bool usesRelayedLanding() const override { return true; }  // where the world relays landings
    bool isBusy() const override;
    void advance(double seconds) override;

  protected:
    // Only when the ground has been taken from under it. A record may name a place over nothing, and who does so on
    // purpose mustn't be out of reach: its ant can be hit at the map's edge.
    bool diesOfFall() override;

  private:
    bool waitsForShells();
    void replay(const ActionRecord& record);
    void stand(const ActionRecord& record);
    bool waitsForLanding() const;
    void beginShoot();
    void wearTaken();

    std::deque<ActionRecord> records_;
    std::optional<ActionRecord> shot_;  // waits for its landing, so that it ends where its own client saw it end
    bool onTurn_ = false;
    bool isPlaced_ = false;  // by a record, in this frame
    bool hadGround_ = true;  // where a record has put it last
    int release_ = 0;        // the delayed end of control
    Ref<GoodsData> weapon_;  // to be worn
    ToldPower told_;         // in this turn
};

}  // namespace solvane
