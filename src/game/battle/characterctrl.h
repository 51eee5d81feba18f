// Moves one ant: its turn, its walk over the ground, its shots, props and health, and what floats over it. Subclasses
// decide what it does: the local player, a replayed one, robots.
#pragma once
#include <memory>

#include "game/battle/character.h"
#include "game/battle/core/records.h"
#include "game/battle/core/shotpower.h"
#include "game/battle/core/weapons.h"
#include "platform/loop.h"
#include "platform/text/textbox.h"
#include "platform/tween/clocked.h"
#include "platform/tween/pictureanimation.h"

namespace solvane {

class BattleScene;
class CharacterViews;
class HpBar;

class CharacterCtrl : public ICharacterCtrl, public Clocked {
  public:
    enum Status { MOVE, TARGET, DOWN, SHOOT };  // walks; stands and aims; idle; its shot is under way

    // The ant stands on the world's charatersLayer, or is put there next.
    CharacterCtrl(IGameWorld& world, const Ref<Character>& ant, int seat, int hp, const std::string& name);
    ~CharacterCtrl() override;

    // ---- what others hear; the seat comes first
    Signal<int> ctrlCompeleteSignal;               // the throw begins: control of this turn is over
    Signal<int, Landing&> slottingCompleteSignal;  // each shell that lands
    Signal<int> actionCompeleteSignal;             // the last shell of the shot has ended
    Signal<int, const std::string&> dieSignal;     // "hp", or "drop" out of the map
    Signal<> downOkSignal;                         // a fall onto the ground has ended

    // ---- turn
    virtual void ctrlStart(bool start);  // gives or takes control; the dead ignore it
    bool isCtrl() const { return isCtrl_; }
    bool isDie() const { return isDie_; }
    Status status() const { return status_; }
    virtual void changeStatus(Status status);
    // Actions that are decided haven't been shown to their end, or it hasn't come to rest after them.
    virtual bool isBusy() const { return fires_ || falling_; }
    bool isFiring() const { return fires_; }  // until the last shell of its shot has ended
    void callOff();                           // the shot under way: its shells go, and it leaves no trace

    // ---- weapon and props
    virtual void changeWeapon(const Ref<GoodsData>& goods);  // with a short show over the ant
    BulletKind bulletKind() const { return bulletKind_; }
    const Course& course() const { return factsOf(bulletKind_).course; }  // of what it fires
    bool isPlane() const { return bulletKind_ == BulletKind::plane; }
    void useProp(int id);
    const ShotPower& power() const { return power_; }

    // ---- body
    Character* character() const { return ant_.get(); }  // none once it is disposed
    bool direction() const { return right_; }            // facing right
    void setDirection(bool right);
    void downStart() { setDownStatus(true); }
    void fallOff();  // out of the map: it dies
    int maxHp() const { return maxHp_; }
    void setMaxHp(int hp) { maxHp_ = hp; }
    bool canMove() const { return canMove_; }
    bool canControlAngel() const { return canAim_; }
    bool canUseProp() const { return canUseProp_; }
    void showVipIcon(int level);
    const std::string& name() const { return name_; }

    // ---- ICharacterCtrl
    IGameWorld* gameworld() const override { return world_; }
    ICharacter* icharacter() const override { return ant_.get(); }
    int siteID() const override { return seat_; }
    void playCry(double seconds = 1) override;
    bool downStatus() const override { return falling_; }
    void setDownStatus(bool down) override { falling_ = down && !isDie_; }
    int hp() const override { return hp_; }
    void setHp(int hp) override;
    RoleAttr& roleAttr() override;
    int hurtfactor() const override { return power_.hurtfactor; }
    int hurtplus() const override { return power_.hurtplus; }
    bool isUseAnger() const override { return power_.anger; }
    void setBadState(std::string_view type = "") override;
    void setWhatCanIDo(bool move = true, bool angle = true, bool useProp = true) override;

    void advance(double seconds) override;
    void dispose() override;

  protected:
    // ---- steps that subclasses replace
    virtual void advanceTimeHook(double /*seconds*/) {}  // before each frame's walk
    virtual void move(double seconds);                   // one step of a walk
    virtual void shootComplete();                        // a shell has ended
    virtual RoleAttr setAttr();
    virtual bool diesOfFall() { return true; }  // else it lies at the map's edge until somebody says more

    void update();  // falls, leans with the ground, places what floats
    BattleScene& scene();
    void shootNow(double angle, double speed);  // from where it stands
    CharacterViews& views() { return *views_; }
    bool hasWorld() const { return world_ != nullptr; }

  private:
    void onShoot();
    void bulletStart();
    void createBullet(int i, int left);
    void slottingComplete(Landing& landing);
    void land(Landing& landing);
    void board(bool plane);  // who flies doesn't stand on the ground meanwhile
    void startShot();
    void startAngerShot();
    void lighten();  // the map that the own anger shot has darkened
    void animateShot();
    void endAction();
    void askVipLevel();
    void takeKindFromWeapon();
    void checkDropDie();
    void changeVisualAngle();
    void rise();
    void layDown();
    void dieOf(const char* how);

    IGameWorld* world_;
    Ref<Character> ant_;
    int seat_;
    int hp_, maxHp_;
    std::string name_;
    Status status_ = DOWN;
    bool isCtrl_ = false, isDie_ = false, falling_ = false, right_ = true, crying_ = false, darkens_ = false,
         fires_ = false;
    bool canMove_ = true, canAim_ = true, canUseProp_ = true;
    BulletKind bulletKind_ = BulletKind::mallet;
    int skin_ = 0;
    ShotPower power_;
    int shellsLeft_ = 0;  // of the shot, not yet ended
    int landed_ = 0;      // of the volley
    std::optional<Point> planeLand_;
    std::optional<RoleAttr> attr_;
    Point leant_{-1e9, -1e9};  // where the slope was taken last
    std::unique_ptr<CharacterViews> views_;
};

}  // namespace solvane
