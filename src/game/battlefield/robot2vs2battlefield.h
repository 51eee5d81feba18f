// "ROBOT_2VS2_BATTLEFIELD": two players side by side against two robots.
//
// The client of the room's owner decides: whose turn it is, what robots do, who loses how much, and the end. The
// clients tell each other by messages that the battle server passes on to all, the sender included.
#pragma once
#include <deque>
#include <set>

#include "game/battle/robotctrls.h"
#include "game/battlefield/peerworld.h"
#include "game/battlefield/robotwords.h"

namespace solvane {

class Robot2vs2Battlefield : public PeerWorld {
  protected:
    void startGame() override;
    void slottingCompleteSignalHandle(int seat, Landing& landing) override;
    void actionCompleteHandle(int seat) override;
    void dieSignalHandle(int seat, const std::string& how) override;
    void onTimeOver() override;
    void onPassBtnHandle() override;
    void onChangeRoomOwner(const fromBattle::RoomOwner& owner) override;
    FightEnd::Plan planEnd() override;

  private:
    using Message = fromBattle::FightData;
    using Word = RobotWords;
    struct Wound : Word::Loss {
        int shell = -1;  // that has caused it; −1 = whichever lands next
    };

    void bindNet();
    void addRobot(PlayerData& data);

    // ---- what the owner decides
    static bool isOwner();
    void changeShooter();
    void nextTurn();
    int nextSeat();    // of the living; −1 = nobody lives
    int pickTarget();  // a living player's seat
    void planRobot(RobotShowCtrl& robot);
    void decideLosses(const HitRows& hits, int shooterSeat);
    void report();  // the turn's end has been seen here
    void countReports();
    std::array<bool, 2> livingSides();  // players, robots
    bool isDecided();                   // one side is dead
    bool isGameOver();                  // tells the server then

    void switchCtrl(int seat);
    void dropHPFunction(std::optional<int> shell = {});  // what this one has done, or all that waits
    void blastAt(double x, int shooter);
    bool isCaused(Word::Loss& loss);
    void removePlayer(const fromBattle::LeaveRobotFight& gone);

    // ---- messages
    template <class Said>
    void tell(const Said& word, int seat, int extra = -1);
    Waits waitsOf(const Message& message);
    static bool tellsOwnFall(const Message& message);
    void onFightData(const Message& message);
    void heardByOwner(const Message& message);  // his own decisions, too, once the server has passed them on
    void heardByMate(const Message& message);
    void replay(const Message& message);  // what anybody's ant does
    bool isPassed(int seat);
    void onDropHp(Wound loss, int seat);
    bool isNextTurn(const Message& message);  // as it was told here
    void onSwitch(const Word::Turn& turn, int target);
    void onRobotAction(const RobotPlan& plan, int seat);

    std::vector<int> order_;          // of the whole fight
    std::deque<int> toCome_;          // in this round of it
    std::set<int> reports_;           // seats of players who have seen the turn's end
    std::vector<Wound> decided_;      // as they were told, until the server has passed them on
    std::size_t lossesTold_ = 0;      // in this turn
    int shells_ = 0, hitsTold_ = 0;   // of a mate's shot in this turn: nobody is hit by more than it has fired
    int shell_ = -1;                  // of it, that was told last
    bool hasPassed_ = false;          // in this turn, by the own button
    bool isTurnEnding_ = false;       // decided here, and waits
    std::optional<Word::Turn> next_;  // told, until the server has passed it on
    std::vector<Wound> losses_;       // not yet applied: until the shell has landed here
    std::array<int, 4> hurt_{};       // health taken, by seat
    struct Blast {
        int shooter, most;  // health that it can take
    };
    std::vector<Blast> blasts_;  // beside the own ant, since their shooter's turn has begun
};

}  // namespace solvane
