/*
 * Stretches one picture past the stage, tells Dimming when it enters or leaves the stage, and runs
 * its handler for touches that end on it.
 */
#include "game/ui/dlgmark.h"

#include "game/shell/assets.h"
#include "game/ui/dimming.h"
#include "platform/display/display.h"

namespace solvane {

DlgMark::DlgMark() {
    constexpr double margin = 30;
    auto sheet = Assets::picture("resultbg");
    sheet->setWidth(stageWidth + 2 * margin);
    sheet->setHeight(stageHeight + 2 * margin);
    add(sheet);
    // With a margin of 30 the sheet is 60 larger each way, so this leaves 30 over at every edge.
    setPosition(-margin, -margin);
    setAlpha(0.3);
    onTouch().add(this, "touch", [this](TouchEvent& event) {
        const Touch* touch = event.find(*this, TouchPhase::ended);
        if (!touch || touch->cancelled) return;
        const Node* under = stage()->hit(touch->at, true);
        if (under && under->isIn(*this)) handle_();
    });
}

void DlgMark::onStageChanged(bool on) { Dimming::instance().changed(*this, on); }

}  // namespace solvane
