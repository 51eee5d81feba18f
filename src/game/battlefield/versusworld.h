// What all fights on a battle server have in common: players against players, or against robots in their place. The
// room has told PlayerDataList the map, the places of birth and who fights.
//
// Events of these screens: "exit" to the hall, "showRank" to the arena's list, "complete" to the room.
#pragma once
#include "game/battle/fightservers.h"
#include "game/battlefield/fightend.h"
#include "game/battlefield/turnworld.h"
#include "game/net/battleserver.h"
#include "game/ui/waiting.h"

namespace solvane {

class VersusWorld : public TurnWorld {
  public:
    VersusWorld();
    ~VersusWorld() override;
    bool isVersus() const override { return true; }
    FightEnd* end() const { return end_.get(); }  // none before the map is there
    void dispose() override;

  protected:
    static BattleServer& server() { return BattleServer::instance(); }
    void initialize() final;
    virtual void startGame() = 0;                // the map is there; adds the fighters
    void addSelf(Point at);                      // with its server
    static constexpr int ROBOT_ROUND_TIME = 30;  // seconds of a turn

    // ---- turns
    bool isShowing() override;
    int ownSeconds() const override { return ROBOT_ROUND_TIME; }

    // ---- end
    void onGameOver(const fromBattle::GameOver& record);
    virtual FightEnd::Plan planEnd() = 0;
    FightEnd::Plan planOf(std::vector<int> missions, std::vector<int> missionsOfVictory);
    // Nothing goes on without the server's next word. If it doesn't come, the connection counts as lost.
    void awaitServer(double unnoticed = 2);  // s without "Loading" over the fight; it never covers a shot
    void backToRoom();                       // the cards are over; the room comes with the server's next word
    bool canOverturnPoker_ = false;          // the player has hurt somebody

  private:
    void giveUp();

    BattleFightServer server_;
    std::unique_ptr<FightEnd> end_;
    Waiting waiting_;
    int awaited_ = 0;  // the delayed call that begins it
};

}  // namespace solvane
