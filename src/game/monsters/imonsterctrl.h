// What the controllers of monsters and of bosses have in common: health, target, facing, and their share of the
// monsters' turn. MonsterSide makes and starts them.
#pragma once
#include "game/battle/hpbar.h"
#include "game/monsters/monsterbass.h"
#include "platform/tween/clocked.h"

namespace solvane {

class BattleScene;
class MonsterSide;

class IMonsterCtrl : public ICharacterCtrl, public Clocked {
  public:
    // What a body can be doing; bosses know more.
    static constexpr std::string_view STAND = "stand", MOVE = "move", ATTACK = "attack";
    static constexpr std::string_view DIZZY = "dizzy", ANGEL = "angel";  // is hit; dies

    ~IMonsterCtrl() override;

    // ---- its turn
    void ctrlStart();           // the dead ignore it; without a living target it is over at once
    void attackAction();        // now: for the queue, and for a world whose monster doesn't attack by itself
    void finish();              // its turn is over, if it had one
    virtual void comeHome() {}  // at once, from where its attack has led it
    bool isActing() const { return step_ != Step::idle; }
    bool isAttacking() const { return step_ == Step::attacking; }

    // At first the nearest ant. One that has left the map stays the target, as if it were dead.
    ICharacter* attackTarget() const;
    void setAttackTarget(ICharacter* target);
    ICharacterCtrl* victim() const;         // the target's controller, or none
    ICharacter* findNearestTarget() const;  // the living ant that is nearest along the ground; or none

    // ---- body
    MonsterBass& monster() const { return *body_; }  // also when it has been disposed
    MonsterData& data() const { return body_->data(); }
    bool direction() const { return right_; }  // facing right
    void setDirection(bool right);
    void faceTarget();
    int maxHp() const { return data().blood; }
    bool isDie() const { return isDie_; }
    void setHpBarVisible(bool visible = true);  // never of one that can't be hurt

    // ---- ICharacterCtrl
    IGameWorld* gameworld() const override;
    ICharacter* icharacter() const override { return disposed() ? nullptr : body_.get(); }
    int siteID() const override { return seat_; }
    void playCry(double seconds = 1) override;  // nothing interrupts an attack
    bool downStatus() const override { return falling_; }
    void setDownStatus(bool down) override { falling_ = down; }
    int hp() const override { return hp_; }
    void setHp(int hp) override;  // at 0 or below it dies, fades and is disposed
    RoleAttr& roleAttr() override { return attr_; }
    bool canBeHurt() const override { return data().influ_through != 0 && !isDie_; }
    bool reportsAttack() const override { return true; }

    void advance(double seconds) override;
    void dispose() override;  // with body and bar

  protected:
    // The body stands in the scene. `barBelow`: how far under its feet the bar hangs, in heights of the bar.
    IMonsterCtrl(MonsterSide& side, const Ref<MonsterBass>& body, int seat, int barBelow);

    // ---- steps that subclasses replace
    virtual void turnBegun() {}    // it faces its target
    virtual void actionRun() = 0;  // every frame of its turn, until it wants to attack
    virtual void attack() = 0;     // sets the status whose end is the attack's
    virtual void attackLanded(const std::string& /*status*/) {}
    virtual void standAction() { show(STAND); }
    virtual void dizzyAction() = 0;
    virtual void dizzyOver() { standAction(); }

    void wantAttack();                   // stands, and joins the queue
    void show(std::string_view status);  // unless it is doing that
    BattleScene& scene() const;

  private:
    enum class Step { idle, deciding, queued, attacking };
    bool hasLivingTarget() const;
    void animationComplete(const std::string& status);
    void die();
    void updateHpBarPos();

    MonsterSide& side_;
    Ref<MonsterBass> body_;
    Ref<HpBar> hpBar_;
    Ref<Node> target_;
    RoleAttr attr_;
    int seat_, barBelow_, hp_;
    Step step_ = Step::idle;
    bool right_ = false, falling_ = true, isDie_ = false;
};

}  // namespace solvane
