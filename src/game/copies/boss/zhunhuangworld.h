// "ZHUNHUANGWORLD": the spider emperor. He comes down from his web as he weakens, and calls for helpers.
#pragma once
#include <array>

#include "game/copies/boss/bossworld.h"

namespace solvane {

class ZhunhuangWorld : public BossWorld {
  protected:
    void initialize() override;
    void startGame() override;
    Point bossSpot() const override { return bossPosition_[status_]; }
    void flushBoss() override;
    void monstersAnnounced() override;
    void bossAttackHandle(BossCtrl& boss) override;
    void bossWasHit() override;

  private:
    ZhunHuangBossCtrl* spider() const;  // none before the first turn, and when he is dead
    void takeSpots(const fromCopy::BossBornPoints& reply);
    void setPosition(ZhunHuangBossCtrl::State state);
    void flushMonster();

    // By state, unless the server names others.
    std::array<Point, 4> bossPosition_{{{1350, 150}, {1350, 300}, {1350, 680}, {1350, 680}}};
    ZhunHuangBossCtrl::State status_ = ZhunHuangBossCtrl::INIT;  // for which he has moved last
};

}  // namespace solvane
