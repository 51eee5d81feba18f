// Lists often end exactly below a row, and nobody would guess that there is more.
#pragma once

namespace solvane {

class ScrollBox;

// Puts a thin bar into the parent of a box: to its right, or along its lower edge where it scrolls only sideways.
// Length and place of the bar tell which part is seen; there is none while everything fits.
void addScrollMark(ScrollBox& box);

}  // namespace solvane
