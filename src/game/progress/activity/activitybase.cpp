/*
 * Runs a dialog from loading to fade-out. open() puts it in the front layer and starts fetching
 * its atlas; show() then builds the layout, calls the subclass's init() and fades the content in.
 * A failed load disposes of it.
 */
#include "game/progress/activity/activitybase.h"

#include "game/shell/hooks.h"
#include "game/ui/layers.h"
#include "game/ui/tools.h"
#include "platform/kit/navigator.h"
#include "platform/tween/tween.h"

namespace solvane {

ActivityBase::ActivityBase(std::string layoutInfoName, std::string layoutName)
    : _layoutInfoName(std::move(layoutInfoName)), _layoutName(std::move(layoutName)) {
    name = _layoutInfoName;
    addAt(make<DlgMark>(), 0);
}

void ActivityBase::open() {
    Layers::instance().frontLayer->add(this);
    openedOver_ = Navigator::instance().activeId();
    LoadingOverlay::instance().showLoading();
    auto failed = [this] {
        LoadingOverlay::instance().hiddenLoading();
        dispose();
    };
    files_.load({.atlases = {"OTHER/" + _layoutInfoName}}, {this, &ActivityBase::show}, {this, failed});
}

void ActivityBase::show() {
    LoadingOverlay::instance().hiddenLoading();
    // The screen may have changed during the load, when nothing was listening yet. From the next
    // line on, the signal does this job.
    if (Navigator::instance().activeId() != openedOver_) return dispose();
    Navigator::instance().changed.add(this, &ActivityBase::dispose);
    buildLayout(_layoutInfoName, _layoutName);
    SmallCodeTools::setDisplayObjectInStageMiddle(content());
    onTap("btnS_close", this, &ActivityBase::onClose);
    init();
    content().setAlpha(0);
    tween(&content(), 0.5, ease::inOut).to(Prop::alpha, 1);
}

void ActivityBase::onClose() {
    // Without this, a second tap during the fade could start another closing tween.
    content().setTouchable(false);
    tween(this, 0.3, ease::inOut).to(Prop::alpha, 0).onComplete(this, &ActivityBase::removeSelf);
}

}  // namespace solvane
