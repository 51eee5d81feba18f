#include "game/ui/rows.h"

namespace solvane {

LayoutListItemRender::LayoutListItemRender() : Parts(make<Group>()) { add(&content()); }

void LayoutListItemRender::buildLayoutByName(std::string_view data, std::string_view layout) {
    layout_ = std::make_unique<LayoutUitl>(data);
    layout_->buildLayout(layout, content());
}

void LayoutListItemRender::initOriginRenderItems() {
    bgNormalTexture = bgFocusTexture = Texture::empty();
    bg = make<Picture>(bgNormalTexture);
    bg->setWidth(content().width());
    bg->setHeight(content().height());
}

void LayoutListItemRender::setGray(bool gray) {
    gray_ = gray;
    setTouchable(!gray);
    setSaturation(gray ? -1 : 0);
}

}  // namespace solvane
