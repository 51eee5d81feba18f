/*
 * Lets a player in when the world knows his uid and key; otherwise the line is closed with no
 * answer.
 */
#include "copyhost.h"

#include "feature.h"
#include "game/net/messages/login.h"

namespace solvane::standin {

CopyHost::CopyHost(Engine& engine, Faults& faults, World& world)
    : SocketHost(engine, faults, world, "copy", toCopy::Login::id) {
    answer<toCopy::Login>([this](Link& link, const auto& asked) {
        Account* account = world_.find(asked.uid, asked.key);
        if (!account) return link.close();
        link.who = account;
        link.send(fromCopy::Login{});
    });
}

void CopyHost::left(Link& link) {
    // A line that hasn't logged in has no account to tell about.
    if (link.who) world_.features.tell(&Feature::leftCopy, link);
}

}  // namespace solvane::standin
