/*
 * Puts a loading picture over the game and takes it away again. The constructor creates the parts
 * and draws a tip and a scene at random; their places come from fit(), which is handed to
 * followWindow() so that the layout can follow the window. ScreenOverlay owns the picture that is
 * up: showLoading() replaces it, showLoadingRatio() passes the share on to it, and hiddenLoading()
 * disposes of it.
 */
#include "app/changescreenloading.h"

#include "game/shell/assets.h"
#include "game/shell/followwindow.h"
#include "game/shell/lang.h"
#include "game/shell/mathhelper.h"
#include "game/ui/layers.h"
#include "game/ui/tools.h"
#include "platform/base/numbers.h"

namespace solvane {

ChangeScreenLoading::ChangeScreenLoading() {
    name = "screenLoading";
    ResAssetManager& assets = Assets::sAsset();
    background_ = make<Picture>(assets.texture("yfn2"));
    add(background_);
    caption_ = make<Picture>(assets.texture("loading"));
    add(caption_);

    std::vector<std::string> tips = LangManager::ta("loadingTips");
    int chosen = MathHelper::randomWithinRange(0, static_cast<int>(tips.size()) - 1);
    tip_ = make<TextBox>(Assets::visible().width, 30, tips[static_cast<std::size_t>(chosen)], 24);
    add(tip_);
    tip_->setBold(true);
    tip_->setFit(TextBox::Fit::shrink);
    tip_->setEffects(UITools::getGlowFilter(0x471C06, 1, 6, 6, 10));

    std::vector<Ref<Texture>> scenes = assets.textures("pic_");
    // Without any scene the reference stays empty, which is why fit() tests it before placing it.
    if (!scenes.empty()) {
        auto which =
            static_cast<std::size_t>(MathHelper::randomNumberWithinRange(0, static_cast<double>(scenes.size())));
        // The draw is a fraction cut down to an index: of 3 scenes, 2.7 gives 2. Should the upper
        // bound itself be drawn, 3 would lie past the end, and the minimum brings it back to 2.
        scene_ = make<Picture>(scenes[std::min(which, scenes.size() - 1)]);
        add(scene_);
        // With the pivot in its middle, fit() can centre the scene by setting it to half the
        // visible size, whatever the size of the texture.
        scene_->centrePivot();
    }

    dots_ = make<PictureAnimation>(assets.textures("po_"), 1);
    add(dots_);
    dots_->setDuration(2, 2);
    dots_->joinClock();

    percent_ = make<TextBox>(200, 40, "0%", 24);
    add(percent_);
    percent_->setFit(TextBox::Fit::shrink);
    percent_->setEffects(UITools::getGlowFilter(0x000000, 1, 4, 4, 8));
    followWindow(*this, [this] { fit(); });
}

void ChangeScreenLoading::fit() {
    const Rect seen = Assets::visible();
    setPosition(seen.x, seen.y);
    background_->setWidth(seen.width);
    background_->setHeight(seen.height);
    // The other parts hang on this one, so the order matters: the tip and the dots are placed from
    // the caption, and the percentage from the dots. With 1000 × 600 visible, the caption goes to
    // 400, 450 and the tip to a height of 500.
    caption_->setPosition(0.4 * seen.width, 0.75 * seen.height);
    tip_->setWidth(seen.width);
    tip_->setY(caption_->y() + 50);
    if (scene_) scene_->setPosition(std::floor(seen.width / 2), std::floor(seen.height / 2));
    dots_->setPosition(caption_->x() + caption_->width(), caption_->y() + caption_->height() / 2 - dots_->height() / 2);
    percent_->setPosition(dots_->x() + 50, dots_->y() - 10);
}

// The share is cut, not rounded: 0.996 shows as 99%, so that 100% doesn't appear before the work
// is done.
void ChangeScreenLoading::setRatio(double ratio) { percent_->setText(numberText(cutToInt(ratio * 100)) + "%"); }

// ---- ScreenOverlay

void ScreenOverlay::showLoading() {
    // An earlier picture goes first, or it would stay on the layer with nothing left to remove it.
    // The new one starts again at 0%.
    hiddenLoading();
    Group& front = *Layers::instance().frontLayer;
    if (Group* game = front.parent()) game->add(&front);  // on top
    shown_ = make<ChangeScreenLoading>();
    front.add(shown_);
}

void ScreenOverlay::showLoadingRatio(double ratio) {
    // A share that arrives after the picture has gone, or before there is one, is dropped.
    if (shown_) shown_->setRatio(ratio);
}

void ScreenOverlay::hiddenLoading() {
    // The node is disposed of before the reference is let go. Calling this with nothing shown does
    // nothing, and showLoading() relies on that.
    if (shown_) shown_->dispose();
    shown_ = nullptr;
}

}  // namespace solvane
