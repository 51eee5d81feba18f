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

int VersusWorld::ownSeat() { return static_cast<int>(PlayerDataList::instance().selfData().siteID); }

// ---- start

void VersusWorld::initialize() {
    files_.takeOver();  // room or arena have loaded what the fight shows, and go on after it
    Assets::sAsset().restTown();
    init();
    controls_ = BtUILayer::of(*this);
    buildWorld(PlayerDataList::instance().mapId);
    scene().getMap().setMapSolid(false);
    end_ = std::make_unique<FightEnd>(*this, [this] { return planEnd(); });
    BattleServer& server = BattleServer::instance();
    server.onGameOver({this, &VersusWorld::onGameOver});
    server.onLuckyDraw({this, [this](const fromBattle::LuckyDraw& card) { end_->onLuckyDraw(card); }});
    server.onVipLuckyDraw({this, [this](const fromBattle::VipLuckyDraw& card) { end_->onLuckyDraw(card); }});
    server.onFace({this, [this](const fromBattle::Face& face) { receiveFace(scene(), face); }});
    startGame();
    if (controls_ && controls_->timer()) controls_->timer()->timeoverSignal.add(this, "time", [this] { onTimeOver(); });
}

void VersusWorld::dispose() {
    if (disposed()) return;
    gameOver_ = true;
    BattleServer::instance().disposeRecvFun(this);
    waiting_.end();
    if (end_) end_->dispose();
    for (const auto& ctrl : others_) ctrl->dispose();
    FightKind::instance() = {};
    const int map = PlayerDataList::instance().mapId;
    GameWorld::dispose();
    files_.dispose();
    Assets::btAsset().removeMapTexture(map);
    Assets::btAsset().removeMapTexture(map, "bg");
}

// ---- fighters

void VersusWorld::addSelf(Point at) {
    addSelfToWorld(at);
    SelfCharacterCtrl& self = *localController();
    self.setServer(&server_);
    self.setDirection(PlayerDataList::instance().selfData().team == 0);
    self.ctrlCompeleteSignal.add(this, "fires", [this] { stopCountdown(); });
    listenTo(self);
}

void VersusWorld::addFighter(CharacterCtrl& ctrl, const PlayerData& player) {
    others_.emplace_back(&ctrl);
    ctrl.downStart();
    ctrl.setDirection(player.team == 0);  // towards the others
    listenTo(ctrl);
    UILayer().addChar(ctrl.siteID(), player.team, *ctrl.character(), ctrl.maxHp());
}

void VersusWorld::removeFighter(int seat) {
    auto at = std::find_if(others_.begin(), others_.end(), [seat](const auto& ctrl) { return ctrl->siteID() == seat; });
    if (at == others_.end()) return;
    const Ref<CharacterCtrl> ctrl = *at;
    others_.erase(at);
    UILayer().clearCharBySiteID(seat);
    ctrl->ctrlStart(false);
    if (Character* ant = ctrl->character()) {
        const Ref<Character> stays(ant);
        ctrl->dispose();
        stays->dispose();
    }
}

void VersusWorld::listenTo(CharacterCtrl& ctrl) {
    ctrl.slottingCompleteSignal.add(
        this, "landed", [this](int seat, Landing& landing) { slottingCompleteSignalHandle(seat, landing); });
    ctrl.actionCompeleteSignal.add(this, "over", [this](int seat) { actionCompleteHandle(seat); });
    ctrl.dieSignal.addOnce(this, [this](int seat, const std::string& how) {
        UILayer().updateCharHP(seat, 0);
        dieSignalHandle(seat, how);
    });
}

CharacterCtrl* VersusWorld::getCtrlBySiteID(int seat) { return fighterAt(scene(), seat); }

void VersusWorld::addHp(int seat, int amount) {
    CharacterCtrl* ctrl = getCtrlBySiteID(seat);
    if (!ctrl) return;
    ctrl->setHp(ctrl->hp() + amount);
    UILayer().updateCharHP(seat, ctrl->hp());
}

// ---- turns

void VersusWorld::startCountdown() {
    if (controls_ && controls_->timer()) controls_->timer()->start(ROBOT_ROUND_TIME);
}

void VersusWorld::stopCountdown() {
    if (controls_ && controls_->timer()) controls_->timer()->stop();
}

void VersusWorld::beginOwnTurn() {
    scene().cameraFocusCtrlByTouch(true);
    scene().camera().swapFocus(localController()->character());
    playMyGo({this, [this, turn = turn_] {
                  if (!isTurn(turn)) return;
                  ownTurnBegun();
                  localController()->ctrlStart(true);
              }});
}

// ---- end

void VersusWorld::onGameOver(const fromBattle::GameOver& record) {
    if (end_->started()) return;
    gameOver_ = true;
    FrameClock::instance().cancel(awaited_);
    waiting_.end();
    stopMyGo();
    localController()->ctrlStart(false);
    if (controls_) controls_->dispose();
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
