/*
 * Draws a LoadoutItem in three kinds of cell: two list rows, which take it from data() in
 * commitData(), and a loadout place, which takes it through setItem(). Each cell picks its ground
 * texture or its texts by the item's kind and then calls the shared show(). That function swaps
 * the picture lying on the layout's "pos" node. The cell keeps the picture in picture_ and passes
 * it by reference, so that the next call can take it away again.
 */
#include "game/hall/loadoutcells.h"

#include "game/items/tips/goodsviews.h"
#include "game/shell/assets.h"
#include "game/ui/tools.h"

namespace solvane {

namespace {
// Its picture over a place; none when it has none.
Ref<Node> pictureOf(const LoadoutItem& item, const Node& place) {
    if (item.kind == LoadoutItem::weapon) return make<GoodsDetailView>(boxOf(&place), item.goods);
    // The kinds add, lock and closed have no picture; null tells show() to leave the bare ground.
    if (item.kind != LoadoutItem::fightGoods) return nullptr;
    // The id becomes part of the texture name: 7 asks for "fightgoods7".
    const Ref<Texture> texture = Assets::sAsset().texture("fightgoods" + std::to_string(item.id));
    if (!texture) return nullptr;
    auto picture = make<Picture>(texture);
    SmallCodeTools::setDisplayObjectInSame(place, *picture);
    return picture;
}

// Takes the old picture away and shows that of `item` in `place`, below the text on it.
void show(const LoadoutItem& item, Group& view, std::string_view text, Ref<Node>& picture) {
    // The old picture goes first, even if the new item has none. Otherwise a place that turns from
    // a prop to `lock` would keep showing the prop.
    if (picture) picture->dispose();
    Node* place = view.find("pos");
    picture = place ? pictureOf(item, *place) : nullptr;
    if (!picture) return;
    picture->setTouchable(false);
    view.add(picture);
    // The picture has just been added last, over everything else in the view, so the text is added
    // once more to lie above it.
    if (Node* above = view.find(text)) view.add(above);
}

// "+5", or nothing when it isn't strengthened.
std::string strengthOf(const LoadoutItem& item) {
    // Skills and props come without goods and count as level 0, which gives no text.
    const int level = item.goods ? item.goods->strengthenNum : 0;
    return level == 0 ? "" : "+" + std::to_string(level);
}
}  // namespace

// ---- BtRoomPropItemListRender

void BtRoomPropItemListRender::initialize() { buildLayoutByName("btRoom", "btRoomPropItem"); }

void BtRoomPropItemListRender::commitData() {
    const auto item = data().as<LoadoutItem>();
    const char* ground = item.kind == LoadoutItem::add      ? "img_btRoomItem2"
                         : item.kind == LoadoutItem::lock   ? "img_btRoomItem3"
                         : item.kind == LoadoutItem::closed ? "img_btRoomItem4"
                                                            : "img_btRoomItem1";
    if (auto* picture = part<Picture>("img")) picture->setTexture(Assets::sAsset().texture(ground));
    show(item, content(), "", picture_);
}

// ---- BtSkillDlgItemRender

void BtSkillDlgItemRender::initialize() { buildLayoutByName("btSkillDlg", "weaponAndProp"); }

void BtSkillDlgItemRender::commitData() {
    const auto item = data().as<LoadoutItem>();
    // Looked up for fightGoods only: a weapon's id stays 0 and its texts come from `goods`.
    const FightGoodsData* fightGoods =
        item.kind == LoadoutItem::fightGoods ? GoodsList::instance().getFightDataByID(item.id) : nullptr;
    if (fightGoods) {
        setText("title", fightGoods->name);
        setText("desc", fightGoods->info);
    } else if (item.goods) {
        setText("title", item.goods->name);
        setText("desc", item.goods->dec);
    }
    setText("addText", strengthOf(item));
    show(item, content(), "addText", picture_);
}

// ---- BtSelectItem

BtSelectItem::BtSelectItem() { buildLayout("publicComponent", "btSelectItem"); }

void BtSelectItem::setItem(const LoadoutItem& item) {
    // Kept before anything is drawn, since item() and isEmpty() answer from it.
    item_ = item;
    const char* ground = item.kind == LoadoutItem::lock     ? "pComponentSelectItem3"
                         : item.kind == LoadoutItem::closed ? "pComponentSelectItem4"
                                                            : "pComponentSelectItem1";
    if (auto* picture = part<Picture>("img")) picture->setTexture(Assets::sAsset().texture(ground));
    setText("text", strengthOf(item));
    show(item, content(), "text", picture_);
}

}  // namespace solvane
