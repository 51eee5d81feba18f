#include "chat.h"

namespace solvane::standin {

ChatRules::ChatRules(Stage& stage) : Feature(stage) {
    onGame(&ChatRules::chatToFriend);
    onGame(&ChatRules::loudSpeaker);
    onGame(&ChatRules::onlinePlayers);
    onGame(&ChatRules::inviteToFight);
}

void ChatRules::chatToFriend(Link& link, const toGame::ChatToFriend& said) {
    if (Link* other = game().linkOf(world.find(static_cast<std::uint32_t>(said.friendId)))) {
        other->send(fromGame::ChatToFriend{link.uid(), said.type, said.text, link.who->babyName});
    }
}

// Lines for the room are for those who stand on the same screen.
void ChatRules::loudSpeaker(Link& link, const toGame::LoudSpeaker& said) {
    for (const auto& other : game().links()) {
        if (!other->who || (said.type == toGame::LoudSpeaker::room && other->who->place != link.who->place)) continue;
        other->send(fromGame::LoudSpeaker{link.uid(), said.type, said.onlyID, link.who->babyName, said.text});
    }
}

void ChatRules::onlinePlayers(Link& link, const toGame::OnlinePlayers&) {
    fromGame::OnlinePlayers online;
    for (const auto& other : game().links()) {
        if (!other->who || other.get() == &link) continue;
        online.players.push_back({other->uid(), other->who->babyName, other->who->level(), 0, 3});
    }
    if (!online.players.empty()) link.send(online);
    link.send(fromGame::OnlinePlayersEnd{});
}

void ChatRules::inviteToFight(Link& link, const toGame::InviteToFight& asked) {
    if (Link* other = game().linkOf(world.find(static_cast<std::uint32_t>(asked.mid)))) {
        other->send(fromGame::InvitedToFight{link.uid(), asked.roomId, asked.pkType, asked.serverId, link.who->babyName,
                                             asked.password});
    }
}

}  // namespace solvane::standin
