// The monsters and bosses of a fight, and their common turn. A MonsterWorld has one.
//
//     Ref<BossCtrl> boss = monsters().spawnBoss(data, 4, {1300, 400});
//     …
//     monsters().setAttackTarget(localController()->character());
//     boss->setAttackSkill(skill);
//     monsters().beginTurn({this, [] { CopyServer::instance().sendMonsterShow(); }});
//
// In a turn all walk at once, and attack one after the other as they become ready. An attack takes no health by itself:
// attackSignal tells the world when it has landed, whether or not its shell has touched anybody.
#pragma once
#include <deque>
#include <functional>
#include <vector>

#include "game/monsters/bossctrl.h"
#include "game/monsters/monsterctrl.h"

namespace solvane {

// Lets one attack at a time, in the order of their coming.
class MonsterAttrQueue {
  public:
    void push(IMonsterCtrl& ctrl) { list_.emplace_back(&ctrl); }
    void start();                    // every frame: the next one, unless an attack is under way
    void clear() { list_.clear(); }  // an attack under way goes on

  private:
    std::deque<Ref<IMonsterCtrl>> list_;
    Ref<IMonsterCtrl> attacker_;
};

class MonsterSide : public Owner {
  public:
    explicit MonsterSide(IGameWorld& world) : world_(world) {}
    ~MonsterSide() override { MonsterSide::dispose(); }

    // ---- who is there. A newcomer stands with his feet at `at` and falls from there; one who comes during a turn
    // takes no part in it. None, and a line in the log, when the model isn't loaded or the species is no boss.
    Ref<MonsterCtrl> spawn(const MonsterData& data, int seat, Point at);
    Ref<BossCtrl> spawnBoss(const MonsterData& data, int seat, Point at);  // of its species' class
    void add(const Ref<IMonsterCtrl>& ctrl) { all_.push_back(ctrl); }      // one that the world has made and placed
    // How far a new one keeps from its target is drawn, both ends included; clients that fight together draw alike.
    std::function<int(int least, int most)> draw;
    void clear();  // all go at once, and their turn ends

    // In the order of their coming. The dead stay until they have faded; then their controllers are disposed.
    const std::vector<Ref<IMonsterCtrl>>& all() const { return all_; }
    IMonsterCtrl* at(int seat) const;  // or none
    int living() const;
    bool allDead() const;  // of those that can be hurt; also when there are none

    // ---- their turn
    void setAttackTarget(ICharacter* target);  // of all; single ones can be given another afterwards
    // Starts all who live. `done` is called once, in a later frame, when the last has finished. Whoever has no target,
    // or a dead one, finishes without an attack.
    void beginTurn(Callback<> done);
    bool isActing() const;
    bool isFalling() const;               // one of them isn't at rest after its last step
    void stopTurn();                      // without the call; only an attack that is under way goes on
    int turns() const { return turns_; }  // begun so far

    // An attack has landed on the attacker's attackTarget(). Of monsters: "attack", "palsy" or "chain"; of bosses: the
    // animation that has ended ("hangbite", "skill0", "attack2" …).
    Signal<const std::string&, IMonsterCtrl&> attackSignal;
    Signal<IMonsterCtrl&> dieSignal;  // once for each

    // ---- for the world and the controllers
    void frame();
    IGameWorld& world() const { return world_; }
    MonsterAttrQueue monsterAttrQueue;

    void dispose() override;

  private:
    void place(MonsterBass& body, Point at);

    IGameWorld& world_;
    std::vector<Ref<IMonsterCtrl>> all_;
    Callback<> done_;
    int turns_ = 0;
};

}  // namespace solvane
