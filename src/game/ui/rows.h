// Bases of list rows.
#pragma once
#include <memory>

#include "game/ui/layoututil.h"
#include "game/ui/parts.h"
#include "platform/kit/list.h"

namespace solvane {

// A row with a background that shows whether a finger is down on it. A row makes its parts in initialize(), the
// background among them, and shows data() in commitData().
class ListItemRenderer : public ListRow {
  protected:
    // The background gives the row its size. Rows that want to be seen add it as their lowest child.
    Ref<Picture> bg;
    Ref<Texture> bgNormalTexture, bgFocusTexture;  // without and with a finger

    Point naturalSize() const override { return bg ? Point{bg->width(), bg->height()} : Point{}; }
    void pressChanged() override {
        if (bg) bg->setTexture(touchId() < 0 ? bgNormalTexture : bgFocusTexture);
    }
};

// A row whose look is a layout.
class LayoutListItemRender : public ListItemRenderer, public Parts {
  public:
    LayoutListItemRender();
    // A gray row takes no touches.
    bool isGray() const { return gray_; }
    void setGray(bool gray);

  protected:
    void buildLayoutByName(std::string_view data, std::string_view layout);  // from the shared assets
    // After building: the row is as large as its layout is now.
    void initOriginRenderItems();
    LayoutUitl* layoutUtil() const { return layout_.get(); }

  private:
    std::unique_ptr<LayoutUitl> layout_;
    bool gray_ = false;
};

}  // namespace solvane
