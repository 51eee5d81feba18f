// The servers that hear of the local player's turn.
#pragma once
#include "game/battle/selfcharacterctrl.h"

namespace solvane {

// A fight of players, or robots in their place.
class BattleFightServer : public FightServer {
  public:
    void sendMove(const ActionRecords& records, Point at) override;
    void sendUseProp(int id) override;
    void whenHeard(Callback<> heard) override;
    bool countsProps() const override { return true; }
};

// Copies for teams, towers and the union's boss. It gives no receipt: what is sent counts as heard.
class CopyFightServer : public FightServer {
  public:
    void sendMove(const ActionRecords& records, Point at) override;
    void sendUseProp(int id) override;
    void whenHeard(Callback<> heard) override { heard(); }
    bool countsProps() const override { return false; }
};

}  // namespace solvane
