/*
 * Leads the turns of a fight between players at separate clients. beginTurn() notes the seat at
 * once and lets turnBegun() follow after the wait, and acting() cuts that wait short when an
 * action of the seat arrives earlier. What the battle server reports is matched to a fighter and
 * replayed on his controller.
 */
#include "game/battlefield/peerworld.h"

#include "game/battle/bullet.h"
#include "game/battle/othercharacterctrl.h"
#include "game/battlefield/fighters.h"
#include "game/data/playerdatalist.h"

namespace solvane {

void PeerWorld::startGame() {
    server().onUseProp(heard(&PeerWorld::onUseProp));
    server().onChangeWeaponDone(heard(&PeerWorld::onChangeWeapon));
    server().onChangeRoomOwner(heard(&PeerWorld::onChangeRoomOwner));
    expectTurn();
}

OtherCharacterCtrl& PeerWorld::addPeer(PlayerData& player, Point at) {
    auto ant = addAnt(scene(), player, at);
    auto ctrl = make<OtherCharacterCtrl>(*this, ant, player.siteID, player.HP(), player.babyName);
    addFighter(*ctrl, player.team);
    return *ctrl;
}

// ---- turns

void PeerWorld::beginTurn(int seat, double wait) {
    // Set before all else, since isMyCtrl() and turnBegun() go by it.
    seat_ = seat;
    switchIn(wait, {this, [this] { turnBegun(); }});
    expectTurn();
    localController()->ctrlStart(false);
    for (const auto& other : otherCtrls()) other->ctrlStart(false);
    startCountdown(ROBOT_ROUND_TIME);
    BulletSlottingManager::instance().clear(seat);
    UILayer().updateRound(seat);
}

void PeerWorld::turnBegun() {
    CharacterCtrl* ctrl = getCtrlBySiteID(seat_);
    // Whoever was on turn may be gone after the wait; then nothing begins.
    if (ctrl) isMyCtrl() ? beginOwnTurn() : beginTurnOf(*ctrl);
}

OtherCharacterCtrl* PeerWorld::acting(int seat) {
    // The turn has to begin before its action is replayed. An action of a seat that isn't on turn
    // begins nothing.
    if (seat == seat_ && !isMyCtrl()) beginNow();
    return otherAt(seat);
}

void PeerWorld::lineIsSilent() { server().hangUp(); }

// ---- what the others do

void PeerWorld::onUseProp(const fromBattle::UseProp& prop) {
    const CharacterCtrl* user = fighterOf(scene(), prop.uid);
    OtherCharacterCtrl* other = user ? acting(user->siteID()) : nullptr;
    if (other) other->replayProp(prop.type);
}

void PeerWorld::onChangeWeapon(const fromBattle::ChangeWeapon& change) { replayWeaponChange(scene(), change); }

void PeerWorld::reportWeaponChange() { server().sendChangeWeaponDone(); }

void PeerWorld::onChangeRoomOwner(const fromBattle::RoomOwner& owner) {
    if (auto player = PlayerDataList::instance().getDataByUID(owner.uid)) player->houseOwner = 1;
}

}  // namespace solvane
