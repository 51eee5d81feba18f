#include "app/changescreenloading.h"

#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "game/shell/mathhelper.h"
#include "platform/base/numbers.h"

namespace solvane {

ChangeScreenLoading::ChangeScreenLoading() {
    ResAssetManager& assets = Assets::sAsset();
    Rect seen = Assets::visible();

    auto* background = add(make<Picture>(assets.texture("yfn2")));
    background->setWidth(seen.width);
    background->setHeight(seen.height);

    auto* caption = add(make<Picture>(assets.texture("loading")));
    caption->setPosition(0.4 * seen.width, 0.75 * seen.height);

    std::vector<std::string> tips = LangManager::ta("loadingTips");
    int chosen = MathHelper::randomWithinRange(0, static_cast<int>(tips.size()) - 1);
    auto* tip = add(make<TextBox>(seen.width, 30, tips[static_cast<std::size_t>(chosen)], 24));
    tip->setBold(true);
    tip->setFit(TextBox::Fit::shrink);
    tip->setEffects({TextEffect::glow(0x471C06, 1, 6, 6, 10)});
    tip->setPosition(0, caption->y() + 50);

    std::vector<Ref<Texture>> scenes = assets.textures("pic_");
    if (!scenes.empty()) {
        auto which =
            static_cast<std::size_t>(MathHelper::randomNumberWithinRange(0, static_cast<double>(scenes.size())));
        auto* scene = add(make<Picture>(scenes[std::min(which, scenes.size() - 1)]));
        scene->centrePivot();
        scene->setPosition(std::floor(seen.width / 2), std::floor(seen.height / 2));
    }

    dots_ = make<PictureAnimation>(assets.textures("po_"), 1);
    dots_->setDuration(2, 2);
    add(dots_)->setPosition(caption->x() + caption->width(),
                            caption->y() + caption->height() / 2 - dots_->height() / 2);
    dots_->joinClock();

    percent_ = make<TextBox>(200, 40, "0%", 24);
    percent_->setFit(TextBox::Fit::shrink);
    percent_->setEffects({TextEffect::glow(0x000000, 1, 4, 4, 8)});
    add(percent_)->setPosition(dots_->x() + 50, dots_->y() - 10);
}

void ChangeScreenLoading::setRatio(double ratio) { percent_->setText(numberText(cutToInt(ratio * 100)) + "%"); }

}  // namespace solvane
