/*
 * Runs a boss fight that a team plays together, each client showing it by itself and matching it
 * with the others through CopyServer. Loading comes first, with its progress told to the mates;
 * then startGame() asks for the places of birth, and addPlayer() sets up the ants and lets in the
 * messages held back until then. isPlaced_ marks that moment, and exits, deaths and failures are
 * treated differently before and after it. Turns change side_ and the verdict goes to BossEnd,
 * which may reopen the fight after a loss.
 */
#include "game/copies/boss/bossworld.h"

#include <algorithm>

#include "game/battle/othercharacterctrl.h"
#include "game/battlefield/fighters.h"
#include "game/battlefield/hud.h"
#include "game/copies/copygametips.h"
#include "game/copies/copymodeoptions.h"
#include "game/data/pendingchanges.h"
#include "game/data/playerdatalist.h"
#include "game/net/copyserver.h"
#include "game/net/gameserver.h"
#include "game/shell/eventcenter.h"
#include "game/shell/reply.h"
#include "game/ui/screenfiles.h"
#include "game/ui/texttip.h"
#include "platform/base/log.h"

namespace solvane {

namespace {
constexpr int ownTeam = 0, wholeLoad = 4;  // files are counted in quarters
PlayerDataList& players() { return PlayerDataList::instance(); }
}  // namespace

void BossWorld::dispose() {
    if (disposed()) return;
    if (!isPlaced_) CopyServer::instance().leaveRoom();  // files or server have failed: the others mustn't wait
    MonsterWorld::dispose();
}

// ---- start

void BossWorld::loadAssets(FileList files, const char* music, const char* bossImage) {
    copyData = CopyList::instance().currentCopyData;
    bossImagePath_ = bossImage;
    bindServer();
    CopyServer::instance().sendMapProgress(0);
    ScreenFiles::progress().add(this, "progress", [this](double share) {
        // Each report raises the threshold by a quarter, so the many small steps of loading lead
        // to only a few messages.
        if (hasStarted() || share < nextReport_ || share == 1) return;  // the end is reported by loaded()
        CopyServer::instance().sendMapProgress(share);
        nextReport_ += 0.25;
    });
    files.map = copyData->mapid;
    files.atlases.push_back(CopyGameTips::atlas);
    load({std::move(files), music, "TEAMLIST"});
}

void BossWorld::loaded() {
    CopyServer& server = CopyServer::instance();
    server.sendMapProgress(1);
    server.sendMapComplete();
    server.onBossFightPlay({this, [this] { begin(); }});
    awaitServer();
}

void BossWorld::onMapProgress(const fromCopy::MapProgress& told) {
    // Whole quarters, rounded down: 60 percent gives 2, 99 gives 3, and only 100 gives the 4 that
    // counts as ready.
    const int quarters = std::clamp(told.percent, 0, 100) * wholeLoad / 100;
    // A report that brings nothing new also doesn't prolong the wait below.
    if (isPlaced_ || told.siteID == ownSeat() || quarters <= loaded_[told.siteID]) return;  // he gets no farther
    loaded_[told.siteID] = quarters;
    // Still 0 while this client is loading itself; the wait begins in loaded().
    if (patience_ != 0) awaitServer();
}

void BossWorld::awaitServer() {
    constexpr double forLoaders = 90;  // s; servers wait a minute for the slowest
    const auto ready = std::ranges::count(loaded_, wholeLoad, [](const auto& load) { return load.second; });
    // The 1 is this client, which has no entry in loaded_: in a team of three, two mates with 4
    // quarters make 3 of 3.
    const bool isReady = static_cast<std::size_t>(ready) + 1 >= players().list().size();
    // Each call replaces the running wait, so a mate who is still making progress gets the full
    // time again.
    FrameClock::instance().cancel(patience_);
    patience_ = after(isReady ? patienceMilliseconds / 1000.0 : forLoaders, this, &BossWorld::lineIsSilent);
}

void BossWorld::lineIsSilent() {
    if (isPlaced_) CopyServer::instance().leaveRoom();  // else dispose() does
    PendingChanges::instance().markStale(Holding::belongings);
    TextTip::instance().showByLang("connectFail");
    Navigator::instance().show("TEAMLIST");
}

void BossWorld::bindServer() {
    listenLater();  // a client that is slower than the others hears of the fight before its ants stand
    CopyServer& server = CopyServer::instance();
    server.onRecvShooter(heard(&BossWorld::onShooter, Waits::turn));
    server.onSwitchCtrl(heard(&BossWorld::onSwitchCtrl, Waits::turn));
    server.onPlayerMove(heard(&BossWorld::onMove));
    server.onBindUseProp(heard(&BossWorld::onUseProp));
    server.onChangeWeaponDone(heard(&BossWorld::onChangeWeapon));
    server.onCannonballBomb(heard(&BossWorld::onBombPoint));
    server.onPlayerGiverUp(heard(&BossWorld::onGiveUp));
    server.onPlayerTimeout(heard(&BossWorld::onTimeout));
    // Before the ants stand there is no fall to wait for; afterwards the death is held until the
    // ant has come down on this screen, too.
    server.onPlayerDead({this, [this](const fromCopy::Dead& told) {
                             hear([this, told] { onDead(told); }, isPlaced_ ? untilItFalls(told.siteId) : Waits::no);
                         }});
    server.playerRelivePublic(heard(&BossWorld::onOtherRelives));
    server.onBossAttack(heard(&BossWorld::onBossAttack));
    server.monsterShootAttack(heard(&BossWorld::onMonstersTarget));
    server.onMonsterAttack(heard(&BossWorld::onMonsterAttack));
    server.onRecvMonsterCount(heard(&BossWorld::onMonsterCount));
    server.onGameOver(heard(&BossWorld::onGameOver, Waits::yes));
    server.onLuckyDraw(heard(&BossWorld::onLuckyDraw));
    // This message and the two exits below don't go through heard(), because they matter while the
    // files are still loading and the rest is held back.
    server.onMapProgress({this, &BossWorld::onMapProgress});
    server.onPlayerExitCopyGame({this, &BossWorld::onPlayerExit<fromCopy::PlayerExits>});
    server.otherLeaveRoom({this, &BossWorld::onPlayerExit<fromCopy::LeaveRoom>});
}

void BossWorld::startGame() {
    showTimer(false);
    showPortrait(bossImagePath_);
    if (BtUILayer* hud = controls()) {
        hud->useTeamBoxes();
        hud->aboutMeSignal.add(this, [this, hud](int seat) {
            if (const Ref<PlayerData> player = players().getDataBySiteID(seat)) profile_.show(*hud, player->uid, false);
        });
    }
    // This client tells what monsters do to ants on its own screen; the mates' clients apply it in
    // onMonsterAttack().
    hurt().monsterAttack.add(this, "report", [](int monster, int ant, int loss, bool critical) {
        CopyServer::instance().sendMonsterAttack(monster, ant, loss, critical);
    });
    // The own counterpart of onUseProp(): there a mate's prop heals the others, here the own one
    // does.
    EventCenter::GameEvent().add(GameEvent::USE_SKILL_COMPLETE, this, "mates", [this](const Notice& notice) {
        if (const auto* used = notice.as<SkillUsed>()) healMates(ownSeat(), used->id);
    });
    CopyServer::instance().getBornPointFromServer({this, &BossWorld::addPlayer});
    end_.start();
}

void BossWorld::flushBoss() {
    for (const CopyMonster& row : copyData->monsterList) {
        // The seat is used up even if the role is unknown, so the later monsters keep the seats
        // that follow from their place in the list.
        const int seat = ++lastSeat;
        const CopyMonsterRole* role = CopyMonsterRoleList::instance().getRoleById(row.roleid);
        if (!role) {
            logLine(LogLevel::error, "BossWorld", "no role " + std::to_string(row.roleid));
            continue;
        }
        MonsterData data(*role);
        data.isfly = true;
        // With several bosses, bossCtrl is the last one that could be spawned.
        if (const Ref<BossCtrl> boss = monsters().spawnBoss(data, seat, bossSpot())) bossCtrl = boss;
    }
    if (bossCtrl) scene().camera().swapFocus(&bossCtrl->monster(), 20);
    showLeftNumText();
}

void BossWorld::showLeftNumText() {
    const int map = copyData->mapid;
    MonsterWorld::showLeftNumText(map == 202 ? "lastCount" : map == 1002 ? "robotSelf" : "leftMonster", allMonsters_);
}

Point BossWorld::onMap(int x, int y) {
    const Terrain& map = scene().terrain();
    // Points from outside are pulled to the nearest edge: an x of -5 becomes 0, one beyond the
    // width becomes the width.
    return {double(std::clamp(x, 0, map.width())), double(std::clamp(y, 0, map.height()))};
}

bool BossWorld::isShowing() {
    // Once the monsters act they are asked directly; while they are only announced, the pending
    // start of their turn counts. On the players' side neither does.
    const bool isMonstersTurn =
        side_ == MONSTERS_ACTING ? monsters().isActing() : side_ == MONSTERS_ANNOUNCED && isTurnPending();
    return isMonstersTurn || monsters().isFalling() || MonsterWorld::isShowing();
}

// ---- ants

int BossWorld::fullHealth(int seat) {
    // A seat outside the team and a negative entry both give 0, which addOther() takes to mean
    // that nobody fights there.
    return seat >= 0 && seat < teamSeats
               ? std::max(0, _copyModeOptionsData().playerInfoArr[static_cast<std::size_t>(seat)])
               : 0;
}

void BossWorld::addPlayer(const fromCopy::BornPoints& reply) {
    auto bornPoint = [&](int seat) {
        // A seat without a point in the reply gets a fixed place, which is kept on the map as
        // well.
        if (seat < 0 || seat >= std::ssize(reply.points)) return onMap(700, 700);
        const auto [x, y] = reply.points[static_cast<std::size_t>(seat)];
        return onMap(x, y);
    };
    // The own ant has to be first: addOther() skips seats that are taken, and so the own entry in
    // the list below doesn't become a second ant.
    addSelfToWorld(bornPoint(ownSeat()), fullHealth(ownSeat()));
    for (const Ref<PlayerData>& player : players().list()) addOther(*player, bornPoint(player->siteID));
    FrameClock::instance().cancel(patience_);
    // Set before listenNow(), because the handlers of the held messages may ask for it.
    isPlaced_ = true;
    expectTurn();
    listenNow();

    after(2, this, [] {
        CopyServer::instance().sendGetFirstShoot();
        GameServer::instance().sentConsumeEnergy();
    });
}

void BossWorld::selfAdded(SelfCharacterCtrl& self) {
    MonsterWorld::selfAdded(self);
    self.setServer(&server_);
    self.ctrlCompeleteSignal.add(this, "timer", [this] { showTimer(false); });
}

void BossWorld::addOther(PlayerData& player, Point at) {
    const int seat = player.siteID;
    if (fullHealth(seat) == 0 || getCtrlBySiteID(seat)) return;
    const Ref<Character> ant = addAnt(scene(), player, at);
    addFighter(*make<OtherCharacterCtrl>(*this, ant, seat, fullHealth(seat), player.babyName), ownTeam);
}

template <class M>
void BossWorld::onPlayerExit(const M& told) {
    if (told.siteId == ownSeat()) {
        TextTip::instance().showByLang(isPlaced_ ? "kickedOut" : "loadMapOvertime");
        return Navigator::instance().show("TEAMLIST");
    }
    // Holds a copy of the message, since it may run long after the handler has returned. Before
    // the ants stand, taking the player off the list is enough: addPlayer() then gives him no ant.
    auto leaves = [this, told] {
        if (isPlaced_) playerLeft(told.siteId);
        players().removePlayerByUID(told.uid);
    };
    isPlaced_ ? hear(leaves, Waits::yes) : leaves();
}

// It has fallen off the map at its own client; here its last steps may have ended at the edge.
void BossWorld::onDead(const fromCopy::Dead& told) {
    if (OtherCharacterCtrl* other = otherAt(told.siteId); other && !other->isDie()) other->setHp(0);
}

void BossWorld::onOtherRelives(const fromCopy::OtherRelives& told) {
    const Ref<PlayerData> player = players().getDataBySiteID(told.siteID);
    // A relive needs a known player whose ant is still in the fight.
    if (!player || !otherAt(told.siteID)) return;
    // The old ant must go first, or addOther() would find the seat taken and add nothing.
    removeFighter(told.siteID);
    addOther(*player, onMap(told.x, told.y));
    end_.goOn();
}

void BossWorld::dieSignalHandle(int seat, const std::string& how) {
    if (seat != ownSeat()) return;
    const bool fell = how == "drop";
    showTimer(false);
    if (fell) CopyServer::instance().sendPlayerDead();
    // After a fall the button comes in any case; after another death only while a mate is alive.
    // If the whole team is down, the offer comes with the loss, from showLoss().
    if (fell || std::ranges::any_of(otherCtrls(), [](const auto& other) { return !other->isDie(); }))
        end_.offerRelive(true);
}

// ---- end

void BossWorld::onGameOver(const fromCopy::GameOver& told) {
    expectNoTurn();
    // Damage still due from the boss is applied before the verdict, so the health shown matches
    // the result.
    settleBossAttack();
    end_.told(told);
}

void BossWorld::ended(bool win) {
    showTimer(false);
    // Only a win is graded and reported; a loss can still be taken back by a relive.
    if (win) end_.grade();
}

}  // namespace solvane
