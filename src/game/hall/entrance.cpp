/*
 * Runs the steps one after another: loading picture and wait, atlases, connection, then ready. A
 * failed step or the end of the wait leads back to the hall; after ready, the screen must call
 * arrived itself, or the wait runs on.
 */
#include "game/hall/entrance.h"

#include "game/net/servermanager.h"
#include "game/shell/hooks.h"
#include "platform/kit/navigator.h"

namespace solvane {

void BattleEntrance::open(ScreenFiles& files, std::vector<std::string> atlases, Callback<> ready) {
    LoadingOverlay::instance().showLoading();
    waiting_.begin({this, &BattleEntrance::giveUp});
    auto connect = [this, ready] {
        ServerManager::instance().connectServer({this, [ready] { ready(); }}, {this, &BattleEntrance::turnBack});
    };
    files.load({.atlases = std::move(atlases)}, {this, connect}, {this, &BattleEntrance::turnBack});
}

void BattleEntrance::arrived() {
    waiting_.end();
    LoadingOverlay::instance().hiddenLoading();
}

// Unlike a refusal, a timeout can leave the attempt open, so it is given up first.
void BattleEntrance::giveUp() {
    ServerManager::instance().giveUpBattle();
    turnBack();
}

void BattleEntrance::turnBack() {
    arrived();
    Navigator::instance().show("HALL");
}

}  // namespace solvane
