#include "game/ui/texttip.h"

#include <cmath>

#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "platform/display/display.h"
#include "platform/kit/kept.h"
#include "platform/tween/tween.h"

namespace solvane {

TextTip& TextTip::instance() { return theOnly<TextTip>(); }

TextTip::TextTip() {
    const Rect seen = Assets::visible();
    const double height = seen.height / 8;
    auto band = make<Quad>(seen.width, height, 0);
    band->setAlpha(0.6);
    band->setCornerAlpha(1, 0.1, 1, 0.1);
    // Mirrored: it is dark from the lower left to the upper right, along the edge that its two triangles share.
    band->setScale(-1, 1);
    band->setX(seen.width);
    add(band);
    frame_ = make<NineSlice>(nullptr, Rect{40, 40, 112, 16});
    frame_->setHeight(height);
    add(frame_);
    text_ = make<TextBox>(seen.width, height, "", 28);
    text_->setBold(true);
    add(text_);
    blocker_ = make<Quad>(seen.width, seen.height, 0);
    blocker_->setAlpha(0);
    setPivot(seen.width / 2, height / 2);
    setPosition(std::floor(seen.x + seen.width / 2), std::floor(seen.y + (seen.height - height) / 2));
}

void TextTip::show(const std::string& text, bool canOperating, bool autoHidden) {
    if (!autoHidden_) return;
    text_->setText(text);
    frame_->setTexture(Assets::sAsset().texture("toast"));  // the first toast may be made before any picture is loaded
    constexpr double margins = 110, widest = 1000;
    frame_->setWidth(std::min(widest, text_->textBounds().width + margins));
    frame_->setX((text_->width() - frame_->width()) / 2);
    setScale(0);
    setAlpha(1);
    Stage& stage = Display::game().stage();
    stage.add(this);
    tweens().removeAll(this);
    Tween& in = tween(this, 0.2, ease::out).to(Prop::scale, 1);
    if (autoHidden) in.onComplete(this, [this] { hidden(); });
    if (canOperating) {
        blocker_->removeFromParent();
    } else {
        stage.add(blocker_);
    }
    autoHidden_ = autoHidden;
}

void TextTip::showByLang(std::string_view key) { show(LangManager::t(key)); }

void TextTip::hidden(double seconds) {
    if (!isUp()) return;
    tweens().removeAll(this);
    tween(this, seconds, ease::in).to(Prop::alpha, 0).onComplete(this, [this] { reset(); });
    autoHidden_ = true;
}

void TextTip::reset() {
    tweens().removeAll(this);
    removeFromParent();
    blocker_->removeFromParent();
    autoHidden_ = true;
}

// ---- native

void showNativeTip(const std::string& text, double seconds) {
    Display& display = Display::native();
    const Viewport view = Display::game().viewport();
    const double width = stageWidth * view.scale, height = stageHeight * view.scale;

    auto tip = make<Group>();
    tip->setTouchable(false);
    auto band = make<Quad>(width, height / 10, 0);
    band->setAlpha(0.5);
    tip->add(band);
    auto label = make<TextBox>(0, 0, text, 25);
    label->setFit(TextBox::Fit::hug);
    label->setPosition((width - label->width()) / 2, label->height() / 2 + 5);
    tip->add(label);
    tip->setPosition(view.x, view.y + (height - height / 10) / 2);
    display.stage().add(tip);
    tween(tip.get(), 1, ease::outQuad)
        .delay(seconds)
        .to(Prop::alpha, 0)
        .onComplete(tip.get(), [tip = tip.get()] { tip->dispose(); })
        .start(nativeClock());
}

}  // namespace solvane
