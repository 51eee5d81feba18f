// Rows of lists of owned items. Their data: Ref<GoodsData>.
#pragma once
#include "game/data/goodsdata.h"
#include "game/ui/rows.h"

namespace solvane {

// 160 × 160: the picture alone.
class BagItemRender : public LayoutListItemRender {
  public:
    Ref<GoodsData> item() const { return data().as<Ref<GoodsData>>(); }

  protected:
    void initialize() override { build("backpack", "pickerTile"); }
    void commitData() override;
    void pressChanged() override { showPart("focus", touchId() >= 0); }
    void build(std::string_view layoutData, std::string_view layoutName);

  private:
    Ref<Picture> picture_;
};

// 168 × 170: with name, level needed, validity, count or strengthening, and whether it is rented or bound.
class BackpackItemRenderer : public BagItemRender {
  protected:
    void initialize() override { build("backpack", "bagTile"); }
    void commitData() override;
};

}  // namespace solvane
