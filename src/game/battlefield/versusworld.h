// What all fights on a battle server have in common: players against players, or against robots in their place. The
// room has told PlayerDataList the map, the places of birth and who fights.
//
// Events of these screens: "exit" to the hall, "showRank" to the arena's list, "complete" to the room.
#pragma once
#include "game/battle/fightservers.h"
#include "game/battle/gameworld.h"
#include "game/battlefield/fightend.h"
#include "game/data/playerdata.h"
#include "game/ui/screenfiles.h"
#include "game/ui/waiting.h"

namespace solvane {

class BtUILayer;

class VersusWorld : public GameWorld {
  public:
    VersusWorld();
    ~VersusWorld() override;
    bool isVersus() const override { return true; }
    void addHp(int seat, int amount) override;  // whoever sits there
    void dispose() override;

  protected:
    void initialize() final;
    virtual void startGame() = 0;  // the map is there; adds the fighters

    // ---- fighters
    void addSelf(Point at);  // with its server, and its shot stops the countdown
    // Takes a new controller, for the ant of addAnt(): it falls to the ground, is heard and gets its box.
    void addFighter(CharacterCtrl& ctrl, const PlayerData& player);
    void removeFighter(int seat);              // who has left, with ant and box; never the own
    CharacterCtrl* getCtrlBySiteID(int seat);  // or none
    static int ownSeat();

    // ---- what they do
    virtual void slottingCompleteSignalHandle(int seat, Landing& landing) = 0;  // each shell of anybody
    virtual void actionCompleteHandle(int seat) = 0;                            // the last shell of a shot has ended
    virtual void dieSignalHandle(int seat, const std::string& how) = 0;
    virtual void onTimeOver() = 0;

    // ---- turns. What an earlier turn has planned is void once another begins.
    static constexpr int ROBOT_ROUND_TIME = 30;
    void startCountdown();
    void stopCountdown();
    int newTurn() { return ++turn_; }
    int turn() const { return turn_; }
    bool isTurn(int turn) const { return turn == turn_ && !gameOver_; }
    void beginOwnTurn();  // camera, "go", then control
    virtual void ownTurnBegun() {}

    // ---- end
    void onGameOver(const fromBattle::GameOver& record);
    virtual FightEnd::Plan planEnd() = 0;
    // Nothing goes on without the server's next word. If it doesn't come, the connection counts as lost.
    void awaitServer();
    void backToRoom();  // the cards are over; the room comes with the server's next word
    bool gameOver_ = false;
    bool canOverturnPoker_ = false;  // the player has hurt somebody

  private:
    void listenTo(CharacterCtrl& ctrl);

    ScreenFiles files_;
    BattleFightServer server_;
    std::unique_ptr<FightEnd> end_;
    std::vector<Ref<CharacterCtrl>> others_;
    BtUILayer* controls_ = nullptr;  // none when the fight has none
    int turn_ = 0;
    Waiting waiting_;
    int awaited_ = 0;  // the delayed call that begins it
};

}  // namespace solvane
