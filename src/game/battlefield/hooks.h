// What a fight asks of the folders above it, and what they tell it. Each does nothing until src/app puts the real one
// in place (Client::use).
#pragma once
#include "game/data/playerdata.h"
#include "platform/client.h"
#include "platform/display/node.h"

namespace solvane {

// What the road into a fight knows of it. Who opens the fight writes it; the fight's screen clears it when it goes.
struct FightKind {
    static FightKind& instance() { return Client::of<FightKind>(); }
    bool isRankFight = false;    // a challenge of the arena: ends there, without cards
    bool isCoupleFight = false;  // side by side with the partner
};

class FightServices {
  public:
    static FightServices& instance() { return Client::of<FightServices>(); }
    virtual ~FightServices() = default;
    virtual void buyAutoFight(int /*typeID*/, int /*frameID*/) {}  // offers the ticket for an automatic fight
    virtual void useMissionGoods(int /*typeID*/, int /*frameID*/, Callback<> /*used*/) {}  // hands it in
    // The picture of an item, fitted into the box; may be none.
    virtual Ref<Node> goodsDetailView(const Rect& /*box*/, const Ref<GoodsData>& /*item*/) { return nullptr; }
};

}  // namespace solvane
