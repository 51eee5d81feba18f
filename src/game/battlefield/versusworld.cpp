#include "game/battlefield/versusworld.h"

#include "game/battlefield/fighters.h"
#include "game/battlefield/hooks.h"
#include "game/battlefield/hud.h"
#include "game/data/playerdatalist.h"
#include "game/net/battleserver.h"
#include "game/shell/assets.h"
#include "game/shell/hooks.h"

namespace solvane {

constexpr double unnoticedWait = 2;  // s; an answer in good time brings no "Loading" over the fight

VersusWorld::VersusWorld() = default;
VersusWorld::~VersusWorld() { VersusWorld::dispose(); }

// ---- start

void VersusWorld::initialize() {
    files_.takeOver();  // room or arena have loaded what the fight shows, and go on after it
    Assets::sAsset().restTown();
    init();
    buildWorld(PlayerDataList::instance().mapId);
    scene().getMap().setMapSolid(false);
    end_ = std::make_unique<FightEnd>(*this, [this] { return planEnd(); });
    BattleServer& server = BattleServer::instance();
    server.onGameOver({this, &VersusWorld::onGameOver});
    server.onLuckyDraw({this, [this](const fromBattle::LuckyDraw& card) { end_->onLuckyDraw(card); }});
    server.onVipLuckyDraw({this, [this](const fromBattle::VipLuckyDraw& card) { end_->onLuckyDraw(card); }});
    server.onFace({this, [this](const fromBattle::Face& face) { receiveFace(scene(), face); }});
    startGame();
}

void VersusWorld::dispose() {
    if (disposed()) return;
    BattleServer::instance().disposeRecvFun(this);
    waiting_.end();
    if (end_) end_->dispose();
    FightKind::instance() = {};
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

// ---- end

void VersusWorld::onGameOver(const fromBattle::GameOver& record) {
    if (end_->started()) return;
    gameOver_ = true;
    FrameClock::instance().cancel(awaited_);
    waiting_.end();
    stopMyGo();
    localController()->ctrlStart(false);
    if (controls()) controls()->dispose();
    end_->start(record);
}

void VersusWorld::awaitServer() {
    auto giveUp = [] {
        BattleServer::instance().close();
        Navigator::instance().show("HALL");
    };
    awaited_ = after(unnoticedWait, this, [this, giveUp] { waiting_.begin({this, giveUp}); });
}

void VersusWorld::backToRoom() {
    BattleServer::instance().overFlop();
    awaitServer();
}

}  // namespace solvane
