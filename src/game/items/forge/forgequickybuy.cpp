/*
 * Sells the stone of each forging attribute and hands what was bought to whoever listens. The
 * constructor makes one button per attribute through offer(), show() reveals the group, and
 * touchedAnywhere() hides it again. A purchase still reports back when the group has been hidden
 * in the meantime.
 */
#include "game/items/forge/forgequickybuy.h"

#include "game/data/forging.h"
#include "game/data/shopdatalist.h"
#include "game/items/shop/shopmanager.h"
#include "game/items/tips/goodsviews.h"
#include "platform/display/display.h"
#include "platform/loop.h"

namespace solvane {

ForgeQuickyBuy::ForgeQuickyBuy(ForgeKind kind) : Parts(make<Group>()) {
    name = "quickBuy";
    setVisible(false);
    LayoutUitl("synthesisView").buildLayout("forgeBuyButtonGroup", *add(&content()));
    for (std::size_t i = 0; i < Forging::attributes.size(); ++i) {
        const Forging::Attribute& attribute = Forging::attributes[i];
        const auto [typeID, frameID] = kind == SYNTHESIS ? attribute.bestSynthesisStone : attribute.additionStone;
        const Ref<ShopData> stone = ShopDataList::instance().getSingleData(typeID, frameID);
        // The synthesis label loses its level: "Ruby LV5" becomes "Ruby ". A name without "LV"
        // stays whole, since find() then gives npos.
        offer(groupOf(*this, "btn" + std::to_string(i)), stone,
              kind == SYNTHESIS ? stone->name.substr(0, stone->name.find("LV")) : stone->name);
    }
}

void ForgeQuickyBuy::offer(Group& button, const Ref<ShopData>& stone, const std::string& label) {
    button.addAt(make<GoodsDetailView>(boxOf(button.find("stoneImg")), stone), 1)->setTouchable(false);
    if (auto* text = button.find<TextBox>("text")) text->setText(label);
    const Callback<> bought(this, [this, stone] {
        // Looked up only after the purchase, because the bag may have held no such heap when the
        // button was made.
        const GoodsList::Item heap = GoodsList::instance().getGoodsById(stone->typeID, stone->frameID);
        if (heap) quickyBuyDoneSignal.dispatch(heap);
    });
    button.reportTaps();
    button.on(Event::tap).add(this, [stone, bought] { ShopManager::instance().showBuyDlgByData(stone, bought); });
}

void ForgeQuickyBuy::show() {
    // A second tap while it is shown must not add a second timer and listener.
    if (visible()) return;
    setVisible(true);
    after(1, this, [this] { Display::game().stage().onTouch().add(this, &ForgeQuickyBuy::touchedAnywhere); });
}

void ForgeQuickyBuy::touchedAnywhere(TouchEvent& event) {
    Stage& top = Display::game().stage();
    if (!event.find(top, TouchPhase::ended)) return;
    top.onTouch().remove(this, &ForgeQuickyBuy::touchedAnywhere);
    setVisible(false);
}

}  // namespace solvane
