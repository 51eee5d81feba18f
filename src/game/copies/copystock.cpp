/*
 * Fetches a player's stars, free relives or tower state again and reports through the two ends,
 * known and lost, how the asking went. Which server call is made for lives and tries depends on
 * the kind of copy that is connected.
 */
#include "game/copies/copystock.h"

#include <nlohmann/json.hpp>

#include "game/copies/single/copygameworld.h"
#include "game/data/copylist.h"
#include "game/gateway/remoting.h"
#include "game/net/copyserver.h"
#include "game/net/servermanager.h"
#include "game/shell/application.h"
#include "platform/kit/navigator.h"

namespace solvane {

void askStars(const Resync::Ends& ends) {
    auto answered = [ends](const Value& reply) {
        // A refusal leaves the old grades in place but still counts as an answer.
        if (succeeded(reply)) CopyList::instance().setGradeData(member(reply, "info"));
        ends.known();
    };
    Remoting::instance().getCopyGrade({{&Application::instance(), answered}, ends.lost});
}

void askLivesAndTries(const Resync::Ends& ends) {
    auto askLives = [ends] { CopyServer::instance().getFreeReliveTimes({ends.known, ends.lost}); };
    ServerManager& servers = ServerManager::instance();
    // A run alone outlives its line, with which the answer about a life may have gone.
    const auto* run = dynamic_cast<CopyGameWorld*>(Navigator::instance().activeScreen());
    // Here the line has to be made anew first; askLives runs once it stands, and a failure goes to
    // lost.
    if (servers.copyType() == 0 && run && run->isLifeInDoubt())
        return servers.connectCopy(ServerManager::DUPLICATE, {{&Application::instance(), askLives}, ends.lost}, "");
    switch (servers.copyType()) {
        case ServerManager::DUPLICATE:
            return askLives();
        case ServerManager::ENDLESS:
            return CopyServer::instance().getEndlessData({ends.known, ends.lost});
        default:
            // There is nothing to ask, but whoever waits must still be told.
            ends.known();
    }
}

}  // namespace solvane
