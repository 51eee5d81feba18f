#include "teamrooms.h"

namespace solvane::standin {

TeamRoomRules::TeamRoomRules(Stage& stage) : Feature(stage) {
    onCopy(&TeamRoomRules::roomList);
    onCopy(&TeamRoomRules::createRoom);
    onCopy(&TeamRoomRules::joinRoom);
    onCopy(&TeamRoomRules::quickMatch);
    onCopy(&TeamRoomRules::findRoom);
    onCopy(&TeamRoomRules::backToRoom);
    onCopy(&TeamRoomRules::bornPoints);
    onCopy(&TeamRoomRules::bossBornPoints);
    onCopy(&TeamRoomRules::reliveInBossRoom);
}

void TeamRoomRules::roomList(Link& link, const toCopy::RoomList&) { link.send(fromCopy::RoomList{}); }

void TeamRoomRules::createRoom(Link& link, const toCopy::CreateRoom&) { link.send(fromCopy::CreateRoom{}); }

void TeamRoomRules::joinRoom(Link& link, const toCopy::JoinRoom&) { link.send(fromCopy::JoinRoom{}); }

void TeamRoomRules::quickMatch(Link& link, const toCopy::QuickMatch&) { link.send(fromCopy::QuickMatch{}); }

void TeamRoomRules::findRoom(Link& link, const toCopy::FindRoom& asked) {
    link.send(fromCopy::FindRoom{0, asked.roomId});
}

void TeamRoomRules::backToRoom(Link& link, const toCopy::BackToRoom&) { link.send(fromCopy::BackToRoom{}); }

void TeamRoomRules::bornPoints(Link& link, const toCopy::BornPoints&) { link.send(fromCopy::BornPoints{}); }

void TeamRoomRules::bossBornPoints(Link& link, const toCopy::BossBornPoints&) { link.send(fromCopy::BossBornPoints{}); }

void TeamRoomRules::reliveInBossRoom(Link& link, const toCopy::ReliveInBossRoom&) {
    link.send(fromCopy::ReliveInBossRoom{0, static_cast<int>(link.who->coin)});
}

}  // namespace solvane::standin
