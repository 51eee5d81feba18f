/*
 * Draws goods as tappable pictures and framed slots, and opens the tip that suits what was tapped.
 * A detail view fits its picture on construction; once addEvent has run, a tap sets equipment
 * beside its worn counterpart if asked to, and otherwise opens a single tip. A slot stores quality
 * colour and chosen state separately and derives its frame from both, so changing one keeps the
 * other.
 */
#include "game/items/tips/goodsviews.h"

#include <algorithm>

#include "game/data/currency.h"
#include "game/data/playerdatalist.h"
#include "game/items/tips/itemtip.h"
#include "game/shell/assets.h"
#include "game/ui/tools.h"

namespace solvane {

namespace {

Ref<NineSlice> slotFrame(const std::string& picture, const Rect& box) {
    auto frame = make<NineSlice>(Assets::sAsset().texture(picture), Rect{24, 24, 48, 48});
    setBox(*frame, box);
    return frame;
}

// Matches by typeID alone and takes the first hit. Null when nothing matches, which makes openTip
// fall back to the single tip.
GoodsList::Item wornLike(const ShopData& item) {
    for (const GoodsList::Item& worn : selfData().getPropData()) {
        if (worn->typeID == item.typeID) return worn;
    }
    return nullptr;
}

}  // namespace

Rect boxOf(const Node* place) { return place ? Rect{place->x(), place->y(), place->width(), place->height()} : Rect{}; }

// ---- GoodsDetailView

GoodsDetailView::GoodsDetailView(const Rect& box, Ref<ShopData> item, bool compare)
    : item_(std::move(item)), compare_(compare) {
    name = "goodsIcon";
    if (!item_) return;
    picture_ = Assets::sAsset().getGoodsImageByRect(item_->typeID, item_->frameID, box);
    if (picture_) {
        picture_->setPivot(0, 0);
    } else {  // the tip can still tell what it is
        picture_ = make<Picture>(Assets::emptyTexture());
        setBox(*picture_, box);
    }
    add(picture_);
}

void GoodsDetailView::addEvent() { on(Event::tap).add(this, &GoodsDetailView::openTip); }

void GoodsDetailView::openTip() {
    if (!item_ || !picture_) return;
    if (!item_->isEquipment) return make<SmallTip>(*item_)->openNear(*this, picture_->pointTo(stage(), {0, 0}));
    const GoodsList::Item worn = compare_ ? wornLike(*item_) : nullptr;
    if (worn) return showComparison(*this, *item_, *worn);
    showItemTip(*this, *item_);
}

// ---- GoodsSlot

GoodsSlot::GoodsSlot(const Rect& box) : frame_(slotFrame("goodsSlot0", {0, 0, box.width, box.height})) {
    setPosition(box.x, box.y);
    add(frame_);
}

void GoodsSlot::show(const ShopData* item) {
    constexpr int colours = 4;
    ResAssetManager& assets = Assets::sAsset();
    // Quality is held to 1 to 4 because it becomes part of a texture name: 6 gives "goodsSlot4". 0
    // is left for the slot without an item.
    colour_ = item ? std::clamp(item->quality, 1, colours) : 0;
    showFrame();
    if (picture_) picture_->dispose();
    // The margin is 8% of the shorter side: a frame of 100 by 50 gets 4 all round, which leaves 92
    // by 42 for the picture.
    const double width = frame_->width(), height = frame_->height(), margin = 0.08 * std::min(width, height);
    const Rect inside{margin, margin, width - 2 * margin, height - 2 * margin};
    picture_ = item ? assets.getGoodsImageByRect(item->typeID, item->frameID, inside) : nullptr;
    // Index 1 puts the picture just above the frame, which is the first child.
    if (picture_) addAt(picture_, 1)->setTouchable(false);
}

void GoodsSlot::setChosen(bool chosen) {
    chosen_ = chosen;
    showFrame();
}

void GoodsSlot::showFrame() {
    frame_->setTexture(Assets::sAsset().texture("goodsSlot" + (chosen_ ? "On" : std::to_string(colour_))));
}

Ref<NineSlice> GoodsSlot::highlight(const Rect& box) {
    auto frame = slotFrame("goodsSlotOn", box);
    frame->setTouchable(false);
    return frame;
}

// ---- small things

void showCornerNumber(TextBox* text, const GoodsData& item) {
    if (!text) return;
    text->setColour(item.isEquipment ? 0xFFE08A : 0xFFFFFF);
    if (!item.isEquipment) return text->setText("x" + std::to_string(item.amount));
    // Blank at 0, so a text box used again loses its old number.
    text->setText(item.strengthenNum > 0 ? "+" + std::to_string(item.strengthenNum) : "");
}

Ref<Texture> currencyIcon(int currency) {
    return Assets::sAsset().texture(currency == Currency::gold           ? "gameGoldIcon"
                                    : currency == Currency::contribution ? "unionDevoteIcon"
                                                                         : "kestuCoinIcon");
}

}  // namespace solvane
