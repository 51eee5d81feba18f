/*
 * Ties connections to accounts and answers a few requests about servers itself. What arrives
 * before the login waits in link.early and is obeyed in its old order once the features have heard
 * of the player. An account has one link at a time: a new login sends the former one away.
 */
#include "gamehost.h"

#include <algorithm>
#include <utility>

#include "feature.h"
#include "game/net/messages/directory.h"

namespace solvane::standin {

// The twentieth still waits; one more closes the link.
constexpr std::size_t mostEarly = 20;  // requests before a login

GameHost::GameHost(Engine& engine, Faults& faults, World& world)
    : SocketHost(engine, faults, world, "game", toGame::Login::id) {
    answer<toGame::Login>([this](Link& link, const auto& asked) { logIn(link, asked); });
    answer<toGame::KeepAlive>([](Link&, const auto&) {});
    answer<toGame::ScreenPlace>([](Link& link, const auto& told) { link.who->place = told.place; });
    answer<toGame::ServerList>([this](Link& link, const auto&) { link.send(fromGame::ServerList{0, servers}); });
    answer<toGame::AllocateServer>([this](Link& link, const auto& asked) {
        auto at =
            std::find_if(servers.begin(), servers.end(), [&](const ServerData& s) { return s.svtype == asked.type; });
        // A type that no server has is answered with the ID 0.
        link.send(fromGame::AllocateServer{0, at == servers.end() ? 0 : at->serverID});
    });
}

void GameHost::early(Link& link, int id, const std::string& body) {
    if (link.early.size() == mostEarly) return link.close();
    link.early.emplace_back(id, body);
}

void GameHost::logIn(Link& link, const toGame::Login& asked) {
    Account* account = world_.find(asked.mid, asked.key);
    if (!account) return link.close();
    // Asked before link.who is set, so that it finds the former link and not this one.
    if (Link* other = linkOf(account); other && other != &link) {
        other->send(fromGame::LoginRepeat{});
        other->close();
        other->who = nullptr;
    }
    link.who = account;
    link.send(fromGame::LoginDone{.onlineSeconds = account->secondsToday});
    world_.features.tell(&Feature::loggedIn, link);
    // The queue is emptied before the first request is obeyed, so none can be run twice.
    for (const auto& [id, request] : std::exchange(link.early, {})) obey(link, id, request);
}

// Features hear of it only when no other link holds the account, so a player who came in anew
// isn't reported as gone.
void GameHost::left(Link& link) {
    if (link.who && !linkOf(link.who)) world_.features.tell(&Feature::left, *link.who);
}

}  // namespace solvane::standin
