/*
 * Sets up and closes down a fight on the battle server: it builds the map, binds the messages
 * about the end, and leaves the fighters to the subclass's startGame(). A result message goes to
 * two handlers: one lets FightEnd count the record, the other goes through heard() and stops the
 * turns before it starts the closing. After that the fight depends on the server's next word, and
 * awaitServer() keeps a delayed call running that leads to giveUp() if that word doesn't come.
 */
#include "game/battlefield/versusworld.h"

#include "game/battlefield/fighters.h"
#include "game/battlefield/hooks.h"
#include "game/battlefield/hud.h"
#include "game/data/pendingchanges.h"
#include "game/data/playerdatalist.h"
#include "game/shell/assets.h"
#include "game/shell/hooks.h"
#include "game/shell/missionreport.h"

namespace solvane {

VersusWorld::VersusWorld() = default;
VersusWorld::~VersusWorld() { VersusWorld::dispose(); }

// ---- start

void VersusWorld::initialize() {
    files_.takeOver();  // room or arena have loaded what the fight shows, and go on after it
    Assets::sAsset().restTown();
    for (const auto& player : PlayerDataList::instance().list())
        player->ready = 0;  // for the next one they say it anew
    init();
    buildWorld(PlayerDataList::instance().mapId);
    // Must exist before the handlers below are bound, because they use end_ without a null check.
    end_ = std::make_unique<FightEnd>(*this, [this] { return planEnd(); });
    server().onGameOver({this, [this](const fromBattle::GameOver& record) { end_->count(record); }});
    server().onGameOver(heard(&VersusWorld::onGameOver, Waits::yes));
    server().onLuckyDraw({this, [this](const fromBattle::LuckyDraw& card) { end_->onLuckyDraw(card); }});
    server().onVipLuckyDraw({this, [this](const fromBattle::VipLuckyDraw& card) { end_->onLuckyDraw(card); }});
    server().onFace({this, [this](const fromBattle::Face& face) { receiveFace(scene(), face); }});
    startGame();
    after(0, this, [] { server().release(); });
}

void VersusWorld::dispose() {
    if (disposed()) return;
    // Handlers go first, so that no message reaches end_ or the fighters while they are taken
    // down.
    server().disposeRecvFun(this);
    server().release();
    waiting_.end();
    if (end_) end_->dispose();
    FightKind::instance() = {};
    PlayerDataList::instance().removeLeavingPlayers();
    const int map = PlayerDataList::instance().mapId;
    TurnWorld::dispose();
    Assets::btAsset().removeMapTexture(map);
    Assets::btAsset().removeMapTexture(map, "bg");
}

// ---- fighters

void VersusWorld::addSelf(Point at) {
    addSelfToWorld(at);
    localController()->setServer(&server_);
}

// ---- turns

bool VersusWorld::isShowing() {
    const SelfCharacterCtrl& self = *localController();
    // An own shot that has been told counts as showing for as long as its ant is busy, which also
    // holds back the waiting sign of awaitServer().
    return TurnWorld::isShowing() || self.downStatus() || (self.isShotTold() && self.isBusy());
}

// ---- end

void VersusWorld::onGameOver(const fromBattle::GameOver& record) {
    // Only the first result starts the end; a later one is still counted by the other handler.
    if (end_->started()) return;
    gameOver_ = true;
    // The awaited word has come: a call left pending here could begin the waiting, and with it
    // giveUp(), in the middle of the end.
    FrameClock::instance().cancel(awaited_);
    expectNoTurn();
    waiting_.end();
    stopMyGo();
    localController()->ctrlStart(false);
    if (controls()) controls()->dispose();
    if (localController()->character()) scene().lookAtWinner(*localController()->character());
    end_->start(record);
}

FightEnd::Plan VersusWorld::planOf(std::vector<int> missions, std::vector<int> missionsOfVictory) {
    if (FightKind::instance().isCoupleFight) {
        missions.push_back(MissionReport::coupleFightPlayed);
        missionsOfVictory.push_back(MissionReport::coupleFightWon);
    }
    return {std::move(missions), std::move(missionsOfVictory), canOverturnPoker_};
}

void VersusWorld::giveUp() {
    server().close();
    PendingChanges::instance().markStale(Holding::belongings);  // the end may have been told, and what it brings
    Navigator::instance().show("HALL");
}

void VersusWorld::awaitServer(double unnoticed) {
    FrameClock::instance().cancel(awaited_);
    awaited_ = after(unnoticed, this, [this] {
        // The repeat uses the default delay: awaitServer(5) during a shot looks again after 5 s,
        // then every 2 s.
        isShowing() ? awaitServer() : waiting_.begin({this, &VersusWorld::giveUp});
    });
}

void VersusWorld::backToRoom() {
    server().overFlop();
    awaitServer();
}

}  // namespace solvane
