// The player against one robot, which this client drives. The battle server hears what the player does and of the end,
// and holds the room to which both go back. The arena's challenges are fought here too.
//
// The room has told PlayerDataList map, places of birth and the robot. Events: "exit" to the hall, "showRank" to the
// arena's list, "complete" to the room.
#pragma once
#include "game/battle/fightservers.h"
#include "game/battle/gameworld.h"
#include "game/battle/robotctrls.h"
#include "game/battlefield/fightend.h"

namespace solvane {

class BtUILayer;

class RobotBattlefield : public GameWorld {
  public:
    RobotBattlefield();
    ~RobotBattlefield() override;

    bool isVersus() const override { return true; }
    void addHp(int seat, int amount) override;
    void dispose() override;

  protected:
    void initialize() override;
    void init() override;
    virtual void startGame();

    // ---- turns
    virtual void switchCtrl();  // the other one's begins in a second
    virtual void onTimeOver();
    bool isMyCtrl() override { return playerHasTurn_; }
    void onPassBtnHandle() override;
    void beginOwnTurn(Callback<> begun);  // camera, "go", control

    // ---- what happens
    virtual void slottingCompleteSignalHandle(int seat, Landing& landing);
    virtual void actionCompleteHandle(int seat);
    virtual void dieSignalHandle(int seat, const std::string& how);
    CharacterCtrl* getCtrlBySiteID(int seat);  // or none
    void listenTo(CharacterCtrl& ctrl);

    // ---- end
    virtual void onGameOver(const fromBattle::GameOver& record);
    virtual FightEnd::Plan planEnd();

    BtUILayer* controls() { return controls_; }

    static constexpr int ROBOT_ROUND_TIME = 30;  // seconds
    BattleFightServer server_;
    bool gameOver_ = false, switching_ = false;
    bool canOverturnPoker_ = false;  // the player has hurt somebody

  private:
    void addRobotToWorld(Point at);
    void reportEnd(bool playerDied);
    void showFirstDuelHint();

    Ref<RobotCharacterCtrl> robot_;
    std::unique_ptr<FightEnd> end_;
    BtUILayer* controls_ = nullptr;  // none when the fight has no controls
    std::string robotName_;
    int robotUid_ = 0;
    int myhurt_ = 0, robothurt_ = 0;  // health taken from the other one
    bool playerHasTurn_ = false;      // or had the last one
};

}  // namespace solvane
