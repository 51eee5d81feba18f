/*
 * Runs a fight of two players against two robots in which the room owner's client decides. The
 * owner picks seats, robot targets, robot plans and losses and sends them by tell(); onFightData()
 * hands what arrives to heardByOwner() or heardByMate(), which leave landings, falls and steps to
 * replay(). A turn goes from changeShooter() through nextTurn() and onSwitch() to switchCtrl(),
 * and ends when the players present have reported it as seen, by a pass or by a time limit. A loss
 * passes through decided_ at the owner's, then losses_, until dropHPFunction() takes it from the
 * victim.
 */
#include "game/battlefield/robot2vs2battlefield.h"

#include <algorithm>

#include "game/battle/bullet.h"
#include "game/battle/othercharacterctrl.h"
#include "game/battlefield/fighters.h"
#include "game/battlefield/hooks.h"
#include "game/data/playerdatalist.h"
#include "game/data/valuewire.h"
#include "game/shell/mathhelper.h"
#include "game/shell/missionreport.h"
#include "game/shell/timepiece.h"
#include "game/ui/tools.h"

namespace solvane {
namespace {

constexpr int seats = 4, MAX_PLAYER_NUM = 2;  // players sit first
// Each row alternates between players (0, 1) and robots (2, 3), also where its end meets its start
// again.
constexpr int orders[][seats] = {{0, 2, 1, 3}, {1, 2, 0, 3}, {3, 0, 2, 1}, {2, 1, 3, 0}};
constexpr unsigned DELAY_OUT_TIME = 45000;                               // ms
constexpr double beforeFirstTurn = 3, beforePlan = 2, beforeReport = 2;  // s

constexpr std::size_t mostLosses = 64;  // of a turn: far more than its shells can cause

PlayerDataList& room() { return PlayerDataList::instance(); }
bool isRobot(int seat) { return seat >= MAX_PLAYER_NUM && seat < seats; }
RobotWords::Head headOf(const fromBattle::FightData& message) {
    return message.message ? readValue<RobotWords::Head>(*message.message) : RobotWords::Head{};
}
template <class Said>
Said wordOf(const fromBattle::FightData& message) {
    return readValue<Said>(entry(*message.message, 1));
}

}  // namespace

// ---- start

void Robot2vs2Battlefield::startGame() {
    const auto list = room().list();
    for (const auto& player : list) {
        if (!player->isrobot && player.get() != &room().selfData()) addPeer(*player, bornPoint(player->siteID));
    }
    for (const auto& robot : room().getRobotTeam()) addRobot(*robot);
    addSelf(bornPoint(ownSeat()));
    bindNet();
    PeerWorld::startGame();
    if (isOwner()) after(beforeFirstTurn, this, &Robot2vs2Battlefield::changeShooter);
}

void Robot2vs2Battlefield::addRobot(PlayerData& data) {
    const int seat = data.siteID;
    auto ant = addRobotAnt(scene(), data, bornPoint(seat));
    auto ctrl = make<RobotShowCtrl>(*this, ant, seat, data.HP(), data.babyName);
    addFighter(*ctrl, data.team);
}

void Robot2vs2Battlefield::bindNet() {
    server().onFightData(
        {this, [this](const Message& message) { hear([this, message] { onFightData(message); }, waitsOf(message)); }});
    server().onPlayerLeaveInRobot(heard(&Robot2vs2Battlefield::removePlayer, Waits::yes));
}

// ---- what the owner decides

bool Robot2vs2Battlefield::isOwner() { return room().selfData().houseOwner == 1; }

int Robot2vs2Battlefield::nextSeat() {
    if (order_.empty()) {
        const auto& order = SmallCodeTools::getRandItemInArr(orders);
        order_.assign(std::begin(order), std::end(order));
    }
    // Seats that are empty or dead are skipped: with the order 0, 2, 1, 3 and seat 2 dead, the
    // turns go 0, 1, 3, 0. Eight tries pass each seat twice; if none fits, nobody is left and the
    // result is −1.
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
    // A time limit, the reports and a pass can all ask for the same change. While a turn has been
    // told but hasn't begun, or a change is already queued, further requests are dropped.
    if (next_ || std::exchange(isTurnEnding_, true)) return;
    hear(
        [this, over = turn()] {
            // Cleared first, as changeShooter() may be called again right below and would
            // otherwise return at once. If the turn has changed while this waited, there is
            // nothing left to do.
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
    // Losses that haven't come back from the server are applied now. decided_ is empty by then, so
    // a word that comes back later finds no match in heardByOwner() and isn't applied twice.
    dropHPFunction();
    if (isGameOver()) return;
    const int seat = nextSeat();
    if (seat < 0) return;
    const Word::Turn next{seat, MathHelper::randomWithinRange(0, 10) / 10.0};
    const int target = isRobot(seat) ? pickTarget() : -1;
    tell(next, ownSeat(), target);
    // With receipts the turn waits in next_ until the owner's own word comes back; otherwise it
    // begins right away.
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
    // nextTurn() has just found both sides alive, so there is at least one target.
    return SmallCodeTools::getRandItemInArr(targets);
}

void Robot2vs2Battlefield::planRobot(RobotShowCtrl& robot) {
    const RobotPlan plan = robot.getRobotFightData();
    after(beforePlan, &robot, [this, robot = &robot, plan] {
        // The turn may have ended during the 2 s; then the plan is dropped untold. The owner's
        // robot gets its steps here, since the owner ignores his own RobotActs word when it comes
        // back.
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
        // Only the Word::Loss part goes out; the shell number stays with the entry in decided_.
        // The shooter's seat, not the owner's, goes with the word, so that onDropHp() can tell
        // whose shot it was.
        tell<Word::Loss>(decided_.back(), shooterSeat);
    }
}

void Robot2vs2Battlefield::countReports() {
    std::size_t present = 0;
    for (int seat = 0; seat < MAX_PLAYER_NUM; ++seat) present += getCtrlBySiteID(seat) != nullptr;
    // Robots don't report. With two players present one report isn't enough; once one of them has
    // left, it is.
    if (isOwner() && !reports_.empty() && reports_.size() >= present) changeShooter();
}

std::array<bool, 2> Robot2vs2Battlefield::livingSides() {
    std::array<bool, 2> lives{};
    for (int seat = 0; seat < seats; ++seat) {
        const CharacterCtrl* ctrl = getCtrlBySiteID(seat);
        // Without health an ant counts as fallen even before isDie() says so.
        if (ctrl && !ctrl->isDie() && ctrl->hp() > 0) lives[isRobot(seat)] = true;
    }
    return lives;
}

bool Robot2vs2Battlefield::isDecided() {
    const auto lives = livingSides();
    return !lives[0] || !lives[1];
}

// More than a question: once a side has fallen, it ends the fight and sends the result. That is 0
// if a player still lives, else 1, also when both sides have fallen.
bool Robot2vs2Battlefield::isGameOver() {
    const auto lives = livingSides();
    if (lives[0] && lives[1]) return false;
    gameOver_ = true;
    server().sendGameOverInRobot(lives[0] ? 0 : 1, hurt_);
    awaitServer();
    return true;
}

// ---- turns

void Robot2vs2Battlefield::switchCtrl(int seat) {
    if (gameOver_) return;
    if (isRobot(seat_)) beginNow();  // it has looked at its target, also where nobody has seen it
    // Has to come before losses_ is emptied and blasts_ thinned out below: a loss that a noted
    // blast explains still counts, and only the rest is thrown away.
    dropHPFunction();                // of a shell that never landed here
    reports_.clear();
    hasPassed_ = false;
    losses_.clear();  // what nothing has caused
    lossesTold_ = 0;
    shells_ = hitsTold_ = 0;
    shell_ = -1;
    std::erase_if(blasts_, [seat](const Blast& blast) { return blast.shooter == seat; });
    beginTurn(seat, 1);
}

void Robot2vs2Battlefield::onTimeOver() {
    if (isMyCtrl()) localController()->ctrlStart(false);
}

void Robot2vs2Battlefield::onPassBtnHandle() {
    if (!isMyCtrl()) return;
    localController()->ctrlStart(false);
    // Set before the word goes out: when the own pass comes back, isPassed() accepts it only with
    // this flag.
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
    // When a mate's own shell lands after the turn is over, neither the landing nor its hits are
    // told. The owner's shells are exempt.
    const bool isLate = seat == ownSeat() && !isOwner() && isTurnOver();
    // The landing goes out before hits or losses: at the other end it sets shells_ and shell_, on
    // which their handling relies.
    if (seat == ownSeat() && !isLate) tell(Word::Landed{landing.x, landing.y, landing.id, landing.hits}, seat);
    if (seat == ownSeat() && isOwner()) localController()->shotWasTold();  // before he ends the turn
    // The blast must be noted before dropHPFunction(), which asks isCaused() whether a loss has
    // one.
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
    // Each blast covers one loss and limits it: told 900 where the blast can take 650, the ant
    // loses 650. Without a blast the loss stays in losses_ until one comes or the turn changes.
    loss.hp = std::min(loss.hp, blast->most);
    blasts_.erase(blast);
    return true;
}

void Robot2vs2Battlefield::dropHPFunction(std::optional<int> shell) {
    // The list is taken out first because losses that aren't due go back into losses_ during the
    // loop.
    for (Wound loss : std::exchange(losses_, {})) {
        CharacterCtrl *attacker = getCtrlBySiteID(loss.attacker), *victim = getCtrlBySiteID(loss.victim);
        if (!victim || victim->isDie()) continue;
        // Without a shell everything is due. After shell 2 has landed, losses of shell 2 and those
        // with a negative number are due, while one of shell 3 waits.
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
    if (seat == ownSeat()) return;
    playerLeft(seat);
    Timepiece::instance().removeFun(this, &Robot2vs2Battlefield::changeShooter, Timepiece::DELAY);  // nobody waits now
    reports_.erase(seat);
    if (seat == seat_) {
        // Who has gone can't finish the turn, so it is reported as seen from here.
        report();
    } else {
        countReports();
    }
}

// Only now: what the last owner has told before is still his decision.
void Robot2vs2Battlefield::onChangeRoomOwner(const fromBattle::RoomOwner& owner) {
    PeerWorld::onChangeRoomOwner(owner);
    // The time limits of onSwitch() are set only at the owner's, so whoever takes over ends the
    // running turn rather than rely on them.
    if (owner.uid == room().selfData().uid) changeShooter();
}

// ---- messages

template <class Said>
void Robot2vs2Battlefield::tell(const Said& word, int seat, int extra) {
    // The array holds action, word and seat; a robot's seat or its target follows at index 3
    // unless it is negative.
    Value message = Value::array({Said::action, word, seat});
    if (extra >= 0) message.push_back(extra);
    server().sendFightData(std::make_shared<const Value>(std::move(message)));
}

TurnWorld::Waits Robot2vs2Battlefield::waitsOf(const Message& message) {
    const Word::Head head = headOf(message);
    // At the mate's a Turn word waits for the running turn to end. At the owner's only the one he
    // has announced himself does; heardByOwner() ignores others.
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
    const int seat = headOf(message).seat;
    if (!getCtrlBySiteID(seat)) {
        if (seat == seat_) report();  // nobody waits for those who have gone
    } else {
        isOwner() ? heardByOwner(message) : heardByMate(message);
    }
}

void Robot2vs2Battlefield::heardByOwner(const Message& message) {
    const Word::Head head = headOf(message);
    const int seat = head.seat;
    const bool isMates = seat != ownSeat() && !isRobot(seat);
    switch (head.action) {
        case Word::Turn::action:
            // Emptied before the call: onSwitch() may call changeShooter(), which does nothing
            // while next_ is set.
            if (isNextTurn(message)) onSwitch(*std::exchange(next_, std::nullopt), head.extra);
            return;
        case Word::Loss::action: {
            const auto told = wordOf<Word::Loss>(message);
            const auto own = std::ranges::find_if(decided_, [&](const Word::Loss& one) { return one == told; });
            if (own == decided_.end()) return;
            // The stored loss is used because it also knows its shell, and copied because erase()
            // invalidates the iterator. A word without a match is ignored: nextTurn() may have
            // applied it already.
            const Wound loss = *own;
            decided_.erase(own);
            onDropHp(loss, seat);
            if (seat != seat_ && isDecided()) changeShooter();  // the next turn was on its way
            return;
        }
        case Word::Hits::action:
            // At most one Hits word counts per shell: with 3 shells a fourth is ignored. shells_
            // is 0 until a landing has been heard in this turn, so the landing must come first.
            if (isMates && seat == seat_ && ++hitsTold_ <= shells_) {
                HitRows hits = wordOf<Word::Hits>(message).hits;
                std::erase_if(hits, [seat](const HitRow& hit) { return hit.shooter != seat; });  // its own shells only
                decideLosses(hits, seat);
            }
            return;
        case Word::TurnSeen::action:
            if (!isMates) return;
            reports_.insert(seat);
            return countReports();
        case Word::Passed::action:
            if (!isPassed(seat)) return;
            stopCountdown();
            return changeShooter();
        default:
            replay(message);
    }
}

void Robot2vs2Battlefield::heardByMate(const Message& message) {
    const Word::Head head = headOf(message);
    const bool isOwners = head.seat != ownSeat();
    switch (head.action) {
        case Word::Turn::action:
            if (isOwners) onSwitch(wordOf<Word::Turn>(message), head.extra);
            return;
        case Word::RobotActs::action:
            if (isOwners) onRobotAction(wordOf<Word::RobotActs>(message).plan, head.extra);
            return;
        case Word::Loss::action:
            // The word doesn't name the shell, so the loss is tied to the one whose landing was
            // told last.
            return onDropHp({wordOf<Word::Loss>(message), shell_}, head.seat);
        case Word::Passed::action:
            if (isPassed(head.seat)) stopCountdown();
            return;
        default:
            replay(message);
    }
}

void Robot2vs2Battlefield::replay(const Message& message) {
    const Word::Head head = headOf(message);
    const int seat = head.seat;
    if (seat == ownSeat()) {
        if (head.action == Word::Landed::action) localController()->shotWasTold();
        return;  // all else is for the others
    }
    if (head.action == Message::PLAYER_DATA) {
        OtherCharacterCtrl* mate = otherAt(seat);
        const ActionRecords records = actionsFromValue(entry(*message.message, 1));
        // Records without a shot are played in any turn, those with one only in the shooter's own.
        if (mate && (seat == seat_ || !haveShot(records))) mate->addSetpData(records);
    } else if (head.action == Word::Landed::action) {
        const auto shell = wordOf<Word::Landed>(message);
        if (seat == seat_) {
            beginNow();
            if (shells_ == 0) shells_ = getCtrlBySiteID(seat)->power().shells();
            shell_ = shell.id;
        }
        BulletSlottingManager::instance().addBulletData({shell.x, shell.y}, shell.id, seat);
    } else if (tellsOwnFall(message)) {
        getCtrlBySiteID(seat)->fallOff();
    }
}

bool Robot2vs2Battlefield::isNextTurn(const Message& message) {
    const Word::Head head = headOf(message);
    return next_ && head.action == Word::Turn::action && head.seat == ownSeat() &&
           wordOf<Word::Turn>(message) == *next_;
}

// Nobody passes for another, or in a turn that isn't his.
bool Robot2vs2Battlefield::isPassed(int seat) {
    return seat == seat_ && !isRobot(seat) && (seat != ownSeat() || hasPassed_);
}

void Robot2vs2Battlefield::onSwitch(const Word::Turn& turn, int target) {
    CharacterCtrl* next = getCtrlBySiteID(turn.seat);
    auto* robot = dynamic_cast<RobotShowCtrl*>(next);
    if (robot) {
        CharacterCtrl* player = getCtrlBySiteID(target);
        // Before switchCtrl(), so that the robot has its target when its turn begins.
        robot->setAttackTarget(player ? player->character() : nullptr);
    }
    if (next) switchCtrl(next->siteID());
    if (!isOwner()) return;
    if (!next || next->isDie()) return changeShooter();  // since it was told
    // While a mate waits, its time passes in the background, too.
    if (isAwaited()) Timepiece::instance().addDelayCall(DELAY_OUT_TIME, this, &Robot2vs2Battlefield::changeShooter);
    // Placed after switchCtrl(), so that the new turn is the one remembered. changeShooter()
    // removes the delay call above but not this one, which the comparison keeps from ending a
    // later turn.
    after(DELAY_OUT_TIME / 1000.0, this, [this, now = this->turn()] {
        if (isTurn(now)) changeShooter();
    });
    if (robot) planRobot(*robot);
}

void Robot2vs2Battlefield::onRobotAction(const RobotPlan& plan, int seat) {
    // Reached at the mate's only; the owner starts his robot in planRobot().
    auto* robot = dynamic_cast<RobotShowCtrl*>(getCtrlBySiteID(seat));
    if (!robot || seat != seat_) return;  // its turn is over
    robot->offist = plan.offset;
    robot->addSetpData(plan.steps);
}

void Robot2vs2Battlefield::onDropHp(Wound loss, int seat) {
    // A word without the critical flag is ignored, as are those beyond 64 in a turn; switchCtrl()
    // sets the count back.
    if (!loss.critical || ++lossesTold_ > mostLosses) return;
    constexpr int mostHealth = 100000;
    loss.hp = std::clamp(loss.hp, 0, mostHealth);
    if (loss.attacker == ownSeat()) canOverturnPoker_ = true;
    losses_.push_back(loss);
    // That of a mate's shot waits until it has landed here too.
    if (seat != seat_ || isRobot(seat) || seat == ownSeat()) dropHPFunction();
}

// ---- end

FightEnd::Plan Robot2vs2Battlefield::planEnd() {
    FightEnd::Plan plan =
        planOf({MissionReport::teamFightPlayed, MissionReport::teamFightFought}, {MissionReport::teamFightWon});
    // planOf() prepares the plan; only the way out is set here.
    plan.leave = {this, [this] { backToRoom(); }};
    return plan;
}

}  // namespace solvane
