// The fight of a team against the boss of CopyList::currentCopyData. The copy server says whose turn it is, what the
// boss does, what every shell takes, and when it is over; each client shows that, and says when it has. Only what a
// summoned monster does to the own ant is reckoned here.
//
// Ants have the seats 0 to 3, the boss 4, summoned monsters the next ones in the order of their coming. A subclass
// brings the boss and what its skills do.
#pragma once
#include <map>

#include "game/battle/fightservers.h"
#include "game/copies/boss/bossend.h"
#include "game/copies/team/profileview.h"
#include "game/monsters/monsterworld.h"
#include "game/net/messages/boss.h"
#include "game/net/processcmd.h"

namespace solvane {

class OtherCharacterCtrl;

class BossWorld : public MonsterWorld {
  public:
    enum Side { PLAYERS, MONSTERS_ANNOUNCED, MONSTERS_ACTING };
    Side currentCtrl() const { return side_; }
    int currentSite() const { return currentSite_; }                                 // whose turn it is, or was last
    const fromCopy::BossAttack& getBossHitObject() const { return bossHitObject_; }  // the last that was told

    void reportWeaponChange() override;
    void dispose() override;

  protected:
    static constexpr int firstBossSeat = 4;

    // ---- what a boss brings
    void loadAssets(FileList files, const char* music, const char* bossImage);  // in initialize()
    virtual Point bossSpot() const = 0;                                         // where it hovers at first
    virtual void flushBoss();                                                   // at the first change of turn
    virtual void monstersAnnounced() {}                                         // they act a second later
    // The attack of getBossHitObject() takes effect. Once for each turn of the monsters: when the boss has shown it,
    // or else when the server goes on, so that all clients agree on what it has done.
    virtual void bossAttackHandle(BossCtrl& boss) = 0;
    virtual void bossWasHit() {}

    // ---- for them
    void settleBossAttack();  // now, unless it has taken effect
    void hitTarget(BossCtrl& boss);
    void hitAll(BossCtrl& boss);
    void showLeftNumText();
    Point onMap(int x, int y);                    // the nearest point that is
    int dizzySite() const { return dizzySite_; }  // the target of the monsters' turn

    Ref<CopyDetailData> copyData;
    Ref<BossCtrl> bossCtrl;  // none before the first turn
    int lastSeat = firstBossSeat - 1;

    void startGame() override;

  private:
    friend class BossEnd;

    // ---- start and ants (bossworld.cpp)
    void loaded() override;
    void awaitServer();
    void lineIsSilent() override;
    void onMapProgress(const fromCopy::MapProgress& told);
    void bindServer();
    bool isShowing() override;
    void addPlayer(const fromCopy::BornPoints& reply);
    void addOther(PlayerData& player, Point at);
    void selfAdded(SelfCharacterCtrl& self) override;
    static int fullHealth(int seat);  // 0 for a seat that nobody had at the start
    template <class M>
    void onPlayerExit(const M& told);
    void onOtherRelives(const fromCopy::OtherRelives& told);
    void onDead(const fromCopy::Dead& told);
    void dieSignalHandle(int seat, const std::string& how) override;
    void onGameOver(const fromCopy::GameOver& told);
    void onLuckyDraw(const fromCopy::LuckyDraw& card) { end_.onCard(card); }
    void ended(bool win) override;
    void endShown(bool win) override { end_.show(win); }

    // ---- turns and hits (bossturns.cpp)
    void onShooter(const fromCopy::Shooter& told);
    void onSwitchCtrl(const fromCopy::SwitchControl& told);
    void switchCtrl();
    void ctrlStart();
    void monstersTurn();
    OtherCharacterCtrl* acting(int seat);
    void stopOwnCtrl();
    void showTimer(bool running);
    bool isMyCtrl() override { return side_ == PLAYERS; }
    int ownSeconds() const override { return 17; }
    void myCtrlStartInit(bool started) override;
    void onPassBtnHandle() override;
    void onTimeOver() override;
    void onGiveUp(const fromCopy::GiveUp& told);
    void onTimeout(const fromCopy::Timeout& told);
    void actionCompleteHandle(int seat) override;

    void onMove(const fromCopy::Move& told);
    void onUseProp(const fromCopy::UseProp& told);
    void healMates(int user, int prop);
    void onChangeWeapon(const fromCopy::ChangeWeapon& told);
    void slottingCompleteSignalHandle(int seat, Landing& landing) override;
    bool mayTellHit(int seat);
    void onBombPoint(const fromCopy::BombPoint& told);
    void onBossAttack(const fromCopy::BossAttack& told);
    void onMonstersTarget(const fromCopy::MonsterShooterAttack& told) { dizzySite_ = told.siteId; }
    void onMonsterAttack(const fromCopy::MonsterAttack& told);
    void onMonsterCount(const fromCopy::MonsterCount& told) { allMonsters_ = std::max(0, told.count); }
    void monsterAttackHandle(const std::string& kind, IMonsterCtrl& attacker) override;
    void dropHp(ICharacterCtrl* attacker, int seat, int loss, bool critical);

    CopyFightServer server_;
    BossEnd end_{*this};
    ProfileView profile_;
    const char* bossImagePath_ = "";
    int patience_ = 0;           // the delayed call that gives up, from the own files on until the ants stand
    std::map<int, int> loaded_;  // by others' seats: quarters of their files
    double nextReport_ = 0.25;   // share of the files
    bool isPlaced_ = false;      // they do

    Side side_ = PLAYERS;
    int currentSite_ = 0;
    bool hasShooter_ = false;  // one has been named whose turn hasn't begun; the last one mustn't get it again
    fromCopy::BossAttack bossHitObject_;
    int dizzySite_ = 0;
    bool isBossAttackDue_ = false;
    int allMonsters_ = 1;
    std::map<int, int> hitsTold_;  // messages of this turn, by the seat of who tells
    bool hasPassed_ = false;       // somebody, in this turn
};

}  // namespace solvane
