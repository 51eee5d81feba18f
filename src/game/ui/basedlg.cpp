/*
 * Fades a modal dialog in and out and closes it. Either fade first drops the tweens still running
 * on the dialog, so deactive() during a fade-in also cancels the activeDone that was due. The
 * close button skips the fade-out, and both ways out meet in deActiveDone.
 */
#include "game/ui/basedlg.h"

#include "game/ui/dimming.h"
#include "game/ui/tools.h"
#include "platform/display/display.h"
#include "platform/tween/tween.h"

namespace solvane {

BaseDlg::BaseDlg(bool autoDispose)
    : Parts(make<Group>()), markBg_(make<Quad>(stageWidth, stageHeight, 0)), autoDispose_(autoDispose) {
    markBg_->setAlpha(0.5);
    add(markBg_);
    add(&content());
}

void BaseDlg::onStageChanged(bool on) {
    GuideSprite::onStageChanged(on);
    Dimming::instance().changed(*markBg_, on);
}

void BaseDlg::initCommandButton() { onTap("btnS_close", this, &BaseDlg::deActiveDone); }

void BaseDlg::setDisplayObjectInMiddle() { SmallCodeTools::setDisplayObjectInStageMiddle(content()); }

void BaseDlg::active() {
    tweens().removeAll(this);
    setAlpha(0);
    tween(this, 0.5, ease::inOut).to(Prop::alpha, 1).onComplete(this, &BaseDlg::activeDone);
}

void BaseDlg::deactive() {
    tweens().removeAll(this);
    tween(this, 0.3, ease::in).to(Prop::alpha, 0).onComplete(this, &BaseDlg::deActiveDone);
}

void BaseDlg::activeDone() { raise(DLG_ACTIVE_DONE); }

void BaseDlg::deActiveDone() {
    raise(DLG_DEACTIVE_DONE);
    // Last, so that listeners of the event still meet a dialog that isn't disposed.
    if (autoDispose_) dispose();
}

}  // namespace solvane
