#include "fights/referee.h"

#include "game/battle/battlescene.h"
#include "game/battle/characterctrl.h"
#include "platform/base/numbers.h"

namespace solvane::fights {

Referee::Scene Referee::sceneOf(const std::string& who, TurnWorld& world) {
    std::map<int, std::string> ants;
    for (ICharacter* body : world.scene().fighters()) {
        const auto* ctrl = dynamic_cast<CharacterCtrl*>(body->icharacterCtrl());
        if (!ctrl) continue;
        const Point at = body->position();
        const bool isGone = ctrl->isDie() || at.y == world.scene().terrain().height();
        ants[ctrl->siteID()] = isGone ? "dead"
                                      : numberText(at.x) + "," + numberText(at.y) + " with " +
                                            std::to_string(ctrl->hp()) + (ctrl->direction() ? " >" : " <");
    }
    Scene scene{who, "", world.scene().terrain().hash()};
    for (const auto& [seat, ant] : ants) scene.ants += "  seat " + std::to_string(seat) + ": " + ant + "\n";
    return scene;
}

void Referee::watch(const std::string& who, TurnWorld& world) {
    world.turnSignal.add(this, who, [this, who, &world] { look(who, world); });
}

void Referee::look(const std::string& who, TurnWorld& world) {
    const Scene now = sceneOf(who, world);
    const auto [first, isNew] = turns_.try_emplace(world.turn(), now);
    if (isNew) return;
    ++compared_;
    const Scene& other = first->second;
    if (!complaint_.empty() || (now.ants == other.ants && now.ground == other.ground)) return;
    complaint_ = "turn " + std::to_string(world.turn()) + " begins for " + other.who + " with\n" + other.ants +
                 "and for " + who + " with\n" + now.ants + (now.ground == other.ground ? "" : "and on another ground");
}

}  // namespace solvane::fights
