// The endless tower. All is refused yet.
#pragma once
#include "game/net/messages/tower.h"
#include "servers/feature.h"

namespace solvane::standin {

class TowerRules : public Feature {
  public:
    explicit TowerRules(Stage& stage);

  private:
    void data(Link& link, const toCopy::TowerData&);
    void monsters(Link& link, const toCopy::TowerMonsters&);
    void next(Link& link, const toCopy::TowerNext& asked);
    void relive(Link& link, const toCopy::TowerRelive&);
    void freeRelive(Link& link, const toCopy::TowerFreeRelive& asked);
    void ranks(Link& link, const toCopy::TowerRanks&);
    void buyTime(Link& link, const toCopy::TowerBuyTime&);
    void flyToTop(Link& link, const toCopy::FlyToTop&);
};

}  // namespace solvane::standin
