/*
 * Shows a single text box on the native stage, replacing the one before, and takes it away with
 * the object.
 */
#include "game/shell/statusline.h"

#include "game/shell/followwindow.h"
#include "platform/display/display.h"
#include "platform/text/textbox.h"

namespace solvane {

StatusLine::StatusLine() = default;
StatusLine::~StatusLine() { show(""); }

void StatusLine::show(const std::string& text) {
    if (line_) line_->removeFromParent();
    line_ = nullptr;
    if (text.empty()) return;
    line_ = make<TextBox>(stageWidth, 40, text, 22);
    line_->setOutline(0x381C0A, 3);
    line_->setTouchable(false);
    followWindow(*line_, [line = line_.get()] {
        const Viewport& stage = Display::game().viewport();
        // The native stage doesn't apply the game's viewport, so it is done here: at scale 2, the
        // 16 below the middle become 32.
        line->setPosition(stage.x, stage.y + (stageHeight / 2 + 16) * stage.scale);
        line->setScale(stage.scale);
    });
    Display::native().stage().add(line_);
}

}  // namespace solvane
