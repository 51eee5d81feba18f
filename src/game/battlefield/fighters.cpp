/*
 * Puts ants into the scene and carries out what the server says about them. Messages name a player
 * by uid, which is turned into a seat through the player list and then into the controller on that
 * seat. Each step may find nobody, and then the message is dropped.
 */
#include "game/battlefield/fighters.h"

#include <map>

#include "game/battle/battlescene.h"
#include "game/battle/othercharacterctrl.h"
#include "game/battlefield/talk.h"
#include "game/data/playerdatalist.h"
#include "platform/client.h"

namespace solvane {
namespace {

constexpr int weaponType = 11, plainWeapon = 1091;
struct NextFaces {
    std::map<std::uint32_t, std::int64_t> frame;  // by uid
};
bool isSelf(std::uint32_t uid) { return uid == selfData().uid; }

}  // namespace

Ref<Character> addAnt(BattleScene& scene, PlayerData& player, Point at) {
    auto ant = CharacterFactory::checkOutCharacter(player.babySex);
    ant->initData(player.getPropData());
    ant->moveTo(at);
    scene.charatersLayer().add(ant);
    return ant;
}

Ref<Character> addRobotAnt(BattleScene& scene, PlayerData& robot, Point at) {
    auto ant = addAnt(scene, robot, at);
    // A weapon among the robot's own data is kept; the plain one is put on only when there is
    // none.
    if (robot.getWeapon()) return ant;
    auto weapon = make<GoodsData>();
    weapon->typeID = weaponType;
    weapon->frameID = plainWeapon;
    ant->wearWeapon(weapon);
    return ant;
}

Point bornPoint(int index) {
    const auto& points = PlayerDataList::instance().bornPoint;
    if (index >= 0 && index < static_cast<int>(points.size())) return points[static_cast<std::size_t>(index)];
    // Fallback places stand 200 apart at height 0: index 2 with only two points named gives x =
    // 700.
    return {300.0 + 200 * index, 0};
}

CharacterCtrl* fighterAt(BattleScene& scene, int seat) {
    return dynamic_cast<CharacterCtrl*>(scene.controllerOf(seat));
}

CharacterCtrl* fighterOf(BattleScene& scene, std::uint32_t uid) {
    auto player = PlayerDataList::instance().getDataByUID(uid);
    return player ? fighterAt(scene, player->siteID) : nullptr;
}

void replayWeaponChange(BattleScene& scene, const fromBattle::ChangeWeapon& change) {
    auto* other = dynamic_cast<OtherCharacterCtrl*>(fighterOf(scene, change.uid));
    if (!other) return;
    auto weapon = make<GoodsData>();
    weapon->updateGoodsInfo(change.weaponArr);
    other->takeWeapon(weapon);
}

void receiveFace(BattleScene& scene, const fromBattle::Face& face) {
    const CharacterCtrl* ctrl = fighterOf(scene, face.uid);
    if (!ctrl || !ctrl->character()) return;
    constexpr std::int64_t framesBetweenFaces = 15;  // of a player
    // A uid seen for the first time starts at 0, so its first face is not held back.
    std::int64_t& next = Client::of<NextFaces>().frame[face.uid];
    // A face that comes too early is dropped, not kept for later: after one at frame 100 the next
    // is shown from frame 115 on. Dropped faces don't lengthen the wait.
    if (FrameLoop::instance().frames() < next) return;
    next = FrameLoop::instance().frames() + framesBetweenFaces;
    const Character& ant = *ctrl->character();
    const double aside = isSelf(face.uid) ? AntBody::charWidth : 0;
    playFaceInSight(face.type, scene.gamePointToStagePoint({ant.x() - aside, ant.y() - AntBody::charHeight}));
}

}  // namespace solvane
