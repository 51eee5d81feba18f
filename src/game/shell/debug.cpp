/*
 * Counts the frame loop's draw notices and listens for two-finger taps on both displays, but only
 * when init() finds the debug switch on. The label and the tint lie on the native stage and ignore
 * touches, so the game below still gets them.
 */
#include "game/shell/debug.h"

#include "game/shell/assets.h"
#include "game/shell/constants.h"
#include "platform/client.h"
#include "platform/display/display.h"

namespace solvane {

void Debug::init() {
    if (!Constants::debug()) return;
    Debug& debug = Client::of<Debug>();
    for (Display* display : {&Display::game(), &Display::native()}) {
        display->touchBegan.add(&debug, &Debug::touched);
    }
    debug.countPictures();
}

void Debug::countPictures() {
    const Viewport& stage = Display::game().viewport();
    const Point corner = Assets::rightTop();
    rate_ = make<TextBox>(50, 20, "", 14);
    rate_->setOutline(0, 2);
    rate_->setTouchable(false);
    // The corner is in the game's points and must be scaled for the native stage: with x 0, scale
    // 0.5 and corner 1365 the label stands at 657.5.
    rate_->setPosition(stage.x + (corner.x - 50) * stage.scale, stage.y);
    Display::native().stage().add(rate_);
    FrameLoop::instance().draw.add(this, "drawn", [this] { ++drawn_; });
    second_.start(1000, 0, this, [this] { rate_->setText(std::to_string(std::exchange(drawn_, 0))); });
}

void Debug::touched() {
    constexpr double doubleTap = 0.5;
    if (Display::game().touchCount() + Display::native().touchCount() != 2) return;
    const double now = FrameLoop::instance().seconds();
    const bool second = lastTap_ >= 0 && now - lastTap_ <= doubleTap;
    // A finished pair clears the time, so a third quick tap begins a new pair instead of toggling
    // again.
    lastTap_ = second ? -1 : now;
    if (second) showDebug();
}

void Debug::showDebug() {
    if (panel_) {
        panel_->removeFromParent();
        panel_ = nullptr;
        return;
    }
    const Viewport& stage = Display::game().viewport();
    panel_ = make<Quad>(stageWidth * stage.scale, stageHeight * stage.scale, 0x63A930);
    panel_->setPosition(stage.x, stage.y);
    panel_->setAlpha(0.3);
    panel_->setTouchable(false);
    Display::native().stage().add(panel_);
}

}  // namespace solvane
