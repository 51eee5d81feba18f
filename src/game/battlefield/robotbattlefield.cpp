#include "game/battlefield/robotbattlefield.h"

#include "game/battlefield/fighters.h"
#include "game/battlefield/hooks.h"
#include "game/battlefield/hud.h"
#include "game/data/playerdatalist.h"
#include "game/net/battleserver.h"
#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "game/shell/mathhelper.h"
#include "platform/text/textbox.h"

namespace solvane {
namespace {

constexpr int robotSeat = 2, weaponType = 11, plainWeapon = 1091;
constexpr int missionFight = 103, missionAnyFight = 134, missionVictory = 135;
PlayerDataList& players() { return PlayerDataList::instance(); }
int ownSeat() { return static_cast<int>(players().selfData().siteID); }

Point bornAt(int first) {
    const auto& points = players().bornPoint;
    const std::size_t place = static_cast<std::size_t>(MathHelper::randomWithinRange(first, first + 1));
    return place < points.size() ? points[place] : Point{first == 0 ? 300.0 : 900.0, 0};
}

}  // namespace

RobotBattlefield::RobotBattlefield() = default;
RobotBattlefield::~RobotBattlefield() { RobotBattlefield::dispose(); }

// ---- start

void RobotBattlefield::initialize() {
    init();
    buildWorld(players().mapId);
    startGame();
}

void RobotBattlefield::init() {
    GameWorld::init();
    controls_ = BtUILayer::of(*this);
    end_ = std::make_unique<FightEnd>(*this, [this] { return planEnd(); });
    BattleServer& server = BattleServer::instance();
    server.on<fromBattle::GameOver>(this, [this](const fromBattle::GameOver& record) { onGameOver(record); });
    server.on<fromBattle::LuckyDraw>(this, [this](const fromBattle::LuckyDraw& card) { end_->onCard(card); });
    server.on<fromBattle::VipLuckyDraw>(this, [this](const fromBattle::VipLuckyDraw& card) { end_->onCard(card); });
    server.on<fromBattle::Face>(this, [this](const fromBattle::Face& face) { showFace(scene(), face); });
}

void RobotBattlefield::startGame() {
    scene().getMap().setMapSolid(false);
    addSelfToWorld(bornAt(0));
    SelfCharacterCtrl& self = *localController();
    self.setServer(&server_);
    listenTo(self);
    addRobotToWorld(bornAt(2));
    if (controls_ && controls_->timer()) {
        controls_->timer()->timeoverSignal.add(this, "time", [this] { onTimeOver(); });
        self.ctrlCompeleteSignal.add(this, "fires", [this] { controls_->timer()->stop(); });
    }
    switchCtrl();
    showFirstDuelHint();
}

void RobotBattlefield::addRobotToWorld(Point at) {
    const auto data = players().getRobotData();
    robotName_ = data->babyName;
    robotUid_ = static_cast<int>(data->uid);
    auto ant = addAnt(scene(), *data, at);
    if (!data->getWeapon()) {
        auto weapon = make<GoodsData>();
        weapon->typeID = weaponType;
        weapon->frameID = plainWeapon;
        ant->wearWeapon(weapon);
    }
    const int seat = static_cast<int>(data->siteID), health = data->HP();
    robot_ = make<RobotCharacterCtrl>(*this, ant, seat, health, data->babyName);
    robot_->downStart();
    robot_->setAttackTarget(localController()->character());
    listenTo(*robot_);
    UILayer().addChar(seat, data->team, *ant, health);
}

void RobotBattlefield::listenTo(CharacterCtrl& ctrl) {
    ctrl.slottingCompleteSignal.add(
        this, "landed", [this](int seat, Landing& landing) { slottingCompleteSignalHandle(seat, landing); });
    ctrl.actionCompeleteSignal.add(this, "over", [this](int seat) { actionCompleteHandle(seat); });
    ctrl.dieSignal.addOnce(this, [this](int seat, const std::string& how) { dieSignalHandle(seat, how); });
}

void RobotBattlefield::showFirstDuelHint() {
    if (!FightServices::instance().takeFirstDuelHint()) return;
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
    if (switching_ || gameOver_) return;
    switching_ = true;
    if (controls_ && controls_->timer()) controls_->timer()->start(ROBOT_ROUND_TIME);
    const bool isPlayerNext = !playerHasTurn_;
    UILayer().updateRound(isPlayerNext ? ownSeat() : robotSeat, 0);
    after(1, this, [this, isPlayerNext] {
        if (gameOver_) return;
        if (isPlayerNext) {
            beginOwnTurn({this, [this] {
                              switching_ = false;
                              playerHasTurn_ = true;
                          }});
            return;
        }
        playerHasTurn_ = switching_ = false;
        scene().camera().swapFocus(robot_->character());
        robot_->ctrlStart(true);
    });
}

void RobotBattlefield::beginOwnTurn(Callback<> begun) {
    scene().cameraFocusCtrlByTouch(true);
    scene().camera().swapFocus(localController()->character());
    playMyGo({this, [this, begun] {
                  if (gameOver_) return;
                  localController()->ctrlStart(true);
                  begun();
              }});
}

void RobotBattlefield::onTimeOver() {
    localController()->ctrlStart(false);
    switchCtrl();
}

void RobotBattlefield::onPassBtnHandle() {
    if (!isMyCtrl() || switching_) return;
    GameWorld::onPassBtnHandle();
    switchCtrl();
}

void RobotBattlefield::actionCompleteHandle(int seat) {
    scene().cameraFocusCtrlByTouch(true);
    // A shot that outlived its turn ends no other.
    if ((seat == ownSeat()) == playerHasTurn_) switchCtrl();
}

// ---- what shots do

CharacterCtrl* RobotBattlefield::getCtrlBySiteID(int seat) { return fighterAt(scene(), seat); }

void RobotBattlefield::slottingCompleteSignalHandle(int, Landing& landing) {
    scene().blasted(false);
    if (landing.kind != Landing::blast) return;
    for (const HitRow& hit : landing.hits) {
        CharacterCtrl *shooter = getCtrlBySiteID(hit.shooter), *victim = getCtrlBySiteID(hit.victim);
        if (!shooter || !victim || victim->isDie()) continue;
        const int loss = hurt().dropHp(*shooter, *victim, hit.spill);
        if (hit.victim == robotSeat && hit.shooter == 0) {
            canOverturnPoker_ = true;
            myhurt_ += loss;
        }
        if (hit.victim == 0 && hit.shooter == robotSeat) robothurt_ += loss;
        UILayer().updateCharHP(hit.victim, victim->hp());
    }
}

void RobotBattlefield::addHp(int seat, int amount) {
    CharacterCtrl* ctrl = getCtrlBySiteID(seat);
    if (!ctrl) return;
    ctrl->setHp(ctrl->hp() + amount);
    UILayer().updateCharHP(seat, ctrl->hp());
}

// ---- end

void RobotBattlefield::dieSignalHandle(int seat, const std::string&) {
    UILayer().updateCharHP(seat, 0);
    if (std::exchange(gameOver_, true)) return;
    // The blow that killed is counted first.
    after(0, this, [this, lost = seat == ownSeat()] { reportEnd(lost); });
}

void RobotBattlefield::reportEnd(bool playerDied) {
    BattleServer::instance().robotOver(playerDied, myhurt_, robothurt_);
    if (!FightKind::instance().isRankFight) return;
    fromBattle::GameOver record;
    record.winner = playerDied;
    onGameOver(record);
    BattleServer::instance().sendRankFightWin(robotUid_, !playerDied, robotName_);
}

void RobotBattlefield::onGameOver(const fromBattle::GameOver& record) {
    gameOver_ = true;
    stopMyGo();
    if (controls_) controls_->dispose();
    end_->start(record);
}

FightEnd::Plan RobotBattlefield::planEnd() {
    FightEnd::Plan plan;
    plan.missions = {missionFight, missionAnyFight};
    plan.missionsOfVictory = {missionVictory};
    plan.mayDraw = canOverturnPoker_;
    plan.cards = cardCount();
    plan.isOnlyClip = FightKind::instance().isRankFight;
    plan.prunePlayers = {this, [] { players().removePlayers(); }};
    plan.leave = {this, [this] {
                      if (FightKind::instance().isRankFight) {
                          raise("showRank");
                      } else {
                          BattleServer::instance().overFlop();  // the room comes with the server's next word
                      }
                  }};
    return plan;
}

void RobotBattlefield::dispose() {
    if (disposed()) return;
    BattleServer::instance().disposeRecvFun(this);
    if (end_) end_->dispose();
    if (robot_) robot_->dispose();
    FightKind::instance() = {};
    GameWorld::dispose();
    Assets::btAsset().removeMapTexture(players().mapId);
    Assets::btAsset().removeMapTexture(players().mapId, "bg");
}

}  // namespace solvane
