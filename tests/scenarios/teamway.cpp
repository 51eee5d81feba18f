/*
 * Drives several players through one boss fight by tapping on each one's own screen in turn. The
 * constructor brings them to the list of rooms, gather() seats them in one room and start() gets
 * the fight going; after that awaitTurn() alternates with shoot() or pass(). These last two look
 * up who has control themselves, so they need a turn that awaitTurn() has just found.
 */
#include "scenarios/teamway.h"

#include <stdexcept>

#include "game/net/copyserver.h"
#include "scenarios/marksman.h"

namespace solvane {

void openTeamList(Player& player, const City& city, bool hero) {
    openCity(player, city, hero);
    player.tap(hero ? "level2-10" : "level1-10");
    player.waitFor("the copy server", [] { return CopyServer::instance().isConnect(); });
    player.seconds(0.4);
    player.tap("btnYes");
    player.waitFor("rooms");
}

void createTeamRoom(Player& player) {
    player.tap("btnS_creatTeam");
    player.waitFor("btnS_fight");
    player.frames(2);
}

void joinTeamRoom(Player& player) {
    player.tap("btn_quickPlay");
    player.waitFor("readyBtn");
}

Team::Team(const std::string& name, const std::vector<std::string>& ants, const City& city, int level, bool hero,
           const Player::Options& options)
    : Company(name, ants, options) {
    for (std::size_t who = 0; who < size(); ++who) {
        as(who, [&](Player& player) {
            (*this)[who].start();
            (*this)[who].enter(ants[who], level, 0, static_cast<int>(who % 2));
            openCopyHub(player);
            openTeamList(player, city, hero);
        });
    }
}

void Team::gather(std::size_t owner) {
    as(owner, createTeamRoom);
    // The owner's room must exist before anybody can join it. With owner 1 of three, the order is
    // 1, 0, 2.
    for (std::size_t who = 0; who < size(); ++who) {
        if (who != owner) as(who, joinTeamRoom);
    }
    frames(2);
}

void Team::start(std::size_t owner) {
    for (std::size_t who = 0; who < size(); ++who) {
        if (who != owner) as(who, [](Player& member) { member.tap("readyBtn"); });
    }
    frames(4);
    as(owner, [](Player& host) {
        if (host.see("countdown")) host.tap("btnS_stopFight");  // he doesn't wait for it
        host.tap("btnS_fight");
    });
    wait("the fight", [&] { return world(0) && world(0)->hasStarted() && world(0)->localController(); });
}

BossWorld* Team::world(std::size_t who) {
    return as(who, [](Player&) { return dynamic_cast<BossWorld*>(Navigator::instance().activeScreen()); });
}

std::optional<std::size_t> Team::onTurn() {
    std::optional<std::size_t> found;
    for (std::size_t who = 0; who < size(); ++who) {
        const SelfCharacterCtrl* self = world(who) ? world(who)->localController() : nullptr;
        // A player without a fight on the screen has no world and is passed over. The loop goes on
        // after a find, or a second player in control would go unnoticed.
        if (!self || !self->isCtrl()) continue;
        if (found) throw std::runtime_error("two players have control");
        found = who;
    }
    return found;
}

bool Team::awaitTurn() {
    auto isOver = [&] {
        for (std::size_t who = 0; who < size(); ++who) {
            // One running fight is enough to go on; players who have already left it count as
            // done.
            if (world(who) && !world(who)->isOver()) return false;
        }
        return true;
    };
    wait("a turn", [&] { return onTurn() || isOver(); });
    // The end outranks a turn: if somebody still has control when all fights are over, this is
    // false.
    return !isOver();
}

void Team::shoot() {
    // Throws when nobody has control.
    const std::size_t who = onTurn().value();
    BossWorld& fight = *world(who);
    as(who, [&](Player&) { FrameLoop::instance().run([&] { Marksman(fight).playTurn(); }); });
}

void Team::pass() {
    const std::size_t who = onTurn().value();
    as(who, [](Player& player) { player.tap("passBtn"); });
}

}  // namespace solvane
