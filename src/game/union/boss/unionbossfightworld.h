// "UNIONBOSSWORLD": one ant against the union's boss, on the connection that the entry dialog has made. The copy server
// decides turns, losses and the end; the client tells it where shells land, and once a turn that the turn is over.
// Leads back by "complete".
#pragma once
#include "game/battle/fightservers.h"
#include "game/monsters/monsterworld.h"
#include "game/net/messages/unionboss.h"

namespace solvane {

class UnionBossFightWorld : public MonsterWorld {
  public:
    static constexpr int bossSeat = 4;

    void reportWeaponChange() override;
    void dispose() override;

  protected:
    void initialize() override;
    void init() override;
    void startGame() override;
    void selfAdded(SelfCharacterCtrl& self) override;

    bool isMyCtrl() override { return isMyTurn_; }
    void onPassBtnHandle() override;
    void onTimeOver() override;
    void slottingCompleteSignalHandle(int seat, Landing& landing) override;
    void actionCompleteHandle(int seat) override;
    void monsterAttackHandle(const std::string& kind, IMonsterCtrl& attacker) override;

    void dieSignalHandle(int, const std::string&) override { endIn(2, false); }
    void ended(bool win) override;
    void endShown(bool) override { raise(Event::complete); }

  private:
    bool placeBoss();
    void listen();

    void onSwitch(const fromCopy::UnionFightSwitch& told);
    void beginTurn();
    void endTurn();

    void onShotResult(const fromCopy::UnionFightBombPoint& result);
    void onBossAttack(const fromCopy::UnionFightBossAttack& attack);
    void onDevote(const fromCopy::UnionFightDevote& gain);
    void onBossDead();
    void hurtBoss(int loss, bool critical, double scale);
    void showBossHp(int hp) { showInfo("HP:" + std::to_string(hp)); }
    void endIn(double seconds, bool win);  // only the first end counts

    fromCopy::UnionFightInfo event_;
    CopyFightServer fightServer_;
    Ref<BossCtrl> boss_;
    int comingLoss_ = 0;  // by the boss's next blow
    bool isMyTurn_ = false;
    bool isTurnOpen_ = false;  // a turn has begun, and the server hasn't heard of its end
    bool isDecided_ = false;   // the end may still be some seconds away
};

}  // namespace solvane
