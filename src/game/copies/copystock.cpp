#include "game/copies/copystock.h"

#include <nlohmann/json.hpp>

#include "game/data/copylist.h"
#include "game/gateway/remoting.h"
#include "game/net/copyserver.h"
#include "game/net/servermanager.h"
#include "game/shell/application.h"

namespace solvane {

void askStars(const Stocktaking::Ends& ends) {
    auto answered = [ends](const Value& reply) {
        if (succeeded(reply)) CopyList::instance().setGradeData(member(reply, "info"));
        ends.known();
    };
    Remoting::instance().getCopyGrade({{&Application::instance(), answered}, ends.lost});
}

void askLivesAndTries(const Stocktaking::Ends& ends) {
    auto answered = [ends] { ends.known(); };
    Owner* app = &Application::instance();
    switch (ServerManager::instance().copyType()) {
        case ServerManager::DUPLICATE:
            return CopyServer::instance().getFreeReliveTimes({{app, answered}, ends.lost});
        case ServerManager::ENDLESS:
            return CopyServer::instance().getEndlessData({{app, answered}, ends.lost});
        default:
            ends.known();
    }
}

}  // namespace solvane
