/*
 * Checks at the start of each turn that the clients see the same fight. watch() signs up once per
 * client for the turn signal and, in a versus world, for the server's word on health. look() then
 * takes a picture of the scene, holds it against the server's numbers and against the first
 * client's picture of that turn. What differs ends up in complaint_, which the fight reads after
 * each frame.
 */
#include "fights/referee.h"

#include <algorithm>

#include "game/battle/battlescene.h"
#include "game/battle/characterctrl.h"
#include "game/battle/selfcharacterctrl.h"
#include "game/net/battleserver.h"
#include "platform/base/numbers.h"

namespace solvane::fights {

std::string Referee::Scene::text() const {
    std::string all;
    for (const auto& [seat, body] : bodies) all += "  seat " + std::to_string(seat) + ": " + body + "\n";
    return all;
}

Referee::Scene Referee::sceneOf(const std::string& who, TurnWorld& world) {
    Scene scene{who, {}, {}, world.scene().terrain().hash()};
    for (ICharacter* body : world.scene().fighters()) {
        const ICharacterCtrl* any = body->icharacterCtrl();
        if (!any) continue;
        const auto* ant = dynamic_cast<const CharacterCtrl*>(any);
        const Point at = body->position();
        // An ant whose y equals the height of the terrain has dropped out at the bottom and counts
        // as dead, even with health left.
        const bool isGone = any->hp() <= 0 || (ant && at.y == world.scene().terrain().height());
        // Who falls says so himself; the server may still have to hear of it.
        if (at.y < world.scene().terrain().height()) scene.health[any->siteID()] = std::max(0, any->hp());
        // Clients may remove it at different moments, so it is left out of the comparison. A dead
        // ant keeps its seat, but without a position.
        if (isGone && !ant) continue;  // a monster fades
        scene.bodies[any->siteID()] = isGone ? "dead"
                                             : numberText(at.x) + "," + numberText(at.y) + " with " +
                                                   std::to_string(any->hp()) +
                                                   (!ant               ? ""
                                                    : ant->direction() ? " >"
                                                                       : " <");
    }
    return scene;
}

bool Referee::Scene::isLike(const Scene& other) const {
    auto isSame = [](const auto& one, const auto& two) {
        // An empty body fits anything, but the seat must still be there on both sides.
        return one.first == two.first && (one.second == two.second || one.second.empty() || two.second.empty());
    };
    return ground == other.ground && std::ranges::equal(bodies, other.bodies, isSame);
}

void Referee::watch(const std::string& who, TurnWorld& world) {
    // Must stay ahead of the return below, as it has to be renewed on each frame with control.
    if (world.localController() && world.localController()->isCtrl()) acted_[who] = world.turn();
    if (!heard_.try_emplace(who, 0).second) return;
    world.turnSignal.add(this, who, [this, who, &world] { look(who, world); });
    if (!world.isVersus()) return;
    BattleServer::instance().onSetSender({this, who, [this, who](const fromBattle::SetSender& turn) {
                                              // The first message a client hears is filed under
                                              // turn 1, the second under turn 2, so this count
                                              // must keep step with world.turn().
                                              std::map<int, int>& health = decided_[++heard_[who]];
                                              for (const auto& site : turn.siteData) health[site.siteID] = site.hp;
                                          }});
}

void Referee::look(const std::string& who, TurnWorld& world) {
    if (gone_.contains(who)) return;
    Scene now = sceneOf(who, world);
    // Copies give no receipts: whose time has run out there may be some steps ahead of what the others have heard.
    const auto acted = acted_.find(who);
    // When turn 7 begins, a client that had control in turn 6 leaves its own body open, and the
    // others' view of it decides.
    if (!world.isVersus() && acted != acted_.end() && acted->second == world.turn() - 1)
        now.bodies[world.localController()->siteID()].clear();
    const std::string turn = "turn " + std::to_string(world.turn()) + " begins for ";
    if (!complaint_.empty()) return;
    if (const auto decided = decided_.find(world.turn()); decided != decided_.end()) {
        for (const auto& [seat, health] : decided->second) {
            const auto own = now.health.find(seat);
            // Only seats known to both are compared, so one who has just fallen raises no
            // complaint.
            if (own != now.health.end() && own->second != health)
                complaint_ = turn + who + " with\n" + now.text() + "but for the server seat " + std::to_string(seat) +
                             " has " + std::to_string(health);
        }
    }
    const auto [first, isNew] = turns_.try_emplace(world.turn(), now);
    if (isNew) return;
    ++compared_;
    Scene& other = first->second;
    if (now.isLike(other)) {
        // Fills the gaps the first client left, so that a third one is compared with the second's
        // view of that seat and not with a blank.
        for (auto& [seat, body] : other.bodies) body = body.empty() ? now.bodies[seat] : body;
    } else {
        complaint_ = turn + other.who + " with\n" + other.text() + "and for " + who + " with\n" + now.text() +
                     (now.ground == other.ground ? "" : "and on another ground");
    }
}

}  // namespace solvane::fights
