#include "game/battlefield/robot2vs2battlefield.h"

#include <algorithm>

#include "game/battle/bullet.h"
#include "game/battle/othercharacterctrl.h"
#include "game/battlefield/fighters.h"
#include "game/battlefield/hooks.h"
#include "game/data/playerdatalist.h"
#include "game/data/valuewire.h"
#include "game/net/battleserver.h"
#include "game/shell/mathhelper.h"
#include "game/shell/missionreport.h"
#include "game/shell/timepiece.h"
#include "game/ui/tools.h"

namespace solvane {
namespace {

constexpr int seats = 4, MAX_PLAYER_NUM = 2;  // players sit first
constexpr int orders[][seats] = {{0, 2, 1, 3}, {1, 2, 0, 3}, {3, 0, 2, 1}, {2, 1, 3, 0}};
constexpr unsigned DELAY_OUT_TIME = 45000;                               // ms
constexpr double beforeFirstTurn = 3, beforePlan = 2, beforeReport = 2;  // s

constexpr std::size_t mostLosses = 64;  // of a turn: far more than its shells can cause

PlayerDataList& room() { return PlayerDataList::instance(); }
BattleServer& server() { return BattleServer::instance(); }
bool isRobot(int seat) { return seat >= MAX_PLAYER_NUM && seat < seats; }
RobotWords::Head headOf(const fromBattle::FightData& message) {
    return message.message ? readValue<RobotWords::Head>(*message.message) : RobotWords::Head{};
}

}  // namespace

// ---- start

void Robot2vs2Battlefield::startGame() {
    const auto list = room().list();
    for (const auto& player : list) {
        if (!player->isrobot && player.get() != &room().selfData()) addMate(*player);
    }
    for (const auto& robot : room().getRobotTeam()) addRobot(*robot);
    addSelf(bornPoint(ownSeat()));
    bindNet();
    expectTurn();
    if (isOwner()) after(beforeFirstTurn, this, &Robot2vs2Battlefield::changeShooter);
}

void Robot2vs2Battlefield::addMate(PlayerData& data) {
    const int seat = static_cast<int>(data.siteID);
    auto ant = addAnt(scene(), data, bornPoint(seat));
    auto ctrl = make<OtherCharacterCtrl>(*this, ant, seat, data.HP(), data.babyName);
    addFighter(*ctrl, data.team);
}

void Robot2vs2Battlefield::addRobot(PlayerData& data) {
    const int seat = static_cast<int>(data.siteID);
    auto ant = addRobotAnt(scene(), data, bornPoint(seat));
    auto ctrl = make<RobotShowCtrl>(*this, ant, seat, data.HP(), data.babyName);
    addFighter(*ctrl, data.team);
}

void Robot2vs2Battlefield::bindNet() {
    server().onFightData(
        {this, [this](const Message& message) { hear([this, message] { onFightData(message); }, waitsOf(message)); }});
    server().onPlayerLeaveInRobot(heard(&Robot2vs2Battlefield::removePlayer, Waits::yes));
    server().onPlayerLeave({this, [](const fromBattle::PlayerLeaves& gone) {  // after the end
                                auto player = room().getDataByUID(static_cast<std::uint32_t>(gone.uid));
                                if (player) player->leaving = true;
                            }});
    server().onChangeRoomOwner(heard(&Robot2vs2Battlefield::onOwner));
    server().onUseProp(heard(&Robot2vs2Battlefield::onUseProp));
    server().onChangeWeaponDone(heard(&Robot2vs2Battlefield::onChangeWeapon));
}

void Robot2vs2Battlefield::onUseProp(const fromBattle::UseProp& prop) {
    const auto player = room().getDataByUID(static_cast<std::uint32_t>(prop.uid));
    if (player && static_cast<int>(player->siteID) == seat_ && !isMyCtrl()) beginNow();
    replayProp(scene(), prop);
}

void Robot2vs2Battlefield::onChangeWeapon(const fromBattle::ChangeWeapon& change) {
    replayWeaponChange(scene(), change);
}

void Robot2vs2Battlefield::reportWeaponChange(const GoodsData&) { server().sendChangeWeaponDone(); }

// ---- what the owner decides

bool Robot2vs2Battlefield::isOwner() { return room().selfData().houseOwner == 1; }

int Robot2vs2Battlefield::nextSeat() {
    if (order_.empty()) {
        const auto& order = SmallCodeTools::getRandItemInArr(orders);
        order_.assign(std::begin(order), std::end(order));
    }
    for (int tries = 0; tries < 2 * seats; ++tries) {
        if (toCome_.empty()) toCome_.assign(order_.begin(), order_.end());
        const int seat = toCome_.front();
        toCome_.pop_front();
        const CharacterCtrl* ctrl = getCtrlBySiteID(seat);
        if (ctrl && !ctrl->isDie()) return seat;
    }
    return -1;
}

// Like all others, who decides sees a turn to its end before the next one: he may have been in the background. What his
// mate has told meanwhile belongs to it, too.
void Robot2vs2Battlefield::changeShooter() {
    Timepiece::instance().removeFun(this, &Robot2vs2Battlefield::changeShooter, Timepiece::DELAY);
    if (next_ || std::exchange(isTurnEnding_, true)) return;
    hear(
        [this, over = turn()] {
            isTurnEnding_ = false;
            if (over == turn()) isBehind() ? changeShooter() : nextTurn();
        },
        Waits::turn);
}

// It begins here, too, when the server has passed it on: what the mate has told until then has come before it for all.
void Robot2vs2Battlefield::nextTurn() {
    if (!isOwner() || gameOver_) return;
    // The mate hears of all losses before he hears of the turn.
    for (const Wound& loss : std::exchange(decided_, {})) {
        canOverturnPoker_ = canOverturnPoker_ || loss.attacker == ownSeat();
        losses_.push_back(loss);
    }
    dropHPFunction();
    if (isGameOver()) return;
    const int seat = nextSeat();
    if (seat < 0) return;
    const Word::Turn next{seat, MathHelper::randomWithinRange(0, 10) / 10.0};
    const int target = isRobot(seat) ? pickTarget() : -1;
    tell(next, ownSeat(), target);
    if (server().givesReceipts()) {
        next_ = next;
    } else {
        onSwitch(next, target);
    }
}

int Robot2vs2Battlefield::pickTarget() {
    std::vector<int> targets;
    for (int seat = 0; seat < MAX_PLAYER_NUM; ++seat) {
        const CharacterCtrl* ctrl = getCtrlBySiteID(seat);
        if (ctrl && !ctrl->isDie()) targets.push_back(seat);
    }
    return SmallCodeTools::getRandItemInArr(targets);
}

void Robot2vs2Battlefield::planRobot(RobotShowCtrl& robot) {
    const RobotPlan plan = robot.getRobotFightData();
    after(beforePlan, &robot, [this, robot = &robot, plan] {
        if (gameOver_ || robot->siteID() != seat_) return;
        tell(Word::RobotActs{plan}, ownSeat(), robot->siteID());
        robot->addSetpData(plan.steps);
    });
}

void Robot2vs2Battlefield::decideLosses(const HitRows& hits, int shooterSeat) {
    for (const HitRow& hit : hits) {
        CharacterCtrl *attacker = getCtrlBySiteID(hit.shooter), *victim = getCtrlBySiteID(hit.victim);
        if (!attacker || !victim || decided_.size() >= mostLosses) continue;
        const Blow blow = HurtRules::getLossHp(*attacker, *victim, hit.spill);
        decided_.push_back({{hit.shooter, hit.victim, blow.loss, blow.critical}, shell_});
        tell<Word::Loss>(decided_.back(), shooterSeat);
    }
}

void Robot2vs2Battlefield::countReports() {
    std::size_t present = 0;
    for (int seat = 0; seat < MAX_PLAYER_NUM; ++seat) present += getCtrlBySiteID(seat) != nullptr;
    if (isOwner() && !reports_.empty() && reports_.size() >= present) changeShooter();
}

std::array<bool, 2> Robot2vs2Battlefield::livingSides() {
    std::array<bool, 2> lives{};
    for (int seat = 0; seat < seats; ++seat) {
        const CharacterCtrl* ctrl = getCtrlBySiteID(seat);
        if (ctrl && !ctrl->isDie() && ctrl->hp() > 0) lives[isRobot(seat)] = true;
    }
    return lives;
}

bool Robot2vs2Battlefield::isDecided() {
    const auto lives = livingSides();
    return !lives[0] || !lives[1];
}

bool Robot2vs2Battlefield::isGameOver() {
    const auto lives = livingSides();
    if (lives[0] && lives[1]) return false;
    gameOver_ = true;
    server().sendGameOverInRobot(lives[0] ? 0 : 1, hurt_);
    awaitServer();
    return true;
}

// ---- turns

void Robot2vs2Battlefield::switchCtrl(int seat, double wind) {
    if (gameOver_) return;
    if (isRobot(seat_)) beginNow();  // it has looked at its target, also where nobody has seen it
    dropHPFunction();                // of a shell that never landed here
    seat_ = seat;
    reports_.clear();
    hasPassed_ = false;
    losses_.clear();  // what nothing has caused
    lossesTold_ = 0;
    shells_ = hitsTold_ = 0;
    shell_ = -1;
    std::erase_if(blasts_, [seat](const Blast& blast) { return blast.shooter == seat; });
    newTurn();
    expectTurn();
    startCountdown(ROBOT_ROUND_TIME);
    stopAll(scene());
    BulletSlottingManager::instance().clear(seat);
    UILayer().updateRound(seat, static_cast<int>(wind * 10));
    beginSoon(1, {this, [this] {
                      CharacterCtrl* ctrl = getCtrlBySiteID(seat_);
                      if (!ctrl) return;
                      if (isMyCtrl()) {
                          beginOwnTurn();
                          return;
                      }
                      ctrl->ctrlStart(true);
                      scene().camera().swapFocus(ctrl->character());
                  }});
}

void Robot2vs2Battlefield::onTimeOver() {
    if (isMyCtrl()) localController()->ctrlStart(false);
}

void Robot2vs2Battlefield::onPassBtnHandle() {
    if (!isMyCtrl()) return;
    localController()->ctrlStart(false);
    hasPassed_ = true;
    tell(Word::Passed{}, ownSeat());
}

void Robot2vs2Battlefield::actionCompleteHandle(int seat) {
    if (seat != seat_) return;  // of a turn that was cut short
    dropHPFunction();
    scene().cameraFocusCtrlByTouch(true);
    after(beforeReport, this, [this, turn = turn()] {
        if (isTurn(turn)) report();
    });
}

// Its own word doesn't go round by the server: it would come back in another turn.
void Robot2vs2Battlefield::report() {
    reports_.insert(ownSeat());
    tell(Word::TurnSeen{}, ownSeat());
    countReports();
}

// ---- what shots do

void Robot2vs2Battlefield::slottingCompleteSignalHandle(int seat, Landing& landing) {
    const bool isLate = seat == ownSeat() && !isOwner() && isTurnOver();
    if (seat == ownSeat() && !isLate) tell(Word::Landed{landing.x, landing.y, landing.id, landing.hits}, seat);
    if (seat == ownSeat() && isOwner()) localController()->shotWasTold();  // before he ends the turn
    if (landing.kind == Landing::blast) blastAt(landing.x, seat);
    dropHPFunction(landing.id);
    if (landing.kind != Landing::blast) return;
    scene().blasted();
    if (isOwner()) {
        decideLosses(landing.hits, seat);
    } else if (!isRobot(seat) && !isLate) {
        tell(Word::Hits{landing.hits}, ownSeat());
    }
}

void Robot2vs2Battlefield::blastAt(double x, int shooter) {
    constexpr double reach = 200;  // of the largest blast, and of the bodies that it strikes
    CharacterCtrl *attacker = getCtrlBySiteID(shooter), *self = getCtrlBySiteID(ownSeat());
    if (!attacker || !self || std::abs(self->character()->position().x - x) > reach) return;
    blasts_.push_back({shooter, HurtRules::strongestLoss(*attacker, *self)});
}

// The owner decides what the own ant loses, within what the shells that have burst beside it here can take.
bool Robot2vs2Battlefield::isCaused(Word::Loss& loss) {
    if (isOwner() || loss.victim != ownSeat()) return true;
    const auto blast = std::ranges::find(blasts_, loss.attacker, &Blast::shooter);
    if (blast == blasts_.end()) return false;
    loss.hp = std::min(loss.hp, blast->most);
    blasts_.erase(blast);
    return true;
}

void Robot2vs2Battlefield::dropHPFunction(std::optional<int> shell) {
    for (Wound loss : std::exchange(losses_, {})) {
        CharacterCtrl *attacker = getCtrlBySiteID(loss.attacker), *victim = getCtrlBySiteID(loss.victim);
        if (!victim || victim->isDie()) continue;
        const bool isDue = !shell || loss.shell < 0 || loss.shell == *shell;
        if (!isDue || !isCaused(loss)) {
            losses_.push_back(loss);  // its shell still flies here
            continue;
        }
        hurt().dropHpByServer(attacker, victim, loss.hp, loss.critical.value_or(false));
        UILayer().updateCharHP(loss.victim, victim->hp());
        if (loss.attacker >= 0 && loss.attacker < seats) hurt_[static_cast<std::size_t>(loss.attacker)] += loss.hp;
    }
}

void Robot2vs2Battlefield::dieSignalHandle(int seat, const std::string& how) {
    constexpr double lastShells = 15;  // s; they may still fly
    if (!isOwner() && isDecided()) awaitServer(lastShells);
    tell(Word::Died{seat, how}, ownSeat());
    // Who falls while walking fires no shot that would end the turn.
    const CharacterCtrl* ctrl = getCtrlBySiteID(seat);
    if (seat == seat_ && ctrl && ctrl->status() != CharacterCtrl::SHOOT) actionCompleteHandle(seat);
}

// ---- players

void Robot2vs2Battlefield::removePlayer(const fromBattle::LeaveRobotFight& gone) {
    const int seat = gone.siteID;
    if (auto player = room().getDataByUID(static_cast<std::uint32_t>(gone.uid))) player->leaving = true;
    if (seat == ownSeat()) return;
    playerLeft(seat);
    reports_.erase(seat);
    if (seat == seat_) {
        report();
    } else {
        countReports();
    }
}

// Only now: what the last owner has told before is still his decision.
void Robot2vs2Battlefield::onOwner(const fromBattle::RoomOwner& owner) {
    const auto player = room().getDataByUID(static_cast<std::uint32_t>(owner.uid));
    if (player) player->houseOwner = 1;
    if (player.get() == &room().selfData()) changeShooter();
}

// ---- messages

template <class Said>
void Robot2vs2Battlefield::tell(const Said& word, int seat, int extra) {
    Value message = Value::array({Said::action, word, seat});
    if (extra >= 0) message.push_back(extra);
    server().sendFightData(std::make_shared<const Value>(std::move(message)));
}

TurnWorld::Waits Robot2vs2Battlefield::waitsOf(const Message& message) {
    const Word::Head head = headOf(message);
    if (head.action == Word::Turn::action && (!isOwner() || isNextTurn(message))) return Waits::turn;
    return tellsOwnFall(message) ? untilItFalls(head.seat) : Waits::no;
}

// All else that dies is seen to die here, too.
bool Robot2vs2Battlefield::tellsOwnFall(const Message& message) {
    const Word::Head head = headOf(message);
    if (head.action != Word::Died::action || head.seat == ownSeat() || isRobot(head.seat)) return false;
    const auto died = readValue<Word::Died>(entry(*message.message, 1));
    return died.seat == head.seat && died.how == "drop";
}

void Robot2vs2Battlefield::onFightData(const Message& message) {
    if (!message.message || !message.message->is_array() || message.message->size() < 3) return;
    const Word::Head head = headOf(message);
    const int action = head.action, seat = head.seat, extra = head.extra;
    const Value& data = entry(*message.message, 1);
    CharacterCtrl* sender = getCtrlBySiteID(seat);
    if (!sender) {
        if (seat == seat_) report();  // nobody waits for those who have gone
    } else if (action == Word::TurnSeen::action) {
        if (seat == ownSeat() || isRobot(seat)) return;
        reports_.insert(seat);
        countReports();
    } else if (action == Word::Loss::action) {
        onDropHp(readValue<Word::Loss>(data), seat);
    } else if (action == Word::Passed::action) {
        if (seat != seat_) return;                                        // late: another's turn has begun
        if (isRobot(seat) || (seat == ownSeat() && !hasPassed_)) return;  // nobody passes for another
        stopCountdown();
        changeShooter();
    } else if (isOwner() && isNextTurn(message)) {
        onSwitch(*std::exchange(next_, std::nullopt), extra);
    } else if (seat == ownSeat()) {
        if (action == Word::Landed::action) localController()->shotWasTold();
        return;  // all else is for the others
    } else if (action == Message::PLAYER_DATA) {
        auto* mate = dynamic_cast<OtherCharacterCtrl*>(sender);
        const ActionRecords records = actionsFromValue(data);
        if (mate && (seat == seat_ || !haveShot(records))) mate->addSetpData(records);
    } else if (action == Word::Died::action) {
        if (tellsOwnFall(message)) sender->fallOff();
    } else if (action == Word::Landed::action) {
        if (seat == seat_) beginNow();
        if (seat == seat_ && shells_ == 0) shells_ = sender->power().shells();
        const auto shell = readValue<Word::Landed>(data);
        if (seat == seat_) shell_ = shell.id;
        BulletSlottingManager::instance().addBulletData({{shell.x, shell.y}, shell.id, {}}, seat);
    } else if (isOwner()) {
        if (action != Word::Hits::action || seat != seat_ || ++hitsTold_ > shells_) return;
        HitRows hits = readValue<Word::Hits>(data).hits;
        std::erase_if(hits, [seat](const HitRow& hit) { return hit.shooter != seat; });  // its own shells only
        decideLosses(hits, seat);
    } else if (action == Word::Turn::action) {
        onSwitch(readValue<Word::Turn>(data), extra);
    } else if (action == Word::RobotActs::action) {
        onRobotAction(readValue<Word::RobotActs>(data).plan, extra);
    }
}

bool Robot2vs2Battlefield::isNextTurn(const Message& message) {
    const Word::Head head = headOf(message);
    return next_ && head.action == Word::Turn::action && head.seat == ownSeat() &&
           readValue<Word::Turn>(entry(*message.message, 1)) == *next_;
}

void Robot2vs2Battlefield::onSwitch(const Word::Turn& turn, int target) {
    CharacterCtrl* next = getCtrlBySiteID(turn.seat);
    auto* robot = dynamic_cast<RobotShowCtrl*>(next);
    if (robot) {
        CharacterCtrl* player = getCtrlBySiteID(target);
        robot->setAttackTarget(player ? player->character() : nullptr);
    }
    if (next) switchCtrl(next->siteID(), std::clamp(turn.wind, 0.0, 1.0));
    if (!isOwner()) return;
    if (!next || next->isDie()) return changeShooter();  // since it was told
    Timepiece::instance().addDelayCall(DELAY_OUT_TIME, this, &Robot2vs2Battlefield::changeShooter);
    if (robot) planRobot(*robot);
}

void Robot2vs2Battlefield::onRobotAction(const RobotPlan& plan, int seat) {
    auto* robot = dynamic_cast<RobotShowCtrl*>(getCtrlBySiteID(seat));
    if (!robot || seat != seat_) return;  // its turn is over
    robot->offist = plan.offset;
    robot->addSetpData(plan.steps);
}

void Robot2vs2Battlefield::onDropHp(Word::Loss loss, int seat) {
    if (!loss.critical) return;
    constexpr int mostHealth = 100000;
    loss.hp = std::clamp(loss.hp, 0, mostHealth);
    int shell = shell_;
    if (isOwner()) {  // who decides hears of his own decisions only
        const auto own = std::ranges::find_if(decided_, [&](const Word::Loss& one) { return one == loss; });
        if (own == decided_.end()) return;
        shell = own->shell;
        decided_.erase(own);
    }
    if (++lossesTold_ > mostLosses) return;
    if (loss.attacker == ownSeat()) canOverturnPoker_ = true;
    losses_.push_back({loss, shell});
    // That of a mate's shot waits until it has landed here too.
    const bool isLate = seat != seat_;  // the next turn was on its way
    if (isLate || isRobot(seat) || seat == ownSeat()) dropHPFunction();
    if (isLate && isOwner() && isDecided()) changeShooter();
}

// ---- end

FightEnd::Plan Robot2vs2Battlefield::planEnd() {
    FightEnd::Plan plan;
    plan.missions = {MissionReport::teamFightPlayed, MissionReport::teamFightFought};
    plan.missionsOfVictory = {MissionReport::teamFightWon};
    if (FightKind::instance().isCoupleFight) {
        plan.missions.push_back(MissionReport::coupleFightPlayed);
        plan.missionsOfVictory.push_back(MissionReport::coupleFightWon);
    }
    plan.mayDraw = canOverturnPoker_;
    plan.cards = cardCount();
    plan.prunePlayers = {this, [] {
                             room().removeLeavingPlayers();
                             room().removeRobotPlayers();
                         }};
    plan.leave = {this, [this] { backToRoom(); }};
    return plan;
}

}  // namespace solvane
