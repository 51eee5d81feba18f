/*
 * Carries a feature's calls on to the stage: its hosts, engine and gateway. Who is online is
 * worked out from the game host's links at each call, so no list has to be kept in step.
 */
#include "feature.h"

#include "stage.h"

namespace solvane::standin {

Feature::Feature(Stage& stage) : world(stage.world), stage_(stage) {}

SocketHost& Feature::game() const { return stage_.game; }
SocketHost& Feature::copy() const { return stage_.copy; }
const Patience& Feature::patience() const { return stage_.battle.patience; }

std::vector<Account*> Feature::online() const {
    std::vector<Account*> players;
    for (const auto& link : game().links()) {
        // An account counts only by the link that linkOf gives for it, so a second link of the
        // same account doesn't list the player twice.
        if (game().linkOf(link->who) == link.get()) players.push_back(link->who);
    }
    return players;
}

bool Feature::isOnline(const Account& account) const { return game().linkOf(&account) != nullptr; }

void Feature::later(double seconds, std::function<void()> call) { stage_.engine.later(seconds, std::move(call)); }

void Feature::addMethod(const std::string& name, Gateway::Method rule) { stage_.gateway.answer(name, std::move(rule)); }
void Feature::addPage(const std::string& path, Gateway::Page rule) { stage_.gateway.serve(path, std::move(rule)); }

void Features::keep(Archive& archive) {
    for (const Entry& entry : all_) archive(entry.name, *entry.feature);
}

}  // namespace solvane::standin
