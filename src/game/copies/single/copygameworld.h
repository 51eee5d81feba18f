// "COPYGAMEWORLD": the player alone against the waves of CopyList's current stage, within its time. Three stages are
// different: eggs are collected by plane, a gate hurts who passes it, the player meets his own copy. The copy server is
// needed only for relives. Who shows the screen has spent the energy. Leads back to the city's map.
#pragma once
#include "game/copies/copygametips.h"
#include "game/copies/relivecontrol.h"
#include "game/copies/single/copyprize.h"
#include "game/copies/single/mirror.h"
#include "game/copies/single/waves.h"
#include "game/monsters/soloworld.h"

namespace solvane {

class StoneGate;

class CopyGameWorld : public SoloWorld {
  public:
    int allMonsters() const { return allMonsters_; }  // still to defeat or to collect, as it is shown
    bool isLifeInDoubt() const { return relive_.isOpen(); }
    bool allowsAutoFight() const override;
    void addHp(int seat, int amount) override;

  protected:
    void initialize() override;
    void startGame() override;

    void beforeSwitch() override;
    bool isWon() override;
    Side afterPlayer() override { return isEggStage() ? PLAYER : MONSTER; }
    void monstersTurn() override;
    void myCtrlStartInit(bool started) override;
    void slottingCompleteSignalHandle(int seat, Landing& landing) override;
    void dieSignalHandle(int seat, const std::string& how) override;

    void ended(bool win) override;
    void endShown(bool win) override;

  private:
    bool isEggStage() const;
    bool isMirrorStage() const;
    void addPlayer();
    void greetNewcomer();
    void explainStage();
    void flushMonsters(const CopyMonster& row);
    Point birthPoint(const CopyMonster& row);
    void spawn(MonsterData data, Point at, int place);
    void countDefeat();
    void showLeftNumText();
    void hitStoneGate();
    void showTips(CopyGameTips::State state);
    void onRelived();
    void backToMap();

    Ref<CopyDetailData> copyData_;
    Waves waves_;
    int allMonsters_ = 0;
    int lastSeat_ = 0, eggNum_ = 0;
    Ref<CopyGameRobotCtrl> selfMirror_;
    StoneGate* stoneGate_ = nullptr;
    Ref<CopyGameTips> tips_;
    CopyPrize prize_;
    ReliveControl relive_{*this, ReliveControl::singleCopy};
};

}  // namespace solvane
