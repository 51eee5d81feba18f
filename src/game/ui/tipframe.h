// The frame of tip dialogs: a bordered back, parchment inside and an ornament along the top.
#pragma once
#include "platform/display/node.h"

namespace solvane {

class TipDialogBg : public Group {
  public:
    TipDialogBg(double width, double height);
};

}  // namespace solvane
