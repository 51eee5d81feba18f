// The union's boss. All is refused yet.
#pragma once
#include "game/net/messages/unionboss.h"
#include "servers/feature.h"

namespace solvane::standin {

class UnionBossRules : public Feature {
  public:
    explicit UnionBossRules(Stage& stage);

  private:
    void info(Link& link, const toCopy::UnionFightInfo&);
    void start(Link& link, const toCopy::UnionFightStart&);
    void ranks(Link& link, const toCopy::UnionFightRanks&);
    void reward(Link& link, const toCopy::UnionFightReward&);
};

}  // namespace solvane::standin
