/*
 * Lays the pictures of goods over a view's slots and remembers one for each slot, so that a new
 * picture replaces the old one.
 */
#include "game/social/mail/mailviewmanager.h"

#include "game/data/shopdata.h"
#include "game/shell/assets.h"

namespace solvane {

void MailViewManager::showFileImage(int index, const ShopData* item) {
    constexpr double edge = 12;
    Ref<Picture>& picture = pictures_[static_cast<std::size_t>(index)];
    if (picture) picture->dispose();
    picture = nullptr;
    if (!item || !slot(index)) return;
    // Measured within content(), because the picture becomes its child and not the slot's. A slot
    // 100 wide gives a picture 76 wide.
    const Rect frame = slot(index)->bounds(&content());
    picture = Assets::sAsset().getGoodsImageByRect(
        item->typeID, item->frameID, {frame.x + edge, frame.y + edge, frame.width - 2 * edge, frame.height - 2 * edge});
    if (!picture) return;
    picture->name = "goods_" + std::to_string(index + 1);
    // The picture covers its slot, and touches must go through to the slot's own listener.
    picture->setTouchable(false);
    content().add(picture);
}

void MailViewManager::clearFileList() {
    for (int i = 0; i < slotCount; ++i) showFileImage(i, nullptr);
}

}  // namespace solvane
