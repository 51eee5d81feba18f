#include "game/ui/tipframe.h"

#include <cmath>

#include "game/shell/assets.h"

namespace solvane {

namespace {

// The end piece with a bar that runs on to the centre piece where there is room for it.
Ref<Group> titleHalf(double width, double centreWidth) {
    auto half = make<Group>();
    Ref<Picture> end = Assets::picture("q137"), bar = Assets::picture("q136");
    double span = width / 2 - end->width() - centreWidth / 2;
    if (span > 0) {
        constexpr double under = 12;  // its neighbours, where its stretched ends fade
        bar->setPosition(end->width() - under, 0);
        bar->setWidth(span + 2 * under);
        half->add(bar);
    }
    half->add(end);
    return half;
}
}  // namespace

void pinCorners(Group& dialog, const Rect& frame) {
    constexpr double beside = 4, above = 8;  // those of the widest dialogs fit a 4:3 window
    for (int x : {1, -1}) {
        for (int y : {1, -1}) {
            auto* corner = dialog.add(Assets::picture("chat_corner"));
            corner->setScale(x, y);
            corner->setPosition((x > 0 ? frame.x : frame.right()) - x * beside,
                                (y > 0 ? frame.y : frame.bottom()) - y * above);
        }
    }
}

TipDialogBg::TipDialogBg(double width, double height) {
    constexpr double border = 25;
    auto back = make<NineSlice>(Assets::sAsset().texture("tip_dlg_image"), Rect{border, border, 123, 113});
    back->setWidth(width);
    back->setHeight(height);
    auto fill = make<Quad>(width - 2 * border, height - 2 * border, 0xFDD598);
    fill->setPosition(border, border);
    Ref<Picture> centre = Assets::picture("q135");
    centre->setPosition(std::trunc((width - centre->width()) / 2), 0);
    Ref<Group> left = titleHalf(width, centre->width()), right = titleHalf(width, centre->width());
    right->setScale(-1, 1);
    right->setPosition(width, 0);
    for (const Ref<Node>& child :
         {Ref<Node>(back), Ref<Node>(fill), Ref<Node>(left), Ref<Node>(right), Ref<Node>(centre)}) {
        add(child);
    }
}

}  // namespace solvane
