// The ant of the player at this client: turns buttons into actions, counts action points, and tells the others.
#pragma once
#include <vector>

#include "game/battle/aimarc.h"
#include "game/battle/characterctrl.h"
#include "game/battle/core/predictedturn.h"

namespace solvane {

struct PlaneThrow;

// The server that hears of the local player's turn.
class FightServer {
  public:
    virtual ~FightServer() = default;
    virtual void sendMove(const ActionRecords& records, Point at) = 0;
    virtual void sendUseProp(int id) = 0;
    virtual void whenHeard(Callback<> heard) = 0;  // it has passed on what was sent, before whatever comes from it next
    // Whether it keeps account of the props itself; else the web gateway is told of each.
    virtual bool countsProps() const = 0;
};

class SelfCharacterCtrl : public CharacterCtrl {
  public:
    SelfCharacterCtrl(IGameWorld& world, const Ref<Character>& ant, int seat, int hp, const std::string& name);

    // None: nobody is told. It must outlive the controller, or be taken back.
    void setServer(FightServer* server) { server_ = server; }

    Signal<bool> ctrlStartSignal;  // at the end of every ctrlStart

    int actionPoint() const { return actionPoint_; }  // left in this turn
    void setActionPoint(int points);
    AimArc& controlCircle() { return *arc_; }

    // ---- actions
    void shootInControlBar();  // with the ant's velocity and the arc's angle
    void useSkillById(int id);
    void usePlane();
    void useAnger();
    void moveInAutoFight(int distance);          // points, negative to the left; two seconds at most
    void shootTargetInAuto(ICharacter* target);  // none: straight ahead
    void flyInAuto(const PlaneThrow& plane);

    // The world has dropped the ant to the ground: says where it stands now.
    void sendMoveToServer();
    void sendData(double seconds = 0);  // sends what has gathered, ten times a second; 0 = at once

    // The others have been told where the shot of this turn lands: it counts.
    void shotWasTold();
    bool isShotTold() const { return before_.empty(); }
    // The server has ended the turn, while the app was in the background perhaps: what nobody has been told hasn't
    // happened, neither the last steps nor a shot with its craters.
    void takeBackUntold();
    // The others have been told of it nevertheless, as a shot of the turn that has begun since.
    void landLate(Point at);

    void ctrlStart(bool start) override;
    void changeWeapon(const Ref<GoodsData>& goods) override;
    bool isLocal() const override { return true; }
    bool recordsHits() const override { return true; }
    void advance(double seconds) override;
    void dispose() override;

  protected:
    void advanceTimeHook(double seconds) override;
    void move(double seconds) override;
    RoleAttr setAttr() override;

  private:
    void onMoveControl(const PadMove& move);
    void aimByButtons();
    ActionRecord now(ActionRecord::Kind kind) const;
    void remember();
    void takeBackShot();
    void awaitReceipt(int health = 0);
    void tellServer(int id);
    void spend(int id);
    void fireInAuto();
    void checkAutoWalk();
    void endAutoWalk();

    FightServer* server_ = nullptr;
    Ref<AimArc> arc_;
    Ref<HpBar> physicalBar_;
    int actionPoint_ = 0;
    PredictedTurn turn_;
    double autoWalkTo_ = 0;
    std::vector<std::tuple<Ref<ICharacterCtrl>, Point, int>> before_;  // the shot, until it counts: who, where, health
    const BulletFacts* takenBack_ = nullptr;                           // the shell of a shot that hasn't happened
};

}  // namespace solvane
