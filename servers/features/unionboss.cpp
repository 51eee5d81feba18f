#include "unionboss.h"

namespace solvane::standin {

UnionBossRules::UnionBossRules(Stage& stage) : Feature(stage) {
    onCopy(&UnionBossRules::info);
    onCopy(&UnionBossRules::start);
    onCopy(&UnionBossRules::ranks);
    onCopy(&UnionBossRules::reward);
}

void UnionBossRules::info(Link& link, const toCopy::UnionFightInfo&) { link.send(fromCopy::UnionFightInfo{}); }

void UnionBossRules::start(Link& link, const toCopy::UnionFightStart&) { link.send(fromCopy::UnionFightState{1}); }

void UnionBossRules::ranks(Link& link, const toCopy::UnionFightRanks&) { link.send(fromCopy::UnionFightRanks{}); }

void UnionBossRules::reward(Link& link, const toCopy::UnionFightReward&) { link.send(fromCopy::UnionFightReward{1}); }

}  // namespace solvane::standin
