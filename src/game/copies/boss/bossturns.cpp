// Whose turn it is in a boss fight, and what it does.
#include <set>

#include "game/battle/othercharacterctrl.h"
#include "game/battlefield/fighters.h"
#include "game/battlefield/hud.h"
#include "game/copies/boss/bossworld.h"
#include "game/net/copyserver.h"

namespace solvane {

namespace {
constexpr int mostHits = 64;  // that one client tells in a turn: far more than its shells and monsters can land
}  // namespace

// ---- changes of turn

void BossWorld::onShooter(const fromCopy::Shooter& told) {
    currentSite_ = told.siteId;
    // Marks the seat as fresh for ctrlStart(), which runs a second later and uses the mark up.
    hasShooter_ = true;
    for (const Ref<CharacterCtrl>& other : otherCtrls()) other->ctrlStart(false);
    switchCtrl();
}

void BossWorld::onSwitchCtrl(const fromCopy::SwitchControl& told) {
    // Checked before the cast, so no other number gets into side_. MONSTERS_ACTING isn't accepted
    // from the server; monstersTurn() sets it.
    if (told.currentCtrl != PLAYERS && told.currentCtrl != MONSTERS_ANNOUNCED) return;
    side_ = static_cast<Side>(told.currentCtrl);
    if (side_ == PLAYERS) {
        monsters().stopTurn();
        // If the monsters' turn is cut short before the boss has struck, the server's damage is
        // still applied before the players go on.
        settleBossAttack();
    }
    switchCtrl();
    // For the players this message starts nobody by itself: ctrlStart() also needs a shooter. The
    // two messages may come in either order, since both end in switchCtrl() and this path leaves
    // hasShooter_ as it is.
    if (side_ == PLAYERS) return;
    // A shooter named before the monsters' turn is out of date and mustn't begin when the players
    // are next.
    hasShooter_ = false;
    isBossAttackDue_ = true;
    monstersAnnounced();
}

void BossWorld::switchCtrl() {
    expectTurn();
    stopOwnCtrl();
    // The limit of mayTellHit() and the single answer of onGiveUp() both count by turn, so they
    // start again here.
    hitsTold_.clear();
    hasPassed_ = false;
    // The boss comes with the first change of turn. flushBoss() raises lastSeat for each row of
    // the stage, which keeps it from being called again.
    if (lastSeat < firstBossSeat) flushBoss();
    switchIn(1, {this, &BossWorld::ctrlStart});
}

void BossWorld::ctrlStart() {
    if (side_ == MONSTERS_ANNOUNCED) return monstersTurn();
    // The exchange lets one shooter message begin one turn at most. During another side's turn the
    // mark isn't touched, because the first condition already returns.
    if (side_ != PLAYERS || !std::exchange(hasShooter_, false)) return;
    UILayer().updateRound(currentSite_);
    if (currentSite_ == ownSeat() && !localController()->isDie()) return beginOwnTurn();
    if (OtherCharacterCtrl* other = otherAt(currentSite_)) beginTurnOf(*other);
}

void BossWorld::monstersTurn() {
    UILayer().updateRound(firstBossSeat);
    // The seat comes from the last onBossAttack(). It may have no fighter any more, and then the
    // monsters get no common target.
    const CharacterCtrl* target = getCtrlBySiteID(dizzySite_);
    monsters().setAttackTarget(target ? target->character() : nullptr);
    for (const Ref<IMonsterCtrl>& monster : monsters().all()) {
        // A boss plays the skill the server has chosen, a melee monster looks for whoever is
        // nearest to it, and the rest keep the common target set above.
        if (auto* boss = dynamic_cast<BossCtrl*>(monster.get())) {
            boss->setAttackSkill(bossHitObject_.skill);
        } else if (target && monster->data().attack_type == MonsterData::melee) {
            monster->setAttackTarget(monster->findNearestTarget());
        }
    }
    // Set before the turn begins, because isShowing() from now on asks the monsters themselves
    // instead of the pending start.
    side_ = MONSTERS_ACTING;
    monsters().beginTurn({this, [] { CopyServer::instance().sendMonsterShow(); }});
}

// ---- the own turn

void BossWorld::myCtrlStartInit(bool started) {
    MonsterWorld::myCtrlStartInit(started);
    if (started) showTimer(true);
}

void BossWorld::showTimer(bool running) {
    running ? startCountdown(ownSeconds()) : stopCountdown();
    if (controls() && controls()->timer()) controls()->timer()->setVisible(running);
}

void BossWorld::stopOwnCtrl() {
    showTimer(false);
    if (localController()->isCtrl()) localController()->ctrlStart(false);
}

void BossWorld::onPassBtnHandle() {
    if (!isMyCtrl() || !isPlaced_ || !localController()->isCtrl()) return;
    MonsterWorld::onPassBtnHandle();
    // Passing ends the turn just as running out of time does, so the server gets the same message
    // for both.
    onTimeOver();
}

void BossWorld::onTimeOver() {
    stopOwnCtrl();
    CopyServer::instance().sendPlayerGiveUp();
}

void BossWorld::actionCompleteHandle(int seat) {
    if (OtherCharacterCtrl* other = otherAt(seat)) {
        // A mate's action is only replayed here, so his control is stopped and put down by hand
        // and the server hears that the replay is over; the own action is reported as done.
        other->ctrlStart(false);
        other->changeStatus(CharacterCtrl::DOWN);
        CopyServer::instance().sendOtherPlayerComplete();
    } else {
        CopyServer::instance().sendPlayerDone();
    }
    scene().cameraFocusCtrlByTouch(true);
}

void BossWorld::reportWeaponChange() { CopyServer::instance().sendChangeWeaponDone(); }

// ---- the turns of others

// When messages come in a bunch, actions arrive before their turn has begun, and its beginning would undo the props.
OtherCharacterCtrl* BossWorld::acting(int seat) {
    OtherCharacterCtrl* other = otherAt(seat);
    if (other && side_ == PLAYERS && seat == currentSite_) beginNow();
    return other;
}

void BossWorld::onMove(const fromCopy::Move& told) {
    OtherCharacterCtrl* other = otherAt(told.siteID);
    if (!other || !told.records) return;
    const ActionRecords steps = actionsFromValue(*told.records);
    // Only a shot brings the turn's start forward; mere steps are added without it.
    if (haveShot(steps)) acting(told.siteID);
    other->addSetpData(steps);
}

// Some servers tell the user, too. On his screen it has taken effect at once.
void BossWorld::onUseProp(const fromCopy::UseProp& told) {
    OtherCharacterCtrl* other = acting(told.siteID);
    // The mates are healed only if the replay has accepted the prop.
    if (other && other->replayProp(told.type)) healMates(told.siteID, told.type);
}

void BossWorld::healMates(int user, int prop) {
    if (prop != heal300) return;
    // A fresh ShotPower is used just to learn how much the prop heals. The loop leaves out the
    // user, the dead and the seats from firstBossSeat on.
    const int health = ShotPower().useProp(heal300);
    for (int seat = 0; seat < firstBossSeat; ++seat) {
        const CharacterCtrl* ant = getCtrlBySiteID(seat);
        if (ant && !ant->isDie() && seat != user) addHp(seat, health);
    }
}

void BossWorld::onChangeWeapon(const fromCopy::ChangeWeapon& told) {
    replayWeaponChange(scene(), {told.ret, told.uid, told.weaponArr});
}

void BossWorld::onGiveUp(const fromCopy::GiveUp& told) {
    if (OtherCharacterCtrl* other = otherAt(told.siteId)) other->ctrlStart(false);
    if (std::exchange(hasPassed_, true)) return;  // it is answered once a turn
    after(1, this, [] { CopyServer::instance().sendOtherPlayerComplete(); });
}

void BossWorld::onTimeout(const fromCopy::Timeout& told) {
    if (OtherCharacterCtrl* other = otherAt(told.siteId)) other->ctrlStart(false);
}

// ---- hits

void BossWorld::slottingCompleteSignalHandle(int seat, Landing& landing) {
    if (seat == ownSeat()) {
        // A shell that lands after the own turn is over is not told any more.
        if (isTurnOver()) return;
        // The places in a row are fixed: index 0 is the victim and index 7 the shooter, and
        // onBombPoint() reads them there again.
        std::vector<std::array<int, 8>> rows;
        for (const HitRow& hit : landing.hits)
            rows.push_back({hit.victim, hit.spill, 0, 0, 0, hit.x, hit.y, hit.shooter});
        CopyServer::instance().sendCannonball(landing.x, landing.y, landing.id, std::move(rows));
    } else if (landing.kind == Landing::blast) {
        scene().blasted();  // the base does it for the own shells
    }
}

// The seat is checked first, so a sender without a fighter gets no entry in the count. The 64th
// message of a seat still passes, the 65th is dropped until switchCtrl() clears the counts; shells
// and monsters' hits share them.
bool BossWorld::mayTellHit(int seat) { return getCtrlBySiteID(seat) && ++hitsTold_[seat] <= mostHits; }

void BossWorld::onBombPoint(const fromCopy::BombPoint& told) {
    if (isOver() || !mayTellHit(told.senderSiteID)) return;
    std::set<int> struck;  // a shell hurts nobody twice
    for (const auto& hit : told.hitArr) {
        // The first row for a victim counts: rows for seats 2, 2 and 5 hurt seat 2 once, with the
        // first row's loss, and seat 5 once.
        if (struck.insert(hit.sent[0]).second)
            dropHp(combatantAt(hit.sent[7]), hit.sent[0], hit.dropHp, hit.isPow != 0);
    }
    bossWasHit();
}

void BossWorld::dropHp(ICharacterCtrl* attacker, int seat, int loss, bool critical) {
    ICharacterCtrl* victim = combatantAt(seat);
    // Leaves out empty seats and fighters already dead, who would otherwise be hit again, and a
    // negative loss, which is no damage.
    if (!victim || victim->hp() <= 0 || loss < 0) return;
    hurt().dropHpByServer(attacker, victim, loss, critical);
    UILayer().updateCharHP(seat, victim->hp());
}

void BossWorld::onBossAttack(const fromCopy::BossAttack& told) {
    // Only stored here; hitTarget() or hitAll() takes the damage from it when the attack is
    // settled.
    bossHitObject_ = told;
    dizzySite_ = told.siteId;
}

void BossWorld::settleBossAttack() {
    // Called when the boss strikes, when the players' turn comes and when the fight ends;
    // whichever is first uses the flag up, so one announced attack hurts once. The flag is cleared
    // even if the boss is dead.
    if (std::exchange(isBossAttackDue_, false) && bossCtrl && !bossCtrl->isDie()) bossAttackHandle(*bossCtrl);
}

void BossWorld::hitTarget(BossCtrl& boss) {
    dropHp(&boss, dizzySite_, bossHitObject_.dropHp, bossHitObject_.isPow != 0);
}

void BossWorld::hitAll(BossCtrl& boss) {
    for (const auto& hit : bossHitObject_.playerHitArr) dropHp(&boss, hit.siteId, hit.dropHp, hit.isPow != 0);
}

// What a summoned monster does to another ant, that ant's client tells; only a palsy is seen by all. Nobody waits for
// who is behind: his ant has been spared.
void BossWorld::monsterAttackHandle(const std::string& kind, IMonsterCtrl& attacker) {
    // For a boss the animation only sets the moment; the damage is the one the server has told.
    if (dynamic_cast<BossCtrl*>(&attacker)) return settleBossAttack();
    const ICharacterCtrl* victim = attacker.victim();
    if (victim && ((victim->isLocal() && !isBehind()) || kind == MonsterCtrl::ATTACK_PALSY))
        MonsterWorld::monsterAttackHandle(kind, attacker);
}

void BossWorld::onMonsterAttack(const fromCopy::MonsterAttack& told) {
    // The own ant has already been hurt by the monster on this screen, so an echo of that hit must
    // not count twice.
    if (told.siteId == ownSeat() || !mayTellHit(told.siteId)) return;
    dropHp(combatantAt(told.attackSite), told.siteId, told.dropHp, told.isPow != 0);
}

}  // namespace solvane
