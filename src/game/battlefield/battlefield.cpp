#include "game/battlefield/battlefield.h"

#include <nlohmann/json.hpp>

#include "game/battle/battleviews.h"
#include "game/battle/bullet.h"
#include "game/battle/othercharacterctrl.h"
#include "game/battlefield/fighters.h"
#include "game/battlefield/hooks.h"
#include "game/data/playerdatalist.h"
#include "game/net/battleserver.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/shell/missionreport.h"
#include "game/shell/randomnum.h"
#include "game/shell/staticstring.h"

namespace solvane {
namespace {

constexpr double beforeReplay = 1.5;
PlayerDataList& players() { return PlayerDataList::instance(); }
BattleServer& server() { return BattleServer::instance(); }

}  // namespace

// ---- start

void Battlefield::startGame() {
    // All clients draw alike, also for seats that are empty.
    const int count = static_cast<int>(players().bornPoint.size()), half = count / 2;
    Point born[4];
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
        if (player.get() != &players().selfData()) addOther(*player, born[player->siteID & 3]);
    }
    bindNet();
}

void Battlefield::addOther(PlayerData& player, Point at) {
    auto ant = addAnt(scene(), player, at);
    auto ctrl = make<OtherCharacterCtrl>(*this, ant, static_cast<int>(player.siteID), player.HP(), player.babyName);
    ctrl->ctrlCompeleteSignal.add(this, "fires", [this] { stopCountdown(); });
    addFighter(*ctrl, player.team);
}

void Battlefield::bindNet() {
    server().onSetSender({this, &Battlefield::onSetSender});
    server().onBombPoint({this, &Battlefield::onBombPoint});
    server().otherMove({this, [this](const fromBattle::Move& move) {
                            auto* other = dynamic_cast<OtherCharacterCtrl*>(getCtrlBySiteID(move.siteID));
                            if (other && move.records) other->addSetpData(actionsFromValue(*move.records));
                        }});
    server().syncAnger({this, [this](const fromBattle::Anger& anger) { UILayer().setBombValue(anger.value); }});
    server().onUseProp({this, [this](const fromBattle::UseProp& prop) { replayProp(scene(), prop); }});
    server().onChangeWeaponDone(
        {this, [this](const fromBattle::ChangeWeapon& change) { replayWeaponChange(scene(), change); }});
    server().onPlayerLeave({this, [this](const fromBattle::PlayerLeaves& gone) { onPlayerLeave(gone.uid); }});
    server().onChangeRoomOwner({this, [](const fromBattle::RoomOwner& owner) {
                                    if (auto player = players().getDataByUID(static_cast<std::uint32_t>(owner.uid)))
                                        player->houseOwner = 1;
                                }});
}

void Battlefield::onRest() {
    localController()->sendMoveToServer();
    if (!std::exchange(hasLanded_, true)) server().sendLand();
}

// ---- turns

void Battlefield::onSetSender(const fromBattle::SetSender& turn) {
    if (gameOver_) return;
    while (!impacts_.empty()) {  // of a shell that never landed here
        dropHp(impacts_.front());
        impacts_.pop_front();
    }
    seat_ = turn.siteID;
    const int number = newTurn();
    stopAll(scene());
    startCountdown(ROBOT_ROUND_TIME);  // shows the new turn's time, which runs once there is control
    stopCountdown();
    BulletSlottingManager::instance().clear(seat_);
    UILayer().updateRound(seat_, turn.wind);
    if (isMyCtrl()) {
        beginOwnTurn();
        return;
    }
    after(beforeReplay, this, [this, number] {
        CharacterCtrl* ctrl = isTurn(number) ? getCtrlBySiteID(seat_) : nullptr;
        if (!ctrl) return;
        startCountdown(ROBOT_ROUND_TIME);
        ctrl->ctrlStart(true);
        scene().cameraFocusCtrlByTouch(true);
        scene().camera().swapFocus(ctrl->character());
    });
}

void Battlefield::myCtrlStartInit(bool started) {
    const int anger = UILayer().bombValue();
    GameWorld::myCtrlStartInit(started);
    UILayer().setBombValue(anger);  // the server keeps it
    if (started) startCountdown(ROBOT_ROUND_TIME);
}

void Battlefield::onPassBtnHandle() {
    if (!isMyCtrl()) return;
    server().giveUp();
    stopCountdown();
    onTimeOver();
}

void Battlefield::onTimeOver() {
    if (!isMyCtrl()) return;
    localController()->ctrlStart(false);
    server().sendOvertime();
}

void Battlefield::actionCompleteHandle(int) {
    server().sendComplete();
    scene().cameraFocusCtrlByTouch(true);
}

// ---- what shots do

void Battlefield::slottingCompleteSignalHandle(int seat, Landing& landing) {
    if (seat == ownSeat()) {
        std::vector<std::array<int, 7>> rows;
        for (const HitRow& hit : landing.hits) {
            rows.push_back({hit.victim, hit.spill, hit.lost, hit.power, hit.skill, hit.x, hit.y});
        }
        server().sendCannonball(landing.x, landing.y, landing.id, std::move(rows));
    } else {
        for (const auto& impact : std::exchange(impacts_, {})) dropHp(impact);
    }
    if (landing.kind == Landing::blast) scene().blasted();
}

void Battlefield::onBombPoint(const fromBattle::BombPoint& impact) {
    if (impact.senderSiteID != ownSeat()) {
        impacts_.push_back(impact);
        const Point at{double(impact.point_x), double(impact.point_y)};
        BulletSlottingManager::instance().addBulletData({at, impact.bullet, {}}, impact.senderSiteID);
        return;
    }
    for (const auto& hit : impact.hitArr) canOverturnPoker_ = canOverturnPoker_ || hit[0] != ownSeat();
    dropHp(impact);
}

void Battlefield::dropHp(const fromBattle::BombPoint& impact) {
    for (const auto& hit : impact.hitArr) {
        const int seat = hit[0], loss = hit[1];
        CharacterCtrl* victim = getCtrlBySiteID(seat);
        if (!victim || victim->isDie()) continue;
        const Point at{victim->character()->x() + 30, victim->character()->y() - victim->character()->charHeight};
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
    if (how != "drop") return;
    if (seat == ownSeat()) server().sendDeductionHP();
    server().sendComplete();
}

void Battlefield::reportWeaponChange(const GoodsData&) { server().sendChangeWeaponDone(); }

// ---- players

void Battlefield::onPlayerLeave(int uid) {
    auto player = players().getDataByUID(static_cast<std::uint32_t>(uid));
    if (!player) return;
    if (player.get() == &players().selfData()) {
        server().close();
        Navigator::instance().show("HALL");
        toastByLang("kickedOut");
        return;
    }
    player->leaving = true;
    playerLeft(static_cast<int>(player->siteID));
}

// ---- end

FightEnd::Plan Battlefield::planEnd() {
    const bool isMatched = players().fightMode == StaticString::FIGHT_MODE_RANDOM, isTeam = players().pk_type == 1;
    FightEnd::Plan plan;
    plan.missions = {MissionReport::duelPlayed, MissionReport::duelFought};
    if (isMatched) plan.missionsOfVictory = {isTeam ? MissionReport::teamFightWon : MissionReport::duelWon};
    if (FightKind::instance().isCoupleFight) {
        plan.missions.push_back(MissionReport::coupleFightPlayed);
        plan.missionsOfVictory.push_back(MissionReport::coupleFightWon);
    }
    plan.mayDraw = canOverturnPoker_;
    plan.cards = cardCount();
    plan.prunePlayers = {this, [isMatched, isTeam] {
                             players().removeLeavingPlayers();
                             if (!isMatched) return;
                             if (isTeam) {
                                 players().removeOtherTeamPlayers(players().selfData().team);
                             } else {
                                 players().removePlayers();
                             }
                         }};
    plan.leave = {this, [] {
                      server().overFlop();
                      Navigator::instance().show("BTROOM");
                  }};
    return plan;
}

}  // namespace solvane
