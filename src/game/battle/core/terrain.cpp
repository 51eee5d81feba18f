/*
 * Cuts craters, scaling the hole's picture to the blast.
 */
#include "game/battle/core/terrain.h"

#include "platform/base/numbers.h"

namespace solvane {

// holeWidth must be more than 80. A picture 280 wide and a radius of 50 give a scale of 0.25:
// drawn 70 wide, of which 50 count.
Terrain::Cut Terrain::cutOf(double holeWidth, int radius, Point at) {
    // Around its edge the hole's picture has 40 points that don't count.
    return {radius / (holeWidth - 80), {double(cutToInt(at.x)), double(cutToInt(at.y))}};
}

bool Terrain::slotting(const Shape& hole, int radius, Point at) {
    if (mapSolid) return false;
    const Cut cut = cutOf(hole.width(), radius, at);
    const double width = hole.width() * cut.scale, height = hole.height() * cut.scale;
    shape_.erase(hole, cutToInt(cut.centre.x) - cutToInt(width / 2), cutToInt(cut.centre.y) - cutToInt(height / 2),
                 cutToInt(nearest(width)), cutToInt(nearest(height)));
    return true;
}

}  // namespace solvane
