/*
 * Carries out what the local player, or the automatic fight in his place, does in a turn, and
 * notes it as records for the other clients to replay. Each frame advances the ant, turns the aim
 * by the held buttons and sends the records that are due. A shot first ends control and then goes
 * out as a record of its own. Where the world relays landings, the state before the shot is kept
 * until the shot is either confirmed or undone. Many calls can end with the world gone, so it is
 * checked again after them.
 */
#include "game/battle/selfcharacterctrl.h"

#include <cmath>
#include <numbers>

#include "game/battle/battlescene.h"
#include "game/battle/battleviews.h"
#include "game/battle/characterviews.h"
#include "game/battle/core/flight.h"
#include "game/battle/core/planeroute.h"
#include "game/battle/freshguidevlaue.h"
#include "game/battle/hpbar.h"
#include "game/battle/igameworld.h"
#include "game/data/goodslist.h"
#include "game/data/playerdatalist.h"
#include "game/shell/application.h"
#include "game/shell/eventcenter.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/shell/missionreport.h"
#include "game/shell/timepiece.h"
#include "platform/base/numbers.h"

namespace solvane {

SelfCharacterCtrl::SelfCharacterCtrl(IGameWorld& world, const Ref<Character>& ant, int seat, int hp,
                                     const std::string& name)
    : CharacterCtrl(world, ant, seat, hp, name),
      arc_(BattleViews::instance().makeAimArc(*this)),
      physicalBar_(make<HpBar>(HpBar::actionPoints, 0)) {
    physicalBar_->setScale(0.8);
    arc_->setVisible(false);
    EventCenter::GameEvent().add(GameEvent::MOVE_CONTROL, this, [this](const Notice& notice) {
        if (const auto* move = notice.as<PadMove>()) onMoveControl(*move);
    });
    BattleLoadout::instance().setUsePlayer(this);
}

// The loadout was given this controller as its player, so it is withdrawn first. The arc was made
// for this controller too and goes before the base class is disposed of.
void SelfCharacterCtrl::dispose() {
    if (disposed()) return;
    BattleLoadout::instance().setUsePlayer(nullptr);
    before_.clear();
    arc_->dispose();
    physicalBar_->dispose();
    ctrlStartSignal.removeAll();
    CharacterCtrl::dispose();
}

RoleAttr SelfCharacterCtrl::setAttr() {
    const Ability ability = selfData().ability();
    RoleAttr attr;
    // Values are copied by index, so both lists must keep the same order.
    for (int i = 0; i < static_cast<int>(attr.size()); ++i) attr[i] = ability[i];
    return attr;
}

// ---- turn

void SelfCharacterCtrl::ctrlStart(bool start) {
    // A dead ant can't begin a turn but may end one, so that the controls, the power bar and the
    // unsent records are still dealt with.
    if (!hasWorld() || (start && isDie())) return;
    arc_->setVisible(false);
    views().showAngle(start);
    if (start) {
        turn_.begin(character()->position());
        BattleLoadout::instance().initSkillState();
        views().showFocus(!gameworld()->isTutorial());
        if (isPlane()) arc_->changeWeapon();
        views().setPowerBar(physicalBar_);
        arc_->setVisible(true);
    } else {
        if (status() == MOVE) changeStatus(TARGET);
        // Must come before the base class ends control: isCtrl() still tells here whether there
        // was a turn to end, so a repeated end records no second stop.
        if (isCtrl() && !isDie()) turn_.recodeStop(now(ActionRecord::aim));
        sendData();
        views().showFocus(false);
        scene().mapCtrlByTouch = true;
        views().setPowerBar(nullptr);
    }
    CharacterCtrl::ctrlStart(start);
    ctrlStartSignal.dispatch(start);
    // Listeners to the signal may have removed the world. The bar is filled only now, so that
    // points set during the calls above count towards its full length.
    if (!hasWorld()) return;
    if (start) {
        physicalBar_->setAllhp(actionPoint_);
        physicalBar_->setHp(actionPoint_);
    }
    gameworld()->UILayer().setDisable(!start);
}

void SelfCharacterCtrl::changeWeapon(const Ref<GoodsData>& goods) {
    CharacterCtrl::changeWeapon(goods);
    arc_->changeWeapon();
}

void SelfCharacterCtrl::setActionPoint(int points) {
    // An unchanged value stops here, so a frame of walking that costs nothing doesn't repeat the
    // toast.
    if (points == actionPoint_ || !hasWorld()) return;
    actionPoint_ = points;
    physicalBar_->setHp(points);
    if (gameworld()->isTutorial()) return;
    if (points <= 0) toastByLang("tired");
}

// ---- frame

void SelfCharacterCtrl::advance(double seconds) {
    CharacterCtrl::advance(seconds);
    if (!hasWorld()) return;
    aimByButtons();
    sendData(seconds);
}

void SelfCharacterCtrl::advanceTimeHook(double) {
    // recodePosition() returns what the walk has cost since it was last asked. In the tutorial a
    // walk is neither recorded nor charged while points are left.
    if (status() == MOVE && (actionPoint_ == 0 || !gameworld()->isTutorial()))
        setActionPoint(actionPoint_ - turn_.recodePosition(now(ActionRecord::move)));
    // Beside robots all see by themselves how it falls in another's turn: to a client that is behind the word would
    // come before the shell.
    if (status() == TARGET && (isCtrl() || PlayerDataList::instance().getRobotTeam().empty()))
        turn_.recodeTarget(now(ActionRecord::aim));
}

void SelfCharacterCtrl::move(double seconds) {
    // At zero points the ant may still have the status MOVE, but it no longer gets anywhere.
    if (actionPoint_ > 0) CharacterCtrl::move(seconds);
}

// ---- buttons

void SelfCharacterCtrl::onMoveControl(const PadMove& pad) {
    if (!isCtrl() || !character()) return;
    if (!pad.start) {
        changeStatus(TARGET);
        // The arc leans with the ant, so after a walk the same arc angle can mean another angle of
        // the shot. Setting it again brings the two into line.
        arc_->setAngle(arc_->angle());
        return;
    }
    const bool walks = pad.direction == DirectionKeys::LEFT || pad.direction == DirectionKeys::RIGHT;
    // Up and down are only checked here, to explain a refusal; the turning is done frame by frame
    // in aimByButtons().
    if (walks ? !canMove() : !canControlAngel()) {
        Notifier::instance().toast(LangManager::t(character()->badState + "Info"));  // "palsy" and "chain" say why
    } else if (walks) {
        setDirection(pad.direction == DirectionKeys::RIGHT);
        changeStatus(MOVE);
    }
}

void SelfCharacterCtrl::aimByButtons() {
    const auto& held = DirectionKeys::instance().held;
    // Half a degree a frame, so 60 frames turn the arc by 30. Both buttons held together cancel
    // out.
    const double turn = (held[DirectionKeys::UP] ? 0.5 : 0) - (held[DirectionKeys::DOWN] ? 0.5 : 0);
    if (turn == 0 || !isCtrl() || !canControlAngel()) return;
    if (!FreshGuideVlaue::instance().allowsAiming()) return;
    arc_->setAngle(arc_->angle() + turn);
}

// Ending control first records and sends the last stop, so the others get it before the shot. The
// snapshot in remember() has to precede any change the shell makes to the map or the fighters.
void SelfCharacterCtrl::shootInControlBar() {
    if (!character()) return;
    character()->setFiringPoint();
    ctrlStart(false);
    changeStatus(SHOOT);
    if (!hasWorld()) return;
    gameworld()->relaysLandings() ? remember() : turn_.settle();  // there the record is enough
    turn_.record(now(ActionRecord::shot));
    sendData();
}

// ---- what the others are told

ActionRecord SelfCharacterCtrl::now(ActionRecord::Kind kind) const {
    const Character& ant = *character();
    return {kind, ant.x(), ant.y(), direction(), ant.angle, ant.velocity};
}

void SelfCharacterCtrl::sendMoveToServer() {
    // This record carries no place; the position that goes with the batch in sendMove() tells it.
    turn_.record({ActionRecord::landed});
    sendData();
}

void SelfCharacterCtrl::sendData(double seconds) {
    if (!character()) return;
    // Records are taken even without a server, so that they don't pile up.
    const ActionRecords batch = turn_.take(seconds);
    if (batch.empty() || !server_) return;
    server_->sendMove(batch, character()->position());
    awaitReceipt();
}

// Needs a server, which both callers check. The receipt is made now, for what has been sent so
// far, and is asked once the server has passed that on. A positive answer is health that was taken
// back too early: with 30 taken from 80, the ant stands at 50 and gets the 30 again.
void SelfCharacterCtrl::awaitReceipt(int health) {
    server_->whenHeard({this, [this, heard = turn_.receipt(health)] {
                            const int late = heard();
                            if (late > 0 && !isDie() && hasWorld()) gameworld()->addHp(siteID(), late);
                        }});
}

void SelfCharacterCtrl::remember() {
    // A new shot ends the chance of landLate() for the one before.
    takenBack_ = nullptr;
    scene().getMap().remember();
    for (ICharacter* body : scene().fighters()) {
        if (ICharacterCtrl* ctrl = body->icharacterCtrl()) before_.emplace_back(ctrl, body->position(), ctrl->hp());
    }
}

void SelfCharacterCtrl::shotWasTold() {
    turn_.settle();
    before_.clear();
    if (hasWorld()) scene().getMap().settle();
}

void SelfCharacterCtrl::takeBackUntold() {
    const int health = turn_.unheardHealth();
    // Healing that nobody has heard of is taken off, but never kills: with 20 health and 30
    // unheard, 19 go and 1 stays.
    if (health > 0 && !isDie()) gameworld()->addHp(siteID(), -std::min(health, hp() - 1));
    // Has to be asked before takeBackShot(), which empties before_. The place last heard of is
    // applied after it, because undoing the shot moves the fighters too.
    const auto heard = turn_.end(isCtrl() || !before_.empty());
    if (!before_.empty()) takeBackShot();
    if (!heard || !character() || isDie()) return;
    setDirection(heard->facingRight);
    character()->moveTo({heard->x, heard->y});
    downStart();
    scene().down(*character());
    // The drop may have ended elsewhere than the place last heard of, so the final stand is
    // recorded and sent.
    turn_.recodeStop(now(ActionRecord::aim));
    sendData();
}

void SelfCharacterCtrl::takeBackShot() {
    takenBack_ = &factsOf(bulletKind());
    callOff();
    scene().getMap().takeBack();
    // Emptying the list makes isShotTold() true again. Health is given back only to those, other
    // than the local player, who have died since: one who had 40 and is at 0 gets 40. Whoever
    // lives is moved back to where he stood.
    for (const auto& [who, at, health] : std::exchange(before_, {})) {
        if (who->hp() <= 0 && health > 0 && !who->isLocal()) who->setHp(health);
        if (who->hp() > 0 && who->icharacter()) who->icharacter()->moveTo(at);
    }
}

// A plane's passenger isn't in it any more, and has told where he stands.
void SelfCharacterCtrl::landLate(Point at) {
    // Works only between takeBackShot() and the next remember(). A shell without a brink leaves no
    // crater to add.
    if (!takenBack_ || takenBack_->brink.empty()) return;
    scene().getMap().slotting(takenBack_->brink, takenBack_->bombRange / 2, at);
    scene().blasted(false);
}

// ---- props

// What no server hears of, no mission may count: its claim would be refused.
void SelfCharacterCtrl::tellServer(int id) {
    if (!server_) return;
    // The mission counts the plane card as planeFlight, while the server is told the card's own
    // id.
    if (id != 0) MissionReport::instance().report(MissionReport::skillUsed, 0, id == planeCard ? int(planeFlight) : id);
    server_->sendUseProp(id);
}

void SelfCharacterCtrl::useSkillById(int id) {
    const FightGoodsData* goods = GoodsList::instance().getFightDataByID(id);
    if (!goods || !hasWorld()) return;
    if (id == threeShells && power().bulletCount > 1) return;  // once a turn
    tellServer(id);
    // Each prop is accounted for once: by the server if it does so itself, else through
    // FightReports.
    if (!server_ || !server_->countsProps()) FightReports::instance().useBTProp(id);
    const int before = hp();
    useProp(goods->frame);
    // The health really gained is what may have to be taken back: from 100 to 130 the receipt is
    // for 30. The server has been told of the prop above, so the receipt covers it.
    if (server_ && hp() > before) awaitReceipt(hp() - before);
    if (id == planeFlight) arc_->changeToPlaneAngle();
    if (goods->type == 2) GoodsList::instance().dropPayProp(id);
    // Paid before the event, which hands its listeners the points that are left.
    spend(id);
    EventCenter::GameEvent().dispatch(GameEvent::USE_SKILL_COMPLETE, SkillUsed{actionPoint_, id});
}

void SelfCharacterCtrl::spend(int id) {
    if (!gameworld()->isTutorial()) setActionPoint(actionPoint_ - StaticFightGoods::pointsFor(id));
}

void SelfCharacterCtrl::usePlane() {
    tellServer(planeCard);
    spend(planeCard);
    useProp(planeCard);
    arc_->changeToPlaneAngle();
}

void SelfCharacterCtrl::useAnger() {
    tellServer(angerShot);
    useProp(angerShot);
}

// ---- automatic fight

void SelfCharacterCtrl::moveInAutoFight(int distance) {
    if (!character()) return;
    // Drops the watch and the time limit of an earlier walk, which could otherwise cut this one
    // short.
    endAutoWalk();
    setDirection(distance >= 0);
    // From 300 a distance of −80 gives 220: the walk ends once x is 220 or less. The delayed call
    // ends it after two seconds if the ant is stuck or out of points.
    autoWalkTo_ = character()->x() + distance;
    changeStatus(MOVE);
    Timepiece::instance().addFun(this, &SelfCharacterCtrl::checkAutoWalk);
    Timepiece::instance().addDelayCall(2000, this, &SelfCharacterCtrl::endAutoWalk);
}

void SelfCharacterCtrl::checkAutoWalk() {
    // Without an ant the goal counts as reached, which removes the watch.
    const double x = character() ? character()->x() : autoWalkTo_;
    if (direction() ? x >= autoWalkTo_ : x <= autoWalkTo_) endAutoWalk();
}

void SelfCharacterCtrl::endAutoWalk() {
    Timepiece::instance().removeFun(this, &SelfCharacterCtrl::checkAutoWalk);
    Timepiece::instance().removeFun(this, &SelfCharacterCtrl::endAutoWalk, Timepiece::DELAY);
    // Only a walking ant goes back to aiming; a shot under way keeps its status.
    if (hasWorld() && status() == MOVE) changeStatus(TARGET);
}

void SelfCharacterCtrl::shootTargetInAuto(ICharacter* target) {
    if (!isCtrl() || !character()) return;
    endAutoWalk();
    Character& ant = *character();
    ant.setFiringPoint();
    changeStatus(TARGET);
    if (!target) {
        arc_->setAngle(45);
        ant.velocity = 25;
    } else {
        const Point from = ant.firingPoint(), to = target->position();
        setDirection(to.x > ant.x());
        const double dx = to.x - from.x, dy = from.y - to.y, slope = ant.rotation() * 180 / std::numbers::pi;
        // With an arc from 30 to 60 the choice is 45 or 60. A target 150 higher takes 60, and on a
        // slope of 10 the arc is set to 50.
        const double low = std::max(45.0, arc_->minAngle()), high = std::min(75.0, arc_->maxAngle());
        arc_->setAngle((dy > 100 ? high : low) - slope);
        // On a slope the arc leans with the ant: what counts is the shot's own angle.
        const double speed = speedTo(course(), dx, dy, ant.angle);
        // Where no speed reaches the target, the result is zero, negative or not finite, and 10 is
        // used. Otherwise the speed is capped at the fastest a record allows.
        ant.velocity = speed > 0 && std::isfinite(speed) ? std::min(speed, ActionRecord::fastest) : 10;
    }
    fireInAuto();
}

void SelfCharacterCtrl::flyInAuto(const PlaneThrow& plane) {
    if (!isCtrl() || !character()) return;
    endAutoWalk();
    changeStatus(TARGET);
    setDirection(plane.right);
    arc_->setAngle(plane.elevation);
    character()->velocity = plane.speed;
    fireInAuto();
}

void SelfCharacterCtrl::fireInAuto() {
    const double speed = character()->velocity;
    Application::log("autoFight", "angle:" + numberText(arc_->angle()) + "|velocity:" + numberText(speed));
    shootInControlBar();
}

}  // namespace solvane
