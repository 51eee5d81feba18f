// A fight of several players, each at a client of his own: all move and fire by themselves, and see the others' ants do
// what the battle server passes on.
#pragma once
#include "game/battlefield/versusworld.h"

namespace solvane {

class PeerWorld : public VersusWorld {
  public:
    bool relaysLandings() const override { return true; }
    void reportWeaponChange() override;

  protected:
    void startGame() override;  // once all ants are there
    OtherCharacterCtrl& addPeer(PlayerData& player, Point at);
    void slottingSignalHandle(int, Landing&) override {}

    // ---- turns
    bool isMyCtrl() override { return seat_ == ownSeat(); }
    void beginTurn(int seat, double wait);  // seconds until it acts
    virtual void turnBegun();               // it acts
    OtherCharacterCtrl* acting(int seat);   // an action of it has arrived; none when it is the own one
    void lineIsSilent() override;
    int seat_ = -1;  // on turn

    virtual void onChangeRoomOwner(const fromBattle::RoomOwner& owner);

  private:
    void onUseProp(const fromBattle::UseProp& prop);
    void onChangeWeapon(const fromBattle::ChangeWeapon& change);
};

}  // namespace solvane
