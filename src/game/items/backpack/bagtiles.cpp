/*
 * Fills the tiles of item lists from their row data. The base tile puts the goods' picture into
 * the layout, and the bag's tile calls it first, then adds texts, count and badge. Tiles are
 * filled again when their data change, so the old picture is disposed of before the new one is
 * made.
 */
#include "game/items/backpack/bagtiles.h"

#include "game/items/tips/goodsviews.h"
#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "platform/display/display.h"

namespace solvane {

void BagItemRender::build(std::string_view layoutData, std::string_view layoutName) {
    buildLayoutByName(layoutData, layoutName);
    showPart("focus", false);
}

void BagItemRender::commitData() {
    if (picture_) picture_->dispose();
    const Ref<GoodsData> goods = item();
    Node* place = part("picture");
    if (!goods || !place) return;
    // The name doubles as a memory of which item lay here: going from "item41" to "item42" under a
    // finger ends that touch, while the same item merely updated keeps it.
    const std::string newName = "item" + std::to_string(goods->onlyID);
    if (name != newName && touchId() >= 0) {  // the finger was on what has moved up or gone
        endTouch();
        Display::forgetTap();
    }
    name = newName;
    picture_ = Assets::sAsset().getGoodsImageByRect(goods->typeID, goods->frameID, boxOf(place));
    if (!picture_) return;
    picture_->setTouchable(false);  // a touch on it would end with it
    content().insertBelow(picture_.get(), place);
}

void BackpackItemRenderer::commitData() {
    BagItemRender::commitData();
    const Ref<GoodsData> goods = item();
    if (!goods) return;
    setText("name", goods->name);
    setText("level", LangManager::t("needLevel") + std::to_string(goods->lowerlevel) + LangManager::t("levelUnit"));
    const bool isRented = GoodsData::isRentFromOther(goods->onlyID);
    if (auto* validity = part<TextBox>("validity")) {
        validity->setText(isRented ? "" : goods->expiration());  // the owner's time isn't the player's
        validity->setColour(goods->isExpired() ? 0xB71B01 : 0x442405);
    }
    showCornerNumber(part<TextBox>("number"), *goods);
    // Rented wins over bound, so an item that is both shows "rent".
    const char* badge = isRented ? "rent" : goods->isbind != 0 ? "bindTip" : nullptr;
    showPart("badge", badge != nullptr);
    setText("badgeText", badge ? LangManager::t(badge) : "");
}

}  // namespace solvane
