/*
 * Plays the fight as the copy server directs it. The stored event chooses map and boss; when both
 * fighters stand and the receivers are set, a first report tells the server that the client is
 * ready. Each switch message then brings the boss's hp up to date and, after a pause, opens a
 * turn, whose end is reported by endTurn. Landings are sent out and their losses come back, while
 * the loss by the boss's blow comes ahead and waits in `comingLoss_` until the blow is seen. The
 * first end sets `isDecided_`, after which switches, shot results and blows are ignored.
 */
#include "game/union/boss/unionbossfightworld.h"

#include "game/battle/sounds.h"
#include "game/battlefield/hud.h"
#include "game/data/playerdatalist.h"
#include "game/net/copyserver.h"
#include "game/net/servermanager.h"
#include "game/shell/lang.h"
#include "game/ui/texttip.h"
#include "game/union/boss/unionbossevent.h"
#include "game/union/unionmanager.h"
#include "platform/base/log.h"
#include "platform/base/numbers.h"

namespace solvane {

namespace {

constexpr int usualMap = 210, turnSeconds = 35, bossSkills = 3;
constexpr double readyDelay = 0.5, switchPause = 2;  // s
constexpr Point antStart{400, 200}, bossStart{1100, 500};

}  // namespace

// ---- start

void UnionBossFightWorld::initialize() {
    event_ = UnionBossEvent::instance().data;
    // Without known data the fight falls back on the scorpion and, as long as no map is given, on
    // the usual one.
    if (event_.flag == 0) event_.bossType = Species::scorpion;
    const int map = event_.mapId > 0 ? event_.mapId : usualMap;
    load({.files = {.skeletons = {UnionBossEvent::skeleton}, .map = map}, .back = "SHOW_UINON"});
}

void UnionBossFightWorld::init() {
    PlayerDataList::instance().setSelfSite(0, 0);  // the last room may have left the boss's seat behind
    MonsterWorld::init();
}

void UnionBossFightWorld::startGame() {
    addSelfToWorld(antStart);
    localController()->setServer(&fightServer_);
    // The receivers use `boss_` without a check, so listen() may only follow once the boss stands.
    // Without one the world leaves at once by "complete".
    if (!placeBoss()) {
        logLine(LogLevel::error, "UnionBossFightWorld", "no boss of type " + std::to_string(event_.bossType));
        TextTip::instance().showByLang("netSafetyError");
        raise(Event::complete);
        return;
    }
    if (controls()) controls()->hideVersus();
    listen();
    // Sent directly and not by endTurn, which would stay silent here because no turn is open yet.
    switchIn(readyDelay, {this, [] { CopyServer::instance().sendUnionFightActionComplete(); }});
}

// Here the countdown runs on while the shell flies.
void UnionBossFightWorld::selfAdded(SelfCharacterCtrl& self) { listenTo(self); }

// Only a scorpion is ever spawned. A missing role or another type leaves `boss_` empty, and the
// result is false.
bool UnionBossFightWorld::placeBoss() {
    const CopyMonsterRole* role = CopyMonsterRoleList::instance().getRoleBySpieceType(event_.bossType);
    if (role && role->spiece_type == Species::scorpion)
        boss_ = monsters().spawnBoss(MonsterData(*role), bossSeat, bossStart);
    if (!boss_) return false;
    // Others may have hurt the boss before; at 0 or less it keeps the hp it was spawned with.
    if (event_.bossHp > 0) boss_->setHp(event_.bossHp);
    boss_->faceTarget();
    scene().camera().swapFocus(&boss_->monster());
    return true;
}

void UnionBossFightWorld::listen() {
    CopyServer::instance().onUnionFightSwitch({this, &UnionBossFightWorld::onSwitch});
    CopyServer::instance().onUnionFightBombPoint({this, &UnionBossFightWorld::onShotResult});
    CopyServer::instance().onUnionFightBossAttack({this, &UnionBossFightWorld::onBossAttack});
    CopyServer::instance().onUnionFightDevoteMsg({this, &UnionBossFightWorld::onDevote});
    CopyServer::instance().onUnionFightTimeOut(
        {this, [this](const fromCopy::UnionFightTimeOver&) { endIn(0, false); }});
    CopyServer::instance().onUnionFightBossDead({this, [this](const fromCopy::UnionFightBossDead&) { onBossDead(); }});
    // Ends the hold() that the entry dialog made in onStart. It comes last, so that a message held
    // back until now finds its receiver.
    CopyServer::instance().release();
}

// The entry dialog left the connection open for the fight, so it is given up here.
void UnionBossFightWorld::dispose() {
    if (disposed()) return;
    MonsterWorld::dispose();
    ServerManager::instance().giveUpCopy();
}

// ---- turns

void UnionBossFightWorld::onSwitch(const fromCopy::UnionFightSwitch& told) {
    if (isDecided_) return;
    isMyTurn_ = told.ctrl == 0;
    // Closes a turn that is still open without a report, so that a late endTurn during the pause
    // can't be taken for the end of the new one.
    isTurnOpen_ = false;
    monsters().stopTurn();

    const int hp = std::max(told.bossHp, 0);
    // If 500 hp are shown and 420 are told, a loss of 80 is played. The setHp that follows makes
    // the server's number hold in each case, also when it is higher than the one shown.
    if (hp < boss_->hp()) hurtBoss(boss_->hp() - hp, false, 1);  // what others have done meanwhile
    boss_->setHp(hp);
    showBossHp(told.bossHp);

    if (!isMyTurn_) {
        localController()->ctrlStart(false);
        stopCountdown();
    }
    switchIn(switchPause, {this, &UnionBossFightWorld::beginTurn});
}

void UnionBossFightWorld::beginTurn() {
    isTurnOpen_ = true;
    startCountdown(turnSeconds);
    if (isMyTurn_) return beginOwnTurn();
    monsters().setAttackTarget(localController()->character());
    // Picks a skill from 0 to 2: a random 0.7 gives 2.1, which is cut to 2.
    boss_->setAttackSkill(cutToInt(Random::instance().next() * bossSkills));
    monsters().beginTurn({this, &UnionBossFightWorld::endTurn});
}

// The pass button, the countdown, a finished shot and the boss's finished turn all lead here. The
// exchange lets only the first of them report.
void UnionBossFightWorld::endTurn() {
    if (std::exchange(isTurnOpen_, false)) CopyServer::instance().sendUnionFightActionComplete();
}

void UnionBossFightWorld::onPassBtnHandle() {
    if (!isMyCtrl() || !localController()->isCtrl()) return;
    MonsterWorld::onPassBtnHandle();
    stopCountdown();
    endTurn();
}

// The countdown runs in the boss's turns too, so this also ends a turn in which the boss hasn't
// finished.
void UnionBossFightWorld::onTimeOver() {
    localController()->ctrlStart(false);
    endTurn();
}

// A shot that has outlasted its turn doesn't end the boss's.
void UnionBossFightWorld::actionCompleteHandle(int) {
    scene().cameraFocusCtrlByTouch(true);
    if (isMyCtrl()) endTurn();
}

void UnionBossFightWorld::reportWeaponChange() { CopyServer::instance().sendUnionFightChangeWeaponDone(); }

// ---- losses and gains

void UnionBossFightWorld::slottingCompleteSignalHandle(int, Landing& landing) {
    // No loss is worked out here; the server answers with one, which onShotResult shows.
    CopyServer::instance().sendUnionFightBombPoint(landing.x, landing.y, landing.id);
}

void UnionBossFightWorld::onShotResult(const fromCopy::UnionFightBombPoint& result) {
    if (isDecided_) return;
    if (result.lossHp > 0) hurtBoss(result.lossHp, result.isPow != 0, 0.5);
    showBossHp(result.currentHp);
}

void UnionBossFightWorld::hurtBoss(int loss, bool critical, double scale) {
    if (boss_->isDie()) return;
    const Point view = boss_->monster().position() + Point{30, -200};
    hurt().dropHpByCharAndSetHPView(*boss_, loss, critical, scale, view);
}

void UnionBossFightWorld::onBossAttack(const fromCopy::UnionFightBossAttack& attack) {
    // When the server says that the ant has nothing left, all its local hp go, even if the counts
    // differ: with 120 hp here and a told loss of 90, the blow takes 120.
    comingLoss_ = attack.currentHp == 0 ? localController()->hp() : attack.lossHp;
}

void UnionBossFightWorld::monsterAttackHandle(const std::string&, IMonsterCtrl& attacker) {
    if (isDecided_) return;
    localController()->playCry();
    // The loss is taken out as it is used, so a further blow without a new message costs nothing.
    if (const int loss = std::exchange(comingLoss_, 0); loss > 0)
        hurt().dropHpByServer(&attacker, localController(), loss);
}

void UnionBossFightWorld::onDevote(const fromCopy::UnionFightDevote& gain) {
    // Booked first, because the tip is filled with the contribution read afterwards and not with
    // the gain.
    changeContribution(gain.devote);
    TextTip::instance().show(LangManager::t("unionFightAddDevote", {myContribution()}));
}

// ---- end

void UnionBossFightWorld::onBossDead() {
    showBossHp(0);
    boss_->setHp(0);  // somebody else may have dealt the last blow
    endIn(2, true);
}

void UnionBossFightWorld::endIn(double seconds, bool win) {
    // If the ant dies during the 2 seconds after the boss's death, that second end is dropped and
    // the win stands.
    if (std::exchange(isDecided_, true)) return;
    CopyServer::instance().wayBack = "";  // nothing is missed when its server leaves now
    isTurnOpen_ = false;
    if (seconds == 0) return gameOver(win);
    localController()->ctrlStart(false);
    stopCountdown();
    switchIn(seconds, {this, [this, win] { gameOver(win); }});
}

void UnionBossFightWorld::ended(bool win) {
    if (win) after(beforeClip, this, [] { battleSound("sound 27"); });
}

}  // namespace solvane
