// What all fights on a battle server do with their ants.
#pragma once
#include "game/battle/characterctrl.h"
#include "game/data/playerdata.h"
#include "game/net/messages/fight.h"
#include "game/net/messages/rooms.h"

namespace solvane {

// A player's ant in his clothes, on the fighters' layer.
Ref<Character> addAnt(BattleScene& scene, PlayerData& player, Point at);

// The same for a robot, which never comes without a weapon.
Ref<Character> addRobotAnt(BattleScene& scene, PlayerData& robot, Point at);

// Of the room's places of birth; one in the air when the server has named fewer.
Point bornPoint(int index);

// Who sits there; none when he has gone, or is no ant.
CharacterCtrl* fighterAt(BattleScene& scene, int seat);
CharacterCtrl* fighterOf(BattleScene& scene, std::uint32_t uid);

// What other players have sent, done by their ants. What names the own player or one who has gone changes nothing.
void replayWeaponChange(BattleScene& scene, const fromBattle::ChangeWeapon& change);
void receiveFace(BattleScene& scene, const fromBattle::Face& face);  // the own ones, too

}  // namespace solvane
