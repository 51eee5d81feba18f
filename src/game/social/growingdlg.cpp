/*
 * Scales a window's content up from nothing and back, blocking touches on it meanwhile. `opened`
 * and `closed` run when their tween completes.
 */
#include "game/social/growingdlg.h"

#include "platform/display/display.h"
#include "platform/tween/tween.h"

namespace solvane {

GrowingDlg::GrowingDlg(Move in, Move out) : in_(in), out_(out) {
    constexpr double middleX = 682, middleY = stageHeight / 2;
    showMark();
    mark()->setTouchHandle(nullptr);
    // Pivot and position are equal, so at full scale the content lies where its layout put it.
    content().setPivot(middleX, middleY);
    content().setPosition(middleX, middleY);
}

void GrowingDlg::grow() {
    // Stops a shrinking still under way, whose completion would call `closed`.
    tweens().removeAll(&content());
    content().setTouchable(false);
    content().setScale(0);
    tween(&content(), in_.seconds, in_.easing).to(Prop::scale, 1).onComplete(this, [this] {
        content().setTouchable(true);
        opened();
    });
}

void GrowingDlg::onCloseHandle() {
    tweens().removeAll(&content());
    content().setTouchable(false);
    tween(&content(), out_.seconds, out_.easing).to(Prop::scale, 0).onComplete(this, [this] { closed(); });
}

}  // namespace solvane
