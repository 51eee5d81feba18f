/*
 * Runs a fight between players from what the server tells and what is shown here. `startGame()`
 * places the fighters and binds the messages, and `onSetSender()` opens each turn. Own landings
 * are reported to the server, and the losses it answers with are booked at once. Losses from other
 * players' shells wait in `impacts_` until the shell lands here, the shooter's action completes or
 * the next turn begins. `fallen_` remembers who fell off the map here until the server confirms it
 * or its data keeps saying otherwise.
 */
#include "game/battlefield/battlefield.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <set>

#include "game/battle/battleviews.h"
#include "game/battle/bullet.h"
#include "game/battle/othercharacterctrl.h"
#include "game/battlefield/fighters.h"
#include "game/battlefield/hooks.h"
#include "game/data/playerdatalist.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/shell/missionreport.h"
#include "game/shell/randomnum.h"
#include "game/shell/staticstring.h"

namespace solvane {
namespace {

constexpr double beforeReplay = 1.5;
PlayerDataList& players() { return PlayerDataList::instance(); }

}  // namespace

// ---- start

void Battlefield::startGame() {
    // All clients draw alike, also for seats that are empty.
    const int count = static_cast<int>(players().bornPoint.size()), half = count / 2;
    Point born[4];
    // Seats 0 and 1 draw from the first half of the points, 2 and 3 from the second. With 8 points
    // the bounds are 0 to 3 and 4 to 7. The `std::max` calls keep the bounds in order when there
    // are fewer than two points.
    for (int seat = 0; seat < 4; ++seat) {
        born[seat] = bornPoint(seat < 2 ? RandomNum::myrand(0, std::max(0, half - 1))
                                        : RandomNum::myrand(half, std::max(half, count - 1)));
    }
    downStart = false;  // each ant says itself when it has come to rest
    addSelf(born[ownSeat() & 3]);
    UILayer().setBombValue(0);
    localController()->downOkSignal.add(this, "rest", [this] { onRest(); });
    const auto list = players().list();
    for (const auto& player : list) {
        if (player.get() == &players().selfData()) continue;
        OtherCharacterCtrl& other = addPeer(*player, born[player->siteID & 3]);
        other.ctrlCompeleteSignal.add(this, "fires", [this] { stopCountdown(); });
    }
    // The handlers look fighters up by seat or uid, so everybody is added before the messages are
    // bound.
    bindNet();
    PeerWorld::startGame();
}

void Battlefield::bindNet() {
    server().onSetSender(heard(&Battlefield::onSetSender, Waits::turn));
    server().onBombPoint(heard(&Battlefield::onBombPoint));
    server().otherMove(heard(&Battlefield::onMove));
    // The message names a uid, but the handler works with seats. The seat is looked up on arrival,
    // and the fall itself is handed to `hear()` with its own condition for waiting.
    server().onAntDropDead({this, [this](const fromBattle::DropDead& who) {
                                const CharacterCtrl* ant = fighterOf(scene(), who.uid);
                                if (!ant) return;
                                const int seat = ant->siteID();
                                hear([this, seat] { onAntDropDead(seat); }, untilItFalls(seat));
                            }});
    server().onPlayerLeave(heard(&Battlefield::onPlayerLeave, Waits::yes));
    server().syncAnger({this, [this](const fromBattle::Anger& anger) { UILayer().setBombValue(anger.value); }});
}

void Battlefield::onRest() {
    localController()->sendMoveToServer();
    // The position goes out at every rest, the landing only at the first.
    if (!std::exchange(hasLanded_, true)) server().sendLand();
}

// ---- turns

void Battlefield::onSetSender(const fromBattle::SetSender& turn) {
    if (gameOver_) return;
    // Losses of the past turn must be booked before the new one starts, or they would be taken for
    // impacts of the new turn.
    dropWaitingHp();  // of shells that never landed here
    raiseTheFallen(turn);
    impactsTold_ = 0;
    beginTurn(turn.siteID, beforeReplay);
    stopCountdown();  // it shows the turn's time, which runs once there is control
    if (isMyCtrl()) beginNow();
}

void Battlefield::turnBegun() {
    // For the own turn the countdown starts in `myCtrlStartInit()`, when control is really given.
    if (!isMyCtrl()) startCountdown(ROBOT_ROUND_TIME);
    PeerWorld::turnBegun();
}

// Whoever has fallen off the map says so to the server. A changed client may not: then its ant lies at the edge, where
// it can be hit.
void Battlefield::raiseTheFallen(const fromBattle::SetSender& turn) {
    constexpr int patience = 2;  // turns
    for (const auto& site : turn.siteData) {
        const auto fallen = fallen_.find(site.siteID);
        // An ant that fell in turn 5 is left alone in turns 5 and 6. From turn 7 on it is raised,
        // provided the server still gives it health.
        if (fallen == fallen_.end() || site.hp <= 0 || this->turn() < fallen->second + patience) continue;
        // The entry goes even if `otherAt()` finds nobody for the seat, so it is not examined
        // again.
        fallen_.erase(fallen);
        if (OtherCharacterCtrl* other = otherAt(site.siteID)) {
            other->setHp(site.hp);
            listenTo(*other);
        }
    }
}

void Battlefield::onMove(const fromBattle::Move& move) {
    if (!move.records) return;
    const ActionRecords records = actionsFromValue(*move.records);
    // Records with a shot count only from the seat on turn and go to the fighter that `acting()`
    // gives. Mere movement is taken from any other seat at any time.
    const bool fires = haveShot(records);
    if (fires && move.siteID != seat_) return;  // too late: its own client takes it back
    OtherCharacterCtrl* other = fires ? acting(move.siteID) : otherAt(move.siteID);
    if (other) other->addSetpData(records);
}

void Battlefield::myCtrlStartInit(bool started) {
    // Read before the base call and written back after it, so the gauge keeps its value whatever
    // the base does to it.
    const int anger = UILayer().bombValue();
    GameWorld::myCtrlStartInit(started);
    UILayer().setBombValue(anger);  // the server keeps it
    if (started) startCountdown(ROBOT_ROUND_TIME);
}

void Battlefield::onPassBtnHandle() {
    if (!isMyCtrl()) return;
    server().giveUp();
    stopCountdown();
    // Passing also ends the turn like running out of time: control is taken away and the overtime
    // message follows `giveUp()`. This has to come while `isMyCtrl()` still holds, since
    // `onTimeOver()` checks it again.
    onTimeOver();
}

void Battlefield::onTimeOver() {
    if (!isMyCtrl()) return;
    localController()->ctrlStart(false);
    server().sendOvertime();
}

void Battlefield::actionCompleteHandle(int) {
    // Losses whose shell was never seen to land are booked before the action is reported complete.
    dropWaitingHp();
    server().sendComplete();
    scene().cameraFocusCtrlByTouch(true);
}

// ---- what shots do

void Battlefield::slottingCompleteSignalHandle(int seat, Landing& landing) {
    // A foreign shell that lands releases the losses waiting under its id. An own shell is
    // reported instead, and only while the turn lasts; its losses come back through
    // `onBombPoint()`.
    if (seat != ownSeat()) {
        dropWaitingHp(landing.id);
    } else if (!isTurnOver()) {
        tellLanding(landing);
    }
    if (landing.kind == Landing::blast) scene().blasted();
}

void Battlefield::tellLanding(const Landing& landing) {
    std::vector<std::array<int, 7>> rows;
    for (const HitRow& hit : landing.hits) {
        // The victim stands first in the row, the spill second and the place of the hit last. In
        // the server's answer `dropHp()` reads the seat from index 0 and the loss from index 1.
        rows.push_back({hit.victim, hit.spill, 0, 0, 0, hit.x, hit.y});
    }
    server().sendCannonball(landing.x, landing.y, landing.id, std::move(rows));
}

void Battlefield::onBombPoint(const fromBattle::BombPoint& impact) {
    if (impact.senderSiteID != ownSeat()) {
        acting(impact.senderSiteID);
        // Impacts beyond `mostShells` in one turn are ignored: neither their shell nor their
        // losses are taken over. `onSetSender()` sets the count back.
        if (++impactsTold_ > BulletSlottingManager::mostShells) return;
        // Stored before the point is passed on, so the losses are already there when the landing
        // is signalled.
        impacts_.push_back(impact);
        const Point at{double(impact.point_x), double(impact.point_y)};
        BulletSlottingManager::instance().addBulletData(at, impact.bullet, impact.senderSiteID);
        if (!isShowing()) dropWaitingHp();  // it has landed here before
        return;
    }
    localController()->landLate({double(impact.point_x), double(impact.point_y)});
    localController()->shotWasTold();
    // One hit on any seat but the own is enough, and later misses do not take it back.
    for (const auto& hit : impact.hitArr) canOverturnPoker_ = canOverturnPoker_ || hit[0] != ownSeat();
    dropHp(impact);
}

void Battlefield::dropWaitingHp(std::optional<int> bullet) {
    // `std::erase_if` asks once for each entry, so a loss is booked exactly once and leaves the
    // list in the same step. Without a bullet number every entry is due.
    std::erase_if(impacts_, [&](const fromBattle::BombPoint& impact) {
        const bool isDue = !bullet || impact.bullet == *bullet;
        if (isDue) dropHp(impact);
        return isDue;
    });
}

void Battlefield::dropHp(const fromBattle::BombPoint& impact) {
    std::set<int> struck;  // a shell hurts nobody twice
    for (const auto& hit : impact.hitArr) {
        const int seat = hit[0], loss = hit[1];
        CharacterCtrl* victim = getCtrlBySiteID(seat);
        if (!victim || victim->isDie() || !struck.insert(seat).second) continue;
        const Point at{victim->character()->x() + 30, victim->character()->y() - AntBody::charHeight};
        // With 20 health and a loss of 30, a player hit by his own shell is left with 1, while one
        // hit by somebody else gets −10. The number shown is 30 in both cases.
        const bool isSpared = seat == impact.senderSiteID && victim->hp() <= loss;  // nobody kills himself
        victim->setHp(isSpared ? 1 : victim->hp() - loss);
        UILayer().updateCharHP(seat, victim->hp());
        if (Ref<Node> number = BattleViews::instance().makeHpNumber(at, loss, false)) {
            number->setScale(0.8);
            scene().getGameLayer().add(number);
        }
    }
}

void Battlefield::dieSignalHandle(int seat, const std::string& how) {
    // Other ways to die need no message from here; only a fall is noticed by the clients
    // themselves.
    if (how != "drop") return;
    // `raiseTheFallen()` counts its patience from this turn.
    fallen_[seat] = turn();
    if (seat == ownSeat()) server().sendDeductionHP();
    server().sendComplete();
}

// ---- players

void Battlefield::onAntDropDead(int seat) {
    if (OtherCharacterCtrl* other = otherAt(seat)) {
        other->fallOff();
        fallen_.erase(seat);  // now it is certain
    }
}

void Battlefield::onPlayerLeave(const fromBattle::PlayerLeaves& gone) {
    auto player = players().getDataByUID(gone.uid);
    if (!player) return;
    // If the own player is the one who left, the connection is closed and the hall shown.
    // `playerLeft()` is for the others.
    if (player.get() == &players().selfData()) {
        server().close();
        Navigator::instance().show("HALL");
        toastByLang("kickedOut");
        return;
    }
    playerLeft(player->siteID);
}

// ---- end

FightEnd::Plan Battlefield::planEnd() {
    const bool isMatched = players().fightMode == StaticString::FIGHT_MODE_RANDOM, isTeam = players().pk_type == 1;
    // Stays empty outside random matches, so a victory there adds no report, while the two for
    // playing are passed in any case.
    std::vector<int> ofVictory;
    if (isMatched) ofVictory = {isTeam ? MissionReport::teamFightWon : MissionReport::duelWon};
    FightEnd::Plan plan = planOf({MissionReport::duelPlayed, MissionReport::duelFought}, ofVictory);
    plan.leave = {this, [] {
                      server().overFlop();
                      Navigator::instance().show("BTROOM");
                  }};
    return plan;
}

}  // namespace solvane
