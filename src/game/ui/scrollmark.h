// Lists often end exactly below a row, and nobody would guess that there is more.
#pragma once

namespace solvane {

class ScrollBox;

// Puts a thin bar to the right of a box that scrolls up and down, into its parent. Length and place of the bar tell
// which part is seen; there is none while everything fits.
void addScrollMark(ScrollBox& box);

}  // namespace solvane
