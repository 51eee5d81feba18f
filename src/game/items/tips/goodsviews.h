// Pictures of goods.
#pragma once
#include "game/data/shopdata.h"
#include "game/ui/views.h"

namespace solvane {

class GoodsData;

Rect boxOf(const Node* place);  // in its parent; empty for none

// The picture of a catalogue entry or of an owned item; of none, nothing.
class GoodsDetailView : public ClickSprite {
  public:
    // Fitted into `box`, in the view's own points. With `compare` the tip of equipment opens beside that of what the
    // player wears in its place.
    GoodsDetailView(const Rect& box, Ref<ShopData> item, bool compare = false);
    void addEvent();  // from now on a tap opens its tip

  private:
    void openTip();

    Ref<ShopData> item_;
    Ref<Picture> picture_;
    bool compare_;
};

// A frame in the colour of an item's quality, with its picture.
class GoodsSlot : public Group {
  public:
    explicit GoodsSlot(const Rect& box);  // in its parent
    void show(const ShopData* item);      // none: an empty frame
    void setChosen(bool chosen);          // framed in gold

    static Ref<NineSlice> highlight(const Rect& box);  // to be laid over a slot; takes no touches

  private:
    void showFrame();

    Ref<NineSlice> frame_;
    Ref<Picture> picture_;
    int colour_ = 0;
    bool chosen_ = false;
};

// The number in the corner of an item's picture: a white "x3" of a heap, a yellow "+5" of strengthened equipment.
void showCornerNumber(TextBox* text, const GoodsData& item);

Ref<Texture> currencyIcon(int currency);

}  // namespace solvane
