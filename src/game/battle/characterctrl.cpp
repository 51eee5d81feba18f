/*
 * Leads one ant through its turns: walking, falling, props, shooting, health and death. A shot
 * runs from shootNow() through startShot() and animateShot() to the ant's shootSignal; onShoot()
 * then fires volley after volley, each begun when the shells of the last have landed. Once
 * shellsLeft_ shells have gone, endAction() closes the turn. Listeners may dispose of the
 * controller during a signal, so world_ is tested again before work goes on.
 */
#include "game/battle/characterctrl.h"

#include <cmath>

#include "game/battle/battlescene.h"
#include "game/battle/battleviews.h"
#include "game/battle/bullet.h"
#include "game/battle/characterviews.h"
#include "game/battle/igameworld.h"
#include "game/battle/sounds.h"
#include "game/data/playerdatalist.h"
#include "game/net/gameserver.h"
#include "game/shell/application.h"
#include "game/shell/constants.h"
#include "platform/base/log.h"

namespace solvane {

// The ant should be dressed already: the kind of shell is read from its weapon here. The given hp
// is also the maximum that setHp() allows.
CharacterCtrl::CharacterCtrl(IGameWorld& world, const Ref<Character>& ant, int seat, int hp, const std::string& name)
    : world_(&world), ant_(ant), seat_(seat), hp_(hp), maxHp_(hp), name_(name) {
    ant_->setCtrl(this);
    ant_->shootSignal.add(this, &CharacterCtrl::onShoot);
    views_ = std::make_unique<CharacterViews>(*this, world.scene(), hp);
    takeKindFromWeapon();
    layDown();  // the first frame shows it where it will stand
    changeVisualAngle();
    views_->updateHpBarPos();
    joinClock();
    askVipLevel();
}

void CharacterCtrl::askVipLevel() {
    auto player = PlayerDataList::instance().getDataBySiteID(seat_);
    if (!player) return;
    // The level already known is shown at once; the server's reply then replaces both the icon and
    // the player's record.
    views_->showVip(player->vipLevel);
    auto told = [this](const fromGame::VipLevel& reply) { showVipIcon(reply.level); };
    GameServer::instance().getSomeOneVipLevel(player->uid, {this, told});
}

CharacterCtrl::~CharacterCtrl() { CharacterCtrl::dispose(); }

void CharacterCtrl::dispose() {
    if (disposed()) return;
    leaveClock();
    // Must come while world_ is still set, because lighten() reaches the map through it.
    lighten();  // whoever leaves doesn't end his shot
    views_->dispose();
    ctrlCompeleteSignal.removeAll();
    slottingCompleteSignal.removeAll();
    actionCompeleteSignal.removeAll();
    dieSignal.removeAll();
    downOkSignal.removeAll();
    ant_->setCtrl(nullptr);
    ant_ = nullptr;
    // An empty world_ or ant_ is the mark by which late calls see that they have nothing left to
    // do.
    world_ = nullptr;
    Owner::dispose();
}

BattleScene& CharacterCtrl::scene() { return world_->scene(); }

// ---- frame

void CharacterCtrl::advance(double seconds) {
    advanceTimeHook(seconds);
    if (!world_) return;
    if (status_ == MOVE && !isDie_) move(seconds);
    update();
}

void CharacterCtrl::move(double seconds) {
    if (auto step = walkStep(*ant_, ant_->position(), right_, seconds, scene().terrain())) {
        ant_->moveTo(*step);
        downStart();  // off a ledge
    }
}

void CharacterCtrl::update() {
    if (scene().down(*ant_)) downOkSignal.dispatch();
    // A listener of downOkSignal may have disposed of this; the steps below need ant_ and the
    // scene.
    if (!world_) return;
    changeVisualAngle();
    views_->updateHpBarPos();
    checkDropDie();
}

void CharacterCtrl::changeVisualAngle() {
    // The tilt is worked out only for a new position, so ground that changes under a resting ant
    // doesn't turn it until it moves.
    if (isDie_ || ant_->position() == leant_) return;
    leant_ = ant_->position();
    ant_->setRotation(groundTilt(leant_, scene().terrain()));
}

void CharacterCtrl::checkDropDie() {
    const int bottom = scene().terrain().height();
    if (isDie_ || ant_->y() <= bottom + AntBody::fallenBelow) return;
    // Done even if diesOfFall() says no; the ant then has to sink below the margin again before it
    // is asked once more.
    ant_->setY(bottom);
    if (diesOfFall()) fallOff();
}

void CharacterCtrl::fallOff() {
    if (isDie_ || !ant_) return;
    ant_->setY(scene().terrain().height());
    // Set directly: setHp() would report the death as "hp" instead of "drop".
    hp_ = 0;
    dieOf("drop");
}

// ---- turn

void CharacterCtrl::ctrlStart(bool start) {
    if (isDie_ || !ant_) return;
    isCtrl_ = start;
    Application::log("CharacterCtrl", start ? " - ctrlStrat: true" : " - ctrlStrat: false");
    if (status_ == MOVE) ant_->standAnimation();
    views_->clearProps();
    if (!start) return;
    power_ = {};
    // Props last for one turn. This also takes back the plane that a prop had put in place of the
    // weapon's shell.
    takeKindFromWeapon();
}

void CharacterCtrl::changeStatus(Status status) {
    // Indexed by the status, so the order must match the enum.
    constexpr const char* names[] = {"MOVE", "TARGET", "DOWN", "SHOOT"};
    status_ = status;
    Application::log("CharacterCtrl", names[status]);
    if (!ant_ || (isDie_ && status != SHOOT)) return;  // the dead don't stand up, but may still owe a shot
    switch (status) {
        case MOVE:
            ant_->runAnimation();
            break;
        case SHOOT:
            startShot();
            break;
        default:
            ant_->standAnimation();
            break;
    }
}

void CharacterCtrl::setDirection(bool right) {
    if (right_ == right) return;
    right_ = right;
    ant_->reverse(right ? 1 : -1);
    const double angle = ant_->angle;
    const bool aimsRight = angle > -90 && angle <= 90;
    // Mirrors the aim about the vertical, unless it points to the new side already: 15 becomes
    // 165, −30 becomes −150, and 90 stays 90.
    if (aimsRight != right) ant_->angle = (angle < 0 ? -180 : 180) - angle;
}

// ---- weapon and props

void CharacterCtrl::takeKindFromWeapon() {
    const Ref<GoodsData>& weapon = ant_->wqGoods();
    const WeaponFacts* facts = weapon ? weaponFacts(weapon->frameID) : nullptr;
    if (weapon && !facts) {
        const std::string kind = std::to_string(weapon->typeID) + ":" + std::to_string(weapon->frameID);
        Application::error("CharacterCtrl", "没有武器资源 " + kind);
    }
    if (seat_ == selfData().siteID)
        Application::log("changeMyBullet", std::to_string(weapon ? weapon->frameID / 10 : 0));
    // Empty hands and unknown weapons throw the mallet; skin_ then keeps its last value.
    bulletKind_ = facts ? facts->kind : BulletKind::mallet;
    if (facts) skin_ = facts->skin;
}

void CharacterCtrl::changeWeapon(const Ref<GoodsData>& goods) {
    if (!ant_) return;
    ant_->wearWeapon(goods);
    takeKindFromWeapon();
    // takeKindFromWeapon() has just overwritten the kind, but a plane prop used this turn outlasts
    // a change of weapon.
    if (power_.plane) bulletKind_ = BulletKind::plane;
    if (goods) views_->showWeapon(*goods);
}

void CharacterCtrl::useProp(int id) {
    if (!world_) return;
    const int health = power_.useProp(id);
    if (power_.plane) bulletKind_ = BulletKind::plane;
    if (health > 0) world_->addHp(seat_, health);
    if (id != angerShot) views_->playProp(id);
}

// ---- shot

void CharacterCtrl::shootNow(double angle, double speed) {
    ant_->setFiringPoint();
    ant_->angle = angle;
    // A speed that is zero, negative, infinite or NaN becomes 10.
    ant_->velocity = speed > 0 && std::isfinite(speed) ? speed : 10;  // also when nothing reaches the target
    changeStatus(SHOOT);
}

void CharacterCtrl::startShot() {
    fires_ = true;
    ctrlCompeleteSignal.dispatch(seat_);
    if (!world_) return;
    if (power_.anger) {
        startAngerShot();
    } else {
        animateShot();
    }
}

void CharacterCtrl::startAngerShot() {
    // Remembers that this ant darkened the map, so lighten() undoes it once and leaves alone the
    // darkness of another's shot.
    darkens_ = true;
    scene().getMap().dark();
    scene().camera().swapFocus(ant_.get());
    battleSound("sound 23");
    after(3.5, this, [] { battleSound("sound 24"); });
    // Two shows in a row, first the ant's and then the one over the whole world; only after the
    // second does the ant shoot.
    views_->playAnger({this, [this] {
                           Group& world = *scene().getGameLayer().parent();
                           BattleViews::instance().playAnger(world, {this, &CharacterCtrl::animateShot});
                       }});
}

void CharacterCtrl::lighten() {
    if (std::exchange(darkens_, false)) scene().getMap().unDark();
}

void CharacterCtrl::animateShot() {
    // callOff() may have come during the anger shows; fires_ is then false and no shell may leave.
    if (!ant_ || !fires_) return;
    const bool fires = power_.anger || bulletKind_ == BulletKind::missile;
    const char* sound = bulletKind_ == BulletKind::plane ? "sound 21" : "sound 14";
    const double delay = fires || bulletKind_ == BulletKind::plane ? 0.6 : 1.6;
    if (!power_.anger) after(delay, this, [sound] { battleSound(sound); });
    if (fires) {
        ant_->gunAnimation();
    } else {
        ant_->stoneAnimation();
    }
}

void CharacterCtrl::onShoot() {
    if (!world_) return;
    views_->clearProps();
    // Taken before bulletStart() begins to count bulletTimes down. Each shell that has gone lowers
    // it by one, and at 0 the action ends.
    shellsLeft_ = power_.shells();
    try {
        bulletStart();
    } catch (const std::exception& failure) {
        const std::string text = failure.what();
        logLine(LogLevel::error, "CharacterCtrl", "shoot's error: " + text);
        FightReports::instance().gameLog(text);
        endAction();  // or the turn would never end
    }
}

void CharacterCtrl::bulletStart() {
    // slottingComplete() also calls this after the last volley, when there is nothing left to
    // fire.
    if (power_.bulletTimes <= 0) return;
    if (isPlane()) power_.bulletTimes = power_.bulletCount = 1;
    // With bulletTimes 2 and bulletCount 3, left is 1 for the first three shells and 0 for the
    // next three. landed_ counts within one volley.
    const int left = --power_.bulletTimes;
    landed_ = 0;
    for (int i = 0; i < power_.bulletCount; ++i) createBullet(i, left);
}

void CharacterCtrl::createBullet(int i, int left) {
    auto shell = make<Bullet>(*this, factsOf(bulletKind_), skin_);
    const double aside = power_.spreadOf(i);
    shell->id = power_.idOf(i, left, seat_);
    shell->init(ant_->firingPoint(), ant_->angle + aside, ant_->velocity, Constants::starR / 2);
    // Both signals come only once, so they are connected before the shell starts.
    shell->slottingCompleteSignal.addOnce(this, &CharacterCtrl::slottingComplete);
    shell->blowoutCompleteSignal.addOnce(this, [this] { shootComplete(); });
    scene().getGameLayer().add(shell);
    shell->start();
    if (isPlane()) board(true);
    // The camera follows the shell that flies straight along the aim, not those spread to its
    // sides.
    if (aside != 0) return;
    scene().cameraFocusCtrlByTouch(false);
    scene().camera().swapFocus(shell.get());
}

void CharacterCtrl::slottingComplete(Landing& landing) {
    if (!world_) return;
    // Before the signal, because land() may correct landing.x and the listeners get the same
    // record.
    if (landing.kind == Landing::plane) land(landing);
    slottingCompleteSignal.dispatch(seat_, landing);
    if (world_ && ++landed_ == power_.bulletCount) bulletStart();
}

// The plane sets its passenger down.
void CharacterCtrl::land(Landing& landing) {
    const Terrain& map = scene().terrain();
    // Outside the map planeLand_ stays empty, and shootComplete() shows the ant again where it
    // took off.
    if (landing.x <= 0 || landing.x >= map.width()) return;
    // Keeps a landing at least charWidth away from both sides of the map.
    landing.x = std::clamp<double>(landing.x, AntBody::charWidth, map.width() - AntBody::charWidth);
    planeLand_ = planeHitCheck(*ant_, {landing.x, landing.y}, landing.falling, ant_->x(), map);
}

void CharacterCtrl::board(bool plane) {
    ant_->setVisible(!plane);
    // The dead keep their views as dieOf() left them, also when the plane sets off or has gone.
    if (!isDie_) views_->setAlive(!plane);
}

void CharacterCtrl::shootComplete() {
    if (!world_) return;
    // The place was found at the landing, but the ant moves there only when the plane has gone.
    if (isPlane() && planeLand_) {
        ant_->moveTo(*planeLand_);
        ant_->jump();
        downStart();
        views_->updateHpBarPos();  // before it is seen again: not for a frame where the ant took off
    }
    if (isPlane()) board(false);
    planeLand_.reset();
    if (--shellsLeft_ == 0) endAction();
}

void CharacterCtrl::callOff() {
    if (!fires_ || !world_) return;
    std::vector<Ref<Bullet>> shells;
    const Group& air = scene().getGameLayer();
    for (int i = 0; i < air.count(); ++i) {
        auto* shell = dynamic_cast<Bullet*>(air.at(i));
        // Gathered first and disposed of afterwards, so that the layer can't change while it is
        // being walked through.
        if (shell && shell->isOf(*this)) shells.emplace_back(shell);
    }
    for (const Ref<Bullet>& shell : shells) shell->dispose();
    if (isPlane()) board(false);
    planeLand_.reset();
    shellsLeft_ = 0;
    fires_ = false;
    lighten();
    // Standing up also cancels a throw whose animation is still running. Unlike endAction(), this
    // way out doesn't raise actionCompeleteSignal.
    changeStatus(DOWN);
}

void CharacterCtrl::endAction() {
    shellsLeft_ = 0;
    // Settled before the signal, so listeners find the shot finished.
    fires_ = false;
    lighten();
    actionCompeleteSignal.dispatch(seat_);
    if (world_) changeStatus(DOWN);
}

// ---- health

void CharacterCtrl::setHp(int hp) {
    // Only the top is limited: 120 of 100 becomes 100, while a negative value stays in hp_ and the
    // views are given 0 by dieOf().
    hp_ = std::min(hp, maxHp_);
    if (!ant_) return;
    views_->setHp(hp_);
    if (hp_ <= 0) {
        // Before dieOf(), since layDown() doesn't move an ant that is dead already.
        layDown();
        dieOf("hp");
    } else if (isDie_) {
        rise();
    }
}

void CharacterCtrl::rise() {
    isDie_ = false;
    views_->setAlive(true);
    ant_->standAnimation();
}

// Onto the ground at once. The blast that kills may have taken it away: a tombstone doesn't hang in the air.
void CharacterCtrl::layDown() {
    const int y = restBelow(*ant_, ant_->position(), scene().terrain());
    // A resting place below the map's height is no ground: the ant stays where it is.
    if (!isDie_ && y <= scene().terrain().height()) ant_->moveTo({ant_->x(), double(y)});
}

void CharacterCtrl::dieOf(const char* how) {
    isDie_ = true;
    falling_ = false;
    views_->setHp(0);
    views_->setAlive(false);
    setBadState();
    ant_->setRotation(0);
    // A shot still owed is let go in here, so its shells may start before dieSignal is raised.
    ant_->dieAnimation();
    ctrlStart(false);  // the local player's controls go
    // ctrlStart() above returns early for the dead in this class, so the flag is cleared by hand.
    isCtrl_ = false;
    dieSignal.dispatch(seat_, how);
}

void CharacterCtrl::playCry(double seconds) {
    if (crying_ || isDie_ || !ant_) return;
    crying_ = true;
    ant_->cryAnimation();
    after(seconds, this, [this] {
        crying_ = false;
        // To stand up now would cancel a shot under way or break off the walk.
        if (ant_ && !isDie_ && status_ != SHOOT && status_ != MOVE) ant_->standAnimation();
    });
}

RoleAttr& CharacterCtrl::roleAttr() {
    // Worked out once and kept. If the player or the weapon is missing at the first call, the
    // plain attributes stay for good.
    if (!attr_) attr_ = setAttr();
    return *attr_;
}

RoleAttr CharacterCtrl::setAttr() {
    auto player = PlayerDataList::instance().getDataBySiteID(seat_);
    if (!player || !player->getWeapon()) return plainRoleAttr;
    const Ability ability = player->ability();
    RoleAttr attr;
    for (int i = 0; i < static_cast<int>(attr.size()); ++i) attr[i] = ability[i];
    return attr;
}

void CharacterCtrl::setBadState(std::string_view type) {
    if (!ant_) return;
    ant_->badState = type;
    views_->setBadState(type);
}

void CharacterCtrl::setWhatCanIDo(bool move, bool angle, bool useProp) {
    canMove_ = move;
    canAim_ = angle;
    canUseProp_ = useProp;
}

void CharacterCtrl::showVipIcon(int level) {
    views_->showVip(level);
    if (auto player = PlayerDataList::instance().getDataBySiteID(seat_)) player->vipLevel = level;
}

}  // namespace solvane
