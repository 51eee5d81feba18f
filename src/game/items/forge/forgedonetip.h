// What a synthesis or addition has done to the four attributes of an item. Its rows slide in, stay for three seconds
// and slide out; a touch brings them to rest, the next one ends it.
#pragma once
#include <array>
#include <vector>

#include "game/data/goodsdata.h"
#include "game/ui/parts.h"

namespace solvane {

enum ForgeKind { SYNTHESIS, ADDITION };

class ForgeDoneTip : public Group, public Parts {
  public:
    explicit ForgeDoneTip(ForgeKind kind);
    void setBeforeForgeData(const GoodsData& goods);
    void setAfterForgeData(const GoodsData& goods);  // what has risen turns red
    void show(Group& screen, Point corner);

  private:
    std::string rowName(std::size_t row) const { return "attr" + std::to_string(row); }
    TextBox* textIn(std::size_t row, std::string_view text) const;
    int secondValue(const GoodsData& goods, std::size_t row) const;
    void slideOut();
    void touched();

    ForgeKind kind_;
    std::array<int, 4> before_{};  // second values
    std::vector<Node*> sliding_;
    int exitCall_ = 0;  // while it enters or stays
};

}  // namespace solvane
