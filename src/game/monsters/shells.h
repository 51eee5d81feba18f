// What monsters and bosses throw and conjure. None of it takes health or digs: the attack lands when it has ended,
// wherever that is.
#pragma once
#include "game/battle/bullet.h"

namespace solvane {

class IMonsterCtrl;
class SkeletonFigure;

struct Shell {
    static const BulletFacts StoneBullet, TouShiCheBullet, FireBallBullet, CobWebBullet, SpittleBullet, DragonBullet,
        EyeBullet;
};

// How a shell leaves its monster, aimed at the target's feet.
struct Launch {
    const BulletFacts* shell = nullptr;
    Point from{0, -30};     // its feet
    double ahead = 60;      // and so much farther in the direction that it faces
    double elevation = 45;  // degrees
    bool lobs = false;      // steeply at a target that is near, or far above
    bool leans = true;      // with the monster
    double above = 0;       // points that it aims higher
    std::string_view sound{};
};

// Sends a shell to the monster's target, which it faces.
Ref<Bullet> launchShell(IMonsterCtrl& shooter, const Launch& launch);

// Plays where its target stands and makes it cry; leaves the scene by itself.
class TargetEffect : public Group {
  public:
    void start(BattleScene& scene);
    Signal<> completeSignal;  // once, in a later frame

  protected:
    explicit TargetEffect(ICharacter& target);
    virtual void play() = 0;
    virtual void struck() {}  // the target has cried

  private:
    Ref<Node> target_;
};

// Pictures; it is complete when it has struck.
class AnimationBullet : public TargetEffect {
  public:
    static constexpr std::string_view StabBullet = "地刺效果", XueSpriteWizardBullet = "血精灵巫师子弹爆炸00";
    AnimationBullet(ICharacter& target, std::string_view frames);

  protected:
    void play() override;
    void struck() override { completeSignal.dispatch(); }

  private:
    PictureAnimation* movie_;
};

// A figure; it is complete with its animation.
class ArmatureBullet : public TargetEffect {
  public:
    // `beside` the target's feet; `width` 0: at its own size.
    ArmatureBullet(ICharacter& target, std::string_view figure, Point beside, double width);

  protected:
    void play() override;
    void struck() override;

  private:
    void end();
    SkeletonFigure* armature_ = nullptr;  // none when it isn't loaded
};

}  // namespace solvane
