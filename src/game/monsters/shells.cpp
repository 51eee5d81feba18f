/*
 * Sends off the shells of monsters and plays the effects that strike a target directly. The tables
 * hold what each shell looks like and how it bursts; launchShell() turns a Launch into a starting
 * point, an angle and a speed and puts the bullet into the scene. A TargetEffect takes its place
 * when it is made; start() then shows it, and 0.3 s later the target cries and struck() is called.
 * Each kind of effect chooses its own moment for completeSignal.
 */
#include "game/monsters/shells.h"

#include <numbers>

#include "game/battle/battlescene.h"
#include "game/battle/character.h"
#include "game/battle/core/plans.h"
#include "game/battle/igameworld.h"
#include "game/battle/sounds.h"
#include "game/monsters/imonsterctrl.h"
#include "game/shell/assets.h"
#include "platform/base/log.h"
#include "platform/base/numbers.h"
#include "platform/kit/navigator.h"
#include "platform/skeleton/skeleton.h"

namespace solvane {

namespace {

// Flies through hills and strikes only ants. Its landing is of the kind that makes no crater, without hits.
constexpr BulletFacts thrown(std::string_view picture, double rate, double scale, int size, std::string_view blast,
                             double blastRate, double blastScale, Point blastAt) {
    return {.picture = picture,
            .size = size,
            .bombRange = 140,
            .blast = blast,
            .blastRate = blastRate,
            .blastX = blastAt.x,
            .blastY = blastAt.y,
            .blastScale = blastScale,
            .rate = rate,
            .facesLeft = true,
            .scale = scale,
            .trail = false,
            .stopsAtGround = false,
            .strikes = BulletFacts::Strikes::ants};
}

// Takes a copy and changes only the trail and the stop at the ground; it still strikes only ants.
constexpr BulletFacts solid(BulletFacts shell) {
    shell.trail = shell.stopsAtGround = true;
    return shell;
}

}  // namespace

// After the picture come the rate, scale and size of the shell, then the picture, rate, scale and
// offset of its blast.
const BulletFacts Shell::StoneBullet = thrown("石头子弹b", 12, 1, 90, "石头爆炸b", 30, 1.2, {20, -10});
const BulletFacts Shell::TouShiCheBullet = thrown("投石车子弹00", 12, 0.3, 90, "投石车子弹爆炸00", 30, 1.2, {100, 0});
const BulletFacts Shell::FireBallBullet = thrown("精灵巫师火球00", 12, 1, 90, "精灵巫师火球爆炸00", 30, 1.2, {30, 20});
const BulletFacts Shell::CobWebBullet = thrown("蜘蛛网子弹", 12, 1, 90, "蜘蛛网爆炸", 10, 2, {20, -20});
const BulletFacts Shell::SpittleBullet = thrown("tx700", 15, 0.3, 40, "yt00", 10, 1.2, {110, 20});
const BulletFacts Shell::DragonBullet = thrown("qiu000", 12, 0.8, 40, "xsbz00", 10, 1.2, {110, 20});
const BulletFacts Shell::EyeBullet = solid(thrown("pd000", 15, 1, 40, "bz00", 10, 1.2, {120, -100}));

// The shooter must have a target and the launch a shell: both are used here without a test.
Ref<Bullet> launchShell(IMonsterCtrl& shooter, const Launch& launch) {
    const MonsterBass& body = shooter.monster();
    const bool right = shooter.direction();
    // Only `ahead` turns with the monster. With its feet at x 700 and the default launch, the
    // shell starts at 760 when it faces right and at 640 when it faces left; `from` is added as it
    // is.
    const Point from = body.position() + launch.from + Point{right ? launch.ahead : -launch.ahead, 0};
    const Point to = shooter.attackTarget()->position() - Point{0, launch.above};
    // y grows downwards, so a target far above has the smaller y: from 370 to 150 is 220 points
    // up, enough for the steep 85 degrees. So is a distance of 50 points or less to either side.
    const bool isSteep = launch.lobs && (std::abs(to.x - from.x) <= 50 || from.y - to.y >= 200);
    // The rotation is in radians and the aim takes degrees: 0.1 becomes about 5.7.
    const double slope = launch.leans ? body.rotation() * 180 / std::numbers::pi : 0;
    // A level shot has no other way to its target.
    const bool goesRight = launch.elevation == 0 ? to.x > from.x : right;
    const RobotAim aim = aimAt(launch.shell->course, from, to, goesRight, isSteep ? 85 : launch.elevation, slope, 0);

    auto shell = make<Bullet>(shooter, *launch.shell);
    if (const Screen* screen = Navigator::instance().activeScreen()) shell->id = screen->count() - 1;
    shell->init(from, aim.angle, std::isfinite(aim.speed) ? aim.speed : 0);  // without a speed it falls short
    shooter.gameworld()->scene().getGameLayer().add(shell);
    shell->start();
    if (!launch.sound.empty()) battleSound(launch.sound);
    return shell;
}

// ---- effects

TargetEffect::TargetEffect(ICharacter& target) : target_(&target.node()) {
    setTouchable(false);
    // The place is read once; the effect doesn't follow a target that moves.
    setPosition(target_->x(), target_->y());
}

void TargetEffect::start(BattleScene& scene) {
    scene.getGameLayer().add(this);
    play();
    after(0.3, this, [this] {
        // The target's node is held through the wait, but its controller is looked up only now and
        // may be none.
        if (ICharacterCtrl* victim = dynamic_cast<ICharacter&>(*target_).icharacterCtrl()) victim->playCry();
        struck();
    });
}

AnimationBullet::AnimationBullet(ICharacter& target, std::string_view frames)
    : TargetEffect(target), movie_(add(make<PictureAnimation>(Assets::sAsset().textures(frames)))) {
    movie_->setPivot(half(movie_->width()), half(movie_->height()));
    // With the pivot in the middle, this lifts the pictures by a third of their height: 90 high,
    // they are centred 30 above the target's position.
    movie_->setY(-movie_->height() / 3);
    // The end of the pictures only removes the effect; completeSignal comes from struck().
    movie_->on(Event::complete).add(this, &Node::dispose);
}

void AnimationBullet::play() {
    movie_->joinClock();
    battleSound("sound 54");
}

ArmatureBullet::ArmatureBullet(ICharacter& target, std::string_view figure, Point beside, double width)
    : TargetEffect(target) {
    setPosition(x() + beside.x, y() + beside.y);
    const Ref<SkeletonFigure> armature = GeneralFactory::instance().buildArmature(figure);
    if (!armature) {
        logLine(LogLevel::error, "ArmatureBullet", "no skeleton " + std::string(figure));
        return;
    }
    armature_ = add(armature);
    armature_->on(Event::complete).add(this, &ArmatureBullet::end);
    if (width <= 0) return;
    // The height follows the width: a figure of 200 x 100 that is given 300 gets 1.5 for both
    // scales and becomes 150 high.
    armature_->setWidth(width);
    armature_->setScaleY(armature_->scaleX());
}

void ArmatureBullet::play() {
    if (!armature_) return;
    armature_->play("attack");
    armature_->joinClock(skeletonClock());
}

void ArmatureBullet::struck() {
    // A missing figure never sends its complete event, so the effect ends here instead and whoever
    // waits for the signal goes on. The constructor would be too early, as nobody can be listening
    // yet.
    if (!armature_) end();
}

void ArmatureBullet::end() {
    // The signal goes first, while the effect and its listeners are still in place.
    completeSignal.dispatch();
    dispose();
}

}  // namespace solvane
