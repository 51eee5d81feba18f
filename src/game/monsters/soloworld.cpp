/*
 * Decides a fight of one ant against monsters on this client. A shot, the pass button and the end
 * of the monsters' turn all lead to switchCtrl(), which either ends the fight as won or gives the
 * turn to the next side after a pause. Damage comes from the rows of a landing, and a death ends
 * the fight at once.
 */
#include "game/monsters/soloworld.h"

#include "game/data/playerdatalist.h"

namespace solvane {

void SoloWorld::init() {
    // The last room may have left another seat behind, and other players.
    PlayerDataList::instance().removePlayers();
    PlayerDataList::instance().setSelfSite(0, 0);
    MonsterWorld::init();
}

// ---- turns

void SoloWorld::switchCtrl(Side next) {
    if (isOver()) return;
    beforeSwitch();
    if (isWon()) return gameOver(true);
    switchIn(switchPause, {this, [this, next] {
                               // Changed only after the pause; until then currentCtrl() still
                               // names the side before.
                               side_ = next;
                               next == MONSTER ? monstersTurn() : beginOwnTurn();
                           }});
}

void SoloWorld::monstersTurn() {
    monsters().setAttackTarget(localController()->character());
    monsters().beginTurn({this, [this] { switchCtrl(PLAYER); }});
}

bool SoloWorld::isMyCtrl() { return localController() && localController()->isCtrl(); }

void SoloWorld::onPassBtnHandle() {
    // Without this a press during the monsters' turn would set off a change of side.
    if (!isMyCtrl()) return;
    MonsterWorld::onPassBtnHandle();
    switchCtrl(afterPlayer());
}

void SoloWorld::actionCompleteHandle(int seat) {
    scene().cameraFocusCtrlByTouch(true);
    switchCtrl(seat == ownSeat() ? afterPlayer() : PLAYER);
}

// ---- what shots do

void SoloWorld::slottingCompleteSignalHandle(int, Landing& landing) {
    for (const HitRow& row : landing.hits) {
        ICharacterCtrl *shooter = combatantAt(row.shooter), *victim = combatantAt(row.victim);
        // Asked anew for each row, since the blow of an earlier one can end the fight.
        if (isOver() || !shooter || !victim || !victim->canBeHurt()) continue;
        hurt().dropHp(*shooter, *victim, row.spill);
        UILayer().updateCharHP(row.victim, victim->hp());
    }
}

void SoloWorld::dieSignalHandle(int seat, const std::string&) { gameOver(seat != ownSeat()); }

}  // namespace solvane
