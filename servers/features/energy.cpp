/*
 * Charges three points of energy for a stage begun and gives one back for every 360 seconds.
 * Spending starts the account's clock in since_, tick moves it on, and a full bar erases it.
 */
#include "energy.h"

#include <algorithm>

namespace solvane::standin {

constexpr int energyOfAStage = 3;

EnergyRules::EnergyRules(Stage& stage) : Feature(stage) {
    onGame(&EnergyRules::tell);
    onGame(&EnergyRules::consume);
}

void EnergyRules::tell(Link& link, const toGame::Energy&) {
    link.send(fromGame::Energy{link.uid(), 0, link.who->energy});
}

void EnergyRules::consume(Link& link, const toGame::ConsumeEnergy&) {
    const bool enough = link.who->energy >= energyOfAStage;
    if (enough) {
        link.who->energy -= energyOfAStage;
        since_.try_emplace(link.who->mid, world.now());
        world.did(*link.who, {Deed::stageBegun});
    }
    link.send(fromGame::ConsumeEnergy{link.uid(), enough ? 0 : -1, link.who->energy});
}

void EnergyRules::tick() {
    const std::uint32_t now = world.now();
    for (Account* player : world.players()) {
        if (player->energy < mostEnergy) {
            // An account below the maximum that has no clock yet starts one now.
            std::uint32_t& since = since_.try_emplace(player->mid, now).first->second;
            const std::uint32_t grown = (now - std::min(since, now)) / secondsOfAPoint;
            // The clock moves on by whole points, so 800 seconds give 2 points and the other 80
            // count towards the next.
            since += grown * secondsOfAPoint;
            player->energy = std::min(mostEnergy, player->energy + static_cast<int>(grown));
        }
        if (player->energy >= mostEnergy) since_.erase(player->mid);
    }
}

}  // namespace solvane::standin
