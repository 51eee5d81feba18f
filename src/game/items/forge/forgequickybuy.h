// The four stones of a synthesis or addition page, for sale beside its button. After its first second the end of any
// touch hides it.
#pragma once
#include "game/data/goodslist.h"
#include "game/items/forge/forgedonetip.h"

namespace solvane {

class ForgeQuickyBuy : public Group, public Parts {
  public:
    explicit ForgeQuickyBuy(ForgeKind kind);  // hidden
    void show();
    Signal<const GoodsList::Item&> quickyBuyDoneSignal;  // with the heap of the stone that was bought

  private:
    void offer(Group& button, const Ref<ShopData>& stone, const std::string& label);
    void touchedAnywhere(TouchEvent& event);
};

}  // namespace solvane
