// The copy server. It lets players in; team rooms, bosses, tower and union boss have no rules here yet: all is refused.
#pragma once
#include "game/net/messages/all.h"
#include "host.h"
#include "world.h"

namespace solvane::standin {

class CopyHost : public SocketHost {
  public:
    CopyHost(Engine& engine, Faults& faults, World& world);

  protected:
    void received(Link& link, int id, const std::string& body) override;
    void left(Link&) override {}

  private:
    template <class Requests, class Host>
    friend bool standin::dispatch(Host& host, Link& link, int id, const std::string& body);

    template <class M>
    void on(Link&, const M&) {}
    void on(Link& link, const toCopy::Login& asked);
    void on(Link& link, const toCopy::RoomList&);
    void on(Link& link, const toCopy::CreateRoom&);
    void on(Link& link, const toCopy::JoinRoom&);
    void on(Link& link, const toCopy::QuickMatch&);
    void on(Link& link, const toCopy::FindRoom& asked);
    void on(Link& link, const toCopy::BackToRoom&);
    void on(Link& link, const toCopy::BornPoints&);
    void on(Link& link, const toCopy::BossBornPoints&);
    void on(Link& link, const toCopy::ReliveInBossRoom&);
    void on(Link& link, const toCopy::ReliveInNormal&);
    void on(Link& link, const toCopy::FreeReliveTimes&);
    void on(Link& link, const toCopy::UseFreeRelive&);
    void on(Link& link, const toCopy::TowerData&);
    void on(Link& link, const toCopy::TowerMonsters&);
    void on(Link& link, const toCopy::TowerNext& asked);
    void on(Link& link, const toCopy::TowerRelive&);
    void on(Link& link, const toCopy::TowerFreeRelive& asked);
    void on(Link& link, const toCopy::TowerRanks&);
    void on(Link& link, const toCopy::TowerBuyTime&);
    void on(Link& link, const toCopy::FlyToTop&);
    void on(Link& link, const toCopy::UnionFightInfo&);
    void on(Link& link, const toCopy::UnionFightStart&);
    void on(Link& link, const toCopy::UnionFightRanks&);
    void on(Link& link, const toCopy::UnionFightReward&);

    World& world_;
};

}  // namespace solvane::standin
