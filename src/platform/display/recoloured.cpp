#include "platform/display/recoloured.h"

#include "platform/display/treepainter.h"

namespace solvane {

RecolouredPicture::RecolouredPicture(const Picture& original, const ColourMatrix& colour)
    : texture_(original.texture()), box_(original.ownBounds()), colour_(colour) {
    setPivot(original.pivotX(), original.pivotY());
}

void RecolouredPicture::draw(Painter& painter) {
    if (auto* tree = dynamic_cast<TreePainter*>(&painter)) return tree->recoloured(*texture_, box_, colour_);
    painter.picture(*texture_, box_, colour_.times);
}

}  // namespace solvane
