// The champions of the tower, as the copy server ranks them. Covers the stage.
#pragma once
#include "game/net/messages/tower.h"
#include "game/ui/rows.h"
#include "game/ui/views.h"

namespace solvane {

using SingleEndlessRankData = fromCopy::TowerRanks::Row;

class EndlessRank : public UIExportSprite {
  public:
    EndlessRank();  // asks for the list
};

class EndlessRankRender : public LayoutListItemRender {
  protected:
    void initialize() override;
    void commitData() override;
};

}  // namespace solvane
