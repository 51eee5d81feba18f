#include "copyhost.h"

#include "platform/base/log.h"

namespace solvane::standin {

CopyHost::CopyHost(Engine& engine, Faults& faults, World& world) : SocketHost(engine, faults, "copy"), world_(world) {}

void CopyHost::received(Link& link, int id, const std::string& body) {
    if (!link.who && id != toCopy::Login::id) return link.close();
    if (!dispatch<CopyRequests>(*this, link, id, body)) {
        logLine(LogLevel::error, "copy server", "can't read request " + std::to_string(id));
    }
}

void CopyHost::on(Link& link, const toCopy::Login& asked) {
    link.who = world_.find(static_cast<std::uint32_t>(asked.uid), asked.key);
    if (!link.who) return link.close();
    link.send(fromCopy::Login{});
}

void CopyHost::on(Link& link, const toCopy::RoomList&) { link.send(fromCopy::RoomList{}); }
void CopyHost::on(Link& link, const toCopy::CreateRoom&) { link.send(fromCopy::CreateRoom{}); }
void CopyHost::on(Link& link, const toCopy::JoinRoom&) { link.send(fromCopy::JoinRoom{}); }
void CopyHost::on(Link& link, const toCopy::QuickMatch&) { link.send(fromCopy::QuickMatch{}); }
void CopyHost::on(Link& link, const toCopy::FindRoom& asked) { link.send(fromCopy::FindRoom{0, asked.roomId}); }

void CopyHost::on(Link& link, const toCopy::BackToRoom&) { link.send(fromCopy::BackToRoom{}); }

void CopyHost::on(Link& link, const toCopy::BornPoints&) { link.send(fromCopy::BornPoints{}); }
void CopyHost::on(Link& link, const toCopy::BossBornPoints&) { link.send(fromCopy::BossBornPoints{}); }
void CopyHost::on(Link& link, const toCopy::ReliveInBossRoom&) {
    link.send(fromCopy::ReliveInBossRoom{0, static_cast<int>(link.who->coin)});
}
void CopyHost::on(Link& link, const toCopy::ReliveInNormal&) {
    link.send(fromCopy::ReliveInNormal{0, static_cast<int>(link.who->coin)});
}
void CopyHost::on(Link& link, const toCopy::FreeReliveTimes&) { link.send(fromCopy::FreeReliveTimes{}); }
void CopyHost::on(Link& link, const toCopy::UseFreeRelive&) { link.send(fromCopy::UseFreeRelive{1}); }

void CopyHost::on(Link& link, const toCopy::TowerData&) { link.send(fromCopy::TowerData{1, 1}); }
void CopyHost::on(Link& link, const toCopy::TowerMonsters&) { link.send(fromCopy::TowerMonsters{1}); }
void CopyHost::on(Link& link, const toCopy::TowerNext& asked) { link.send(fromCopy::TowerNext{1, asked.level}); }
void CopyHost::on(Link& link, const toCopy::TowerRelive&) { link.send(fromCopy::TowerRelive{1}); }
void CopyHost::on(Link& link, const toCopy::TowerFreeRelive& asked) {
    link.send(fromCopy::TowerFreeRelive{1, asked.level});
}
void CopyHost::on(Link& link, const toCopy::TowerRanks&) { link.send(fromCopy::TowerRanks{}); }
void CopyHost::on(Link& link, const toCopy::TowerBuyTime&) { link.send(fromCopy::TowerBuyTime{1}); }
void CopyHost::on(Link& link, const toCopy::FlyToTop&) { link.send(fromCopy::FlyToTop{1}); }

void CopyHost::on(Link& link, const toCopy::UnionFightInfo&) { link.send(fromCopy::UnionFightInfo{}); }
void CopyHost::on(Link& link, const toCopy::UnionFightStart&) { link.send(fromCopy::UnionFightState{1}); }
void CopyHost::on(Link& link, const toCopy::UnionFightRanks&) { link.send(fromCopy::UnionFightRanks{}); }
void CopyHost::on(Link& link, const toCopy::UnionFightReward&) { link.send(fromCopy::UnionFightReward{1}); }

}  // namespace solvane::standin
