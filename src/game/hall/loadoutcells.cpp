#include "game/hall/loadoutcells.h"

#include "game/shell/assets.h"
#include "game/ui/tools.h"

namespace solvane {

namespace {
// Takes the old picture away and shows that of `item` in `place`, below the text on it.
void show(const LoadoutItem& item, Group& view, std::string_view text, Ref<Picture>& picture) {
    if (picture) picture->dispose();
    Node* place = view.find("pos");
    picture = place ? pictureOf(item, *place) : nullptr;
    if (!picture) return;
    view.add(picture);
    if (Node* above = view.find(text)) view.add(above);
}
}  // namespace

Ref<Picture> pictureOf(const LoadoutItem& item, const Node& place) {
    ResAssetManager& assets = Assets::sAsset();
    Ref<Picture> picture;
    if (item.kind == LoadoutItem::fightGoods) {
        Ref<Texture> texture = assets.texture("fightgoods" + std::to_string(item.id));
        if (!texture) return nullptr;
        picture = make<Picture>(texture);
        SmallCodeTools::setDisplayObjectInSame(place, *picture);
    } else if (item.kind == LoadoutItem::weapon && item.goods) {
        const Rect box{place.x(), place.y(), place.width(), place.height()};
        picture = assets.getGoodsImageByRect(item.goods->typeID, item.goods->frameID, box);
    }
    if (picture) picture->setTouchable(false);
    return picture;
}

std::string strengthOf(const LoadoutItem& item) {
    const int level = item.goods ? item.goods->strengthenNum : 0;
    return level == 0 ? "" : "+" + std::to_string(level);
}

// ---- BtRoomPropItemListRender

void BtRoomPropItemListRender::initialize() {
    buildLayoutByName("btRoom", "btRoomPropItem");
    initOriginRenderItems();
}

void BtRoomPropItemListRender::commitData() {
    const auto item = data().as<LoadoutItem>();
    const char* ground = item.kind == LoadoutItem::add    ? "img_btRoomItem2"
                         : item.kind == LoadoutItem::lock ? "img_btRoomItem3"
                                                          : "img_btRoomItem1";
    if (auto* picture = part<Picture>("img")) picture->setTexture(Assets::sAsset().texture(ground));
    show(item, content(), "", picture_);
}

// ---- BtSkillDlgItemRender

void BtSkillDlgItemRender::initialize() {
    buildLayoutByName("btSkillDlg", "weaponAndProp");
    initOriginRenderItems();
}

void BtSkillDlgItemRender::commitData() {
    const auto item = data().as<LoadoutItem>();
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
    item_ = item;
    const bool isLocked = item.kind == LoadoutItem::lock;
    if (auto* ground = part<Picture>("img"))
        ground->setTexture(Assets::sAsset().texture(isLocked ? "pComponentSelectItem3" : "pComponentSelectItem1"));
    setText("text", strengthOf(item));
    show(item, content(), "text", picture_);
}

}  // namespace solvane
