// The unions that have beaten their boss, the fastest first, and the reward for the own union's place. A panel of the
// entry dialog, on whose connection it asks.
#pragma once
#include <string>

#include "game/net/messages/unionboss.h"
#include "game/ui/buttons.h"
#include "game/ui/request.h"
#include "game/union/common/unionrow.h"

namespace solvane {

class UnionBossRank : public Group, public Parts {
  public:
    UnionBossRank();  // hidden
    void show();      // at once; the rows are asked for anew
    Signal<> closeSignal;

  private:
    void onRanks(const fromCopy::UnionFightRanks& reply);
    std::string whyNoReward() const;
    void claim();

    PlacedList* list_ = nullptr;
    Ref<FashionButton> rewardButton_;
    int rankNum_ = 0;  // of the own union; 0 = it has none
    bool isReward_ = false;
    Request listing_{"noAnswer"}, claiming_{"unionNoAnswer"};
};

struct RankedUnion {
    int rank = 0;  // from 1
    fromCopy::UnionFightRanks::Row row;
};

class UnionBossFightRankRender : public UnionRow<RankedUnion> {
  public:
    UnionBossFightRankRender();
    static std::string fightTime(int seconds);  // "05", "01:05", "01:00:05"

  private:
    void show(const RankedUnion& shown) override;
};

}  // namespace solvane
