/*
 * Runs a duel of the local player against one robot as a loop of turns driven by this client.
 * switchCtrl() hands control over, and a finished shot, the pass button or the countdown calls it
 * again. playerHasTurn_ and switching_ hold the state of that loop, and every route into a new
 * turn is checked against them. Landed shells are turned into losses and summed for both sides,
 * and the first death stops the loop and sends the sums to the battle server. A rank fight
 * additionally makes its own game-over record here.
 */
#include "game/battlefield/robotbattlefield.h"

#include "game/battlefield/fighters.h"
#include "game/battlefield/hooks.h"
#include "game/data/playerdatalist.h"
#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "game/shell/mathhelper.h"
#include "game/shell/missionreport.h"
#include "game/ui/guidehooks.h"
#include "platform/text/textbox.h"

namespace solvane {
namespace {

constexpr int robotSeat = 2;
PlayerDataList& players() { return PlayerDataList::instance(); }

}  // namespace

// ---- start

void RobotBattlefield::startGame() {
    addSelf(bornPoint(MathHelper::randomWithinRange(0, 1)));
    const auto data = players().getRobotData();
    robotName_ = data->babyName;
    robotUid_ = data->uid;
    auto ant = addRobotAnt(scene(), *data, bornPoint(MathHelper::randomWithinRange(2, 3)));
    robot_ = make<RobotCharacterCtrl>(*this, ant, data->siteID, data->HP(), data->babyName);
    robot_->setAttackTarget(localController()->character());
    addFighter(*robot_, data->team);
    // playerHasTurn_ is still false here, so this first switch gives the opening turn to the
    // player. It comes after both ants have been added, because the turn needs their controllers.
    switchCtrl();
    showFirstDuelHint();
}

void RobotBattlefield::showFirstDuelHint() {
    if (_guideOptionsData().pos != "btRoom") return;
    // The guide moves on before the hint is built, so a later fight finds another value and shows
    // nothing.
    _guideOptionsData().pos = "mission";
    auto hint = make<Group>();
    hint->setTouchable(false);
    auto* back = hint->add(make<NineSlice>(Assets::sAsset().texture("tips_scale9"), Rect{26, 26, 20, 20}));
    back->setWidth(500);
    back->setHeight(90);
    hint->add(make<TextBox>(500, 90, LangManager::t("guide16"), 32))->setFit(TextBox::Fit::shrink);
    hint->setPosition(432, 339);
    add(hint);
    after(3, hint.get(), &Node::dispose);
}

// ---- turns

void RobotBattlefield::switchCtrl() {
    // Several things can end the same turn, such as the countdown and a shot that completes. The
    // first sets switching_, and the rest are dropped until the next turn has really begun;
    // otherwise one turn would be skipped.
    if (switching_ || gameOver_) return;
    switching_ = true;
    startCountdown(ROBOT_ROUND_TIME);
    const bool isPlayerNext = !playerHasTurn_;
    UILayer().updateRound(isPlayerNext ? ownSeat() : robotSeat);
    switchIn(1, {this, [this, isPlayerNext] {
                     if (isPlayerNext) return beginOwnTurn();
                     // Both flags change before the robot gets control, so whatever it completes
                     // from then on is counted to its own turn.
                     playerHasTurn_ = switching_ = false;
                     beginTurnOf(*robot_);
                 }});
}

void RobotBattlefield::ownTurnBegun() {
    // The player's flags change only here, after "go", not when the switch is planned. Until then
    // the pass button does nothing.
    playerHasTurn_ = true;
    switching_ = false;
}

void RobotBattlefield::onTimeOver() {
    // Control is taken away first, so the player can't act during the second before the robot's
    // turn.
    localController()->ctrlStart(false);
    switchCtrl();
}

void RobotBattlefield::onPassBtnHandle() {
    if (!playerHasTurn_ || switching_) return;
    GameWorld::onPassBtnHandle();
    switchCtrl();
}

void RobotBattlefield::actionCompleteHandle(int seat) {
    scene().cameraFocusCtrlByTouch(true);
    // A shot that outlived its turn ends no other.
    if ((seat == ownSeat()) == playerHasTurn_) switchCtrl();
}

// ---- what shots do

void RobotBattlefield::slottingCompleteSignalHandle(int, Landing& landing) {
    scene().blasted(false);
    if (landing.kind != Landing::blast) return;
    for (const HitRow& hit : landing.hits) {
        CharacterCtrl *shooter = getCtrlBySiteID(hit.shooter), *victim = getCtrlBySiteID(hit.victim);
        // A seat may have no ant any more, and a dead victim loses nothing further, so several
        // hits on one ant stop counting after its death.
        if (!shooter || !victim || victim->isDie()) continue;
        const int loss = hurt().dropHp(*shooter, *victim, hit.spill);
        // Only hits on the opponent enter the sums. If the player's shell costs himself 40 and the
        // robot 100, myhurt_ grows by 100, while the boxes of both are updated.
        if (hit.victim == robotSeat && hit.shooter == ownSeat()) {
            canOverturnPoker_ = true;
            myhurt_ += loss;
        }
        if (hit.victim == ownSeat() && hit.shooter == robotSeat) robothurt_ += loss;
        UILayer().updateCharHP(hit.victim, victim->hp());
    }
}

// ---- end

void RobotBattlefield::dieSignalHandle(int seat, const std::string&) {
    // One shell may kill both ants. The first death that is signalled decides the result, and
    // exchange() makes the second one return here.
    if (std::exchange(gameOver_, true)) return;
    stopCountdown();
    awaitServer();
    // The blow that killed is counted first.
    after(0, this, [this, lost = seat == ownSeat()] { reportEnd(lost); });
}

void RobotBattlefield::reportEnd(bool playerDied) {
    server().robotOver(playerDied, myhurt_, robothurt_);
    if (!FightKind::instance().isRankFight) return;
    fromBattle::GameOver record;
    // The bool becomes a number: 1 if the player died, 0 if the robot did.
    record.winner = playerDied;
    // The record goes through the same queue as words of the server and waits there, so the end is
    // not handled while another ant's action is still being shown.
    hear([this, record] { onGameOver(record); }, Waits::yes);
    server().sendRankFightWin(robotUid_, !playerDied, robotName_);
}

FightEnd::Plan RobotBattlefield::planEnd() {
    FightEnd::Plan plan = planOf({MissionReport::duelPlayed, MissionReport::duelFought}, {MissionReport::duelWon});
    plan.isOnlyClip = FightKind::instance().isRankFight;
    // isRankFight is copied into the callback, which runs after this method has returned and its
    // plan is gone.
    plan.leave = {this, [this, isRankFight = plan.isOnlyClip] {
                      if (isRankFight) {
                          raise("showRank");
                      } else {
                          backToRoom();
                      }
                  }};
    return plan;
}

}  // namespace solvane
