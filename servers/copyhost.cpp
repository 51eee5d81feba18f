#include "copyhost.h"

#include "feature.h"
#include "game/net/messages/login.h"

namespace solvane::standin {

CopyHost::CopyHost(Engine& engine, Faults& faults, World& world) : RuledHost(engine, faults, "copy"), world_(world) {
    answer<toCopy::Login>([this](Link& link, const auto& asked) {
        Account* account = world_.find(asked.uid, asked.key);
        if (!account) return link.close();
        link.who = account;
        link.send(fromCopy::Login{});
    });
}

void CopyHost::received(Link& link, int id, const std::string& body) {
    if (!link.who && id != toCopy::Login::id) return link.close();
    RuledHost::received(link, id, body);
}

void CopyHost::left(Link& link) {
    if (link.who) world_.features.tell(&Feature::leftCopy, link);
}

}  // namespace solvane::standin
