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
namespace {

constexpr double sendPeriod = 0.1;

// "palsy" and "chain" say themselves why something can't be done.
void tellBadState(const Character& ant) { Notifier::instance().toast(LangManager::t(ant.badState + "Info")); }

}  // namespace

SelfCharacterCtrl::SelfCharacterCtrl(IGameWorld& world, const Ref<Character>& ant, int seat, int hp,
                                     const std::string& name)
    : CharacterCtrl(world, ant, seat, hp, name),
      arc_(BattleViews::instance().makeAimArc(*this)),
      physicalBar_(make<HpBar>("dz50", HpBar::actionPoints, 0)) {
    physicalBar_->setScale(0.8);
    arc_->setVisible(false);
    EventCenter::GameEvent().add(GameEvent::MOVE_CONTROL, this, [this](const Notice& notice) {
        if (const auto* move = notice.as<PadMove>()) onMoveControl(*move);
    });
    BattleLoadout::instance().setUsePlayer(this);
}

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
    for (int i = 0; i < static_cast<int>(attr.size()); ++i) attr[i] = ability[i];
    return attr;
}

// ---- turn

void SelfCharacterCtrl::ctrlStart(bool start) {
    if (!hasWorld() || (start && isDie())) return;
    IBtUILayer& hud = gameworld()->UILayer();
    arc_->setVisible(false);
    views().showAngle(start);
    if (start) {
        isShotTold_ = false;
        beginHere();
        BattleLoadout::instance().initSkillState();
        views().showFocus(!gameworld()->isTutorial());
        if (isPlane()) arc_->changeWeapon();
        views().setPowerBar(physicalBar_);
        arc_->setVisible(true);
    } else {
        if (status() == MOVE) changeStatus(TARGET);
        if (isCtrl()) recodeStand();
        sendData();
        views().showFocus(false);
        scene().mapCtrlByTouch = true;
        views().setPowerBar(nullptr);
    }
    CharacterCtrl::ctrlStart(start);
    ctrlStartSignal.dispatch(start);
    if (!hasWorld()) return;
    if (start) {
        physicalBar_->setAllhp(actionPoint_);
        physicalBar_->setHp(actionPoint_);
    }
    hud.setDisable(!start);
}

// Whatever has brought the ant here since its last turn, as a plane or a tornado: all have seen it, and it was no walk.
void SelfCharacterCtrl::beginHere() {
    const Point at = character()->position();
    heard_ = sent_ = {at, toldRight_};
    isOwnTurn_ = true;
    ++ownTurns_;
    if (lastMove_) lastMove_ = ActionRecord{ActionRecord::move, at.x, at.y, toldRight_};
}

void SelfCharacterCtrl::changeWeapon(const Ref<GoodsData>& goods) {
    CharacterCtrl::changeWeapon(goods);
    arc_->changeWeapon();
}

void SelfCharacterCtrl::setActionPoint(int points) {
    if (points == actionPoint_ || !hasWorld()) return;
    actionPoint_ = points;
    physicalBar_->setHp(points);
    if (gameworld()->isTutorial()) return;
    gameworld()->UILayer().updateSkillBoxsByActionPoint(points);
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
    if (status() == MOVE) recodePosition();
    // Beside robots all see by themselves how it falls in another's turn: to a client that is behind the word would
    // come before the shell.
    if (status() == TARGET && (isCtrl() || PlayerDataList::instance().getRobotTeam().empty())) recodeTarget();
}

void SelfCharacterCtrl::move(double seconds) {
    if (actionPoint_ > 0) CharacterCtrl::move(seconds);
}

// ---- buttons

void SelfCharacterCtrl::onMoveControl(const PadMove& pad) {
    if (!isCtrl() || !character()) return;
    if (!pad.start) {
        changeStatus(TARGET);
        arc_->setAngle(arc_->angle());
        return;
    }
    const bool walks = pad.direction == DirectionKeys::LEFT || pad.direction == DirectionKeys::RIGHT;
    if (walks ? !canMove() : !canControlAngel()) {
        tellBadState(*character());
    } else if (walks) {
        setDirection(pad.direction == DirectionKeys::RIGHT);
        changeStatus(MOVE);
    }
}

void SelfCharacterCtrl::aimByButtons() {
    const auto& held = DirectionKeys::instance().held;
    const double turn = (held[DirectionKeys::UP] ? 0.5 : 0) - (held[DirectionKeys::DOWN] ? 0.5 : 0);
    if (turn == 0 || !isCtrl() || !canControlAngel()) return;
    if (!FreshGuideVlaue::instance().allowsAiming()) return;
    arc_->setAngle(arc_->angle() + turn);
}

void SelfCharacterCtrl::shootInControlBar() {
    if (!character()) return;
    character()->setFiringPoint();
    ctrlStart(false);
    if (!hasWorld()) return;
    changeStatus(SHOOT);
    recodeShoot();
}

// ---- what the others are told

void SelfCharacterCtrl::recodePosition() {
    if (gameworld()->isTutorial() && actionPoint_ != 0) return;
    const ActionRecord now{ActionRecord::move, character()->x(), character()->y(), direction()};
    if (lastMove_ == now) return;
    if (lastMove_) setActionPoint(actionPoint_ - cutToInt(std::abs(now.x - lastMove_->x)));
    records_.push_back(now);
    lastMove_ = now;
    toldRight_ = direction();
}

// It travels with moves only; whoever has turned on the spot has made none.
void SelfCharacterCtrl::recodeFacing() {
    if (toldRight_ == direction()) return;
    toldRight_ = direction();
    records_.push_back({ActionRecord::move, character()->x(), character()->y(), toldRight_});
}

ActionRecord SelfCharacterCtrl::aimNow() const {
    const Character& ant = *character();
    return {ActionRecord::aim, ant.x(), ant.y(), true, ant.angle, ant.velocity};
}

void SelfCharacterCtrl::recodeTarget() {
    const ActionRecord now = aimNow();
    if (lastAim_ == now) return;
    recodeFacing();
    records_.push_back(now);
    lastAim_ = now;
}

// The last step of a walk, or a turn on the spot, before anybody hears of the shot or that the turn is over.
void SelfCharacterCtrl::recodeStand() {
    if (!character() || isDie()) return;
    if (!(placeOf(records_) == character()->position())) recodeTarget();
    recodeFacing();
}

Point SelfCharacterCtrl::placeOf(const ActionRecords& batch) const {
    Point at = sent_.at;
    for (const ActionRecord& record : batch) {
        if (record.kind != ActionRecord::landed) at = {record.x, record.y};
    }
    return at;
}

void SelfCharacterCtrl::recodeShoot() {
    if (!character()) return;
    if (gameworld()->relaysLandings()) remember();
    isShotTold_ = !gameworld()->relaysLandings();  // there the record is enough
    const Character& ant = *character();
    records_.push_back({ActionRecord::shot, ant.x(), ant.y(), true, ant.angle, ant.velocity});
    sendData();
}

void SelfCharacterCtrl::sendMoveToServer() {
    records_.push_back({});
    sendData();
}

void SelfCharacterCtrl::sendData(double seconds) {
    sendTime_ += seconds;
    const bool isDue = seconds == 0 || sendTime_ >= sendPeriod;
    if (isDue) sendTime_ = std::fmod(sendTime_, sendPeriod);  // a frame may be the first one for a minute
    if (!isDue || records_.empty() || !character()) return;
    const ActionRecords batch = std::exchange(records_, {});
    sent_ = {placeOf(batch), toldRight_};
    if (!server_) return;
    server_->sendMove(batch, character()->position());
    server_->whenHeard({this, [this, sent = sent_, turn = ownTurns_] {
                            if (turn == ownTurns_) heard_ = sent;
                        }});
}

void SelfCharacterCtrl::remember() {
    takenBack_.reset();
    before_.clear();
    scene().getMap().remember();
    for (ICharacter* body : scene().fighters()) {
        if (ICharacterCtrl* ctrl = body->icharacterCtrl())
            before_.push_back({Ref<ICharacterCtrl>(ctrl), body->position(), ctrl->hp()});
    }
}

void SelfCharacterCtrl::shotWasTold() {
    isShotTold_ = true;
    before_.clear();
    if (hasWorld()) scene().getMap().settle();
}

void SelfCharacterCtrl::takeBackUntold() {
    takeBackHealth();
    // When the time had run out in the background, control ends first, and the last steps are told too late.
    const bool isLate = std::exchange(isOwnTurn_, false) && !isShotTold_ && !(sent_ == heard_);
    const bool hasActed = isCtrl() || !before_.empty() || isLate;
    if (!isShotTold_) {
        if (!before_.empty()) takenBack_ = bulletKind();
        callOff();
        scene().getMap().takeBack();
        for (const Stand& stand : std::exchange(before_, {})) {
            if (!stand.who->icharacter()) continue;
            if (stand.who->hp() <= 0 && stand.hp > 0 && !stand.who->isLocal()) stand.who->setHp(stand.hp);
            if (stand.who->hp() > 0) stand.who->icharacter()->moveTo(stand.at);
        }
    }
    if (hasActed && character() && !isDie()) standAsHeard();
}

// A plane's passenger isn't in it any more, and has told where he stands.
void SelfCharacterCtrl::landLate(Point at) {
    if (!takenBack_ || factsOf(*takenBack_).brink.empty()) return;
    const BulletFacts& shell = factsOf(*takenBack_);
    scene().getMap().slotting(shell.brink, shell.bombRange / 2, at);
    scene().blasted(false);
}

// What has reached the server too late is still under way to the others, so they are told anew.
void SelfCharacterCtrl::standAsHeard() {
    records_.clear();
    const bool isLate = !(sent_ == heard_);
    toldRight_ = heard_.right;
    setDirection(heard_.right);
    character()->moveTo(heard_.at);
    downStart();
    scene().down(*character());
    sent_ = {character()->position(), toldRight_};
    lastAim_ = aimNow();  // nobody needs to hear of it
    if (!isLate) return;
    records_.push_back({ActionRecord::move, sent_.at.x, sent_.at.y, toldRight_});
    sendData();
}

// ---- props

void SelfCharacterCtrl::awaitHealth(int gained) {
    unheardHealth_ += gained;
    server_->whenHeard({this, [this, gained] {
                            const bool isLate = lateHealth_ > 0;
                            (isLate ? lateHealth_ : unheardHealth_) -= gained;
                            if (isLate && !isDie() && hasWorld()) gameworld()->addHp(siteID(), gained);
                        }});
}

// The others will hear of it in the next turn, and this client with them.
void SelfCharacterCtrl::takeBackHealth() {
    if (unheardHealth_ == 0 || isDie()) return;
    gameworld()->addHp(siteID(), -std::min(unheardHealth_, hp() - 1));
    lateHealth_ += std::exchange(unheardHealth_, 0);
}

// What no server hears of, no mission may count: its claim would be refused.
void SelfCharacterCtrl::tellServer(int id) {
    if (!server_) return;
    if (id != 0) MissionReport::instance().report(MissionReport::skillUsed, 0, id == planeCard ? int(planeFlight) : id);
    server_->sendUseProp(id);
}

void SelfCharacterCtrl::use(int id, bool byPicker) {
    const FightGoodsData* goods = GoodsList::instance().getFightDataByID(id);
    if (!goods || !hasWorld()) return;
    tellServer(id);
    if (!server_ || !server_->countsProps()) FightReports::instance().useBTProp(id);
    const int before = hp();
    useProp(goods->frame);
    if (server_ && hp() > before) awaitHealth(hp() - before);
    if (id == planeFlight && byPicker) arc_->changeToPlaneAngle();
    if (goods->type == 2) GoodsList::instance().dropPayProp(id);
    spend(id);
}

void SelfCharacterCtrl::spend(int id) {
    const FightGoodsData* goods = GoodsList::instance().getFightDataByID(id);
    if (goods && !gameworld()->isTutorial()) setActionPoint(actionPoint_ - goods->expendForce);
}

void SelfCharacterCtrl::useSkillById(int id) {
    use(id, true);
    EventCenter::GameEvent().dispatch(GameEvent::USE_SKILL_COMPLETE, SkillUsed{actionPoint_, id});
}

void SelfCharacterCtrl::usePropBySkillBox(ISkillBox& box) {
    const int id = box.skillId();
    const FightGoodsData* goods = GoodsList::instance().getFightDataByID(id);
    use(id, false);
    if (goods && goods->type == 2) box.setSkill(-1);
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
    endAutoWalk();
    setDirection(distance >= 0);
    autoWalkTo_ = character()->x() + distance;
    changeStatus(MOVE);
    Timepiece::instance().addFun(this, &SelfCharacterCtrl::checkAutoWalk);
    Timepiece::instance().addDelayCall(2000, this, &SelfCharacterCtrl::endAutoWalk);
}

void SelfCharacterCtrl::checkAutoWalk() {
    const double x = character() ? character()->x() : autoWalkTo_;
    if (direction() ? x >= autoWalkTo_ : x <= autoWalkTo_) endAutoWalk();
}

void SelfCharacterCtrl::endAutoWalk() {
    Timepiece::instance().removeFun(this, &SelfCharacterCtrl::checkAutoWalk);
    Timepiece::instance().removeFun(this, &SelfCharacterCtrl::endAutoWalk, Timepiece::DELAY);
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
        const double low = std::max(45.0, arc_->minAngle()), high = std::min(75.0, arc_->maxAngle());
        arc_->setAngle((dy > 100 ? high : low) - slope);
        // On a slope the arc leans with the ant: what counts is the shot's own angle.
        const double speed = speedTo(course(), dx, dy, ant.angle);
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
