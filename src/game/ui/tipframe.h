// The frame of tip dialogs: a bordered back, parchment inside and an ornament along the top.
#pragma once
#include "platform/display/node.h"

namespace solvane {

class TipDialogBg : public Group {
  public:
    TipDialogBg(double width, double height);
};

// The four leaves that pin a dialog's frame; they lie a little outside of it.
void pinCorners(Group& dialog, const Rect& frame);

}  // namespace solvane
