/*
 * Draws a picture's texture with changed colours: the factors become the corners' tint, alpha and
 * shifts go through the painter's state.
 */
#include "platform/display/recoloured.h"

#include "platform/display/painter.h"

namespace solvane {

RecolouredPicture::RecolouredPicture(const Picture& original, const ColourMatrix& colour)
    : texture_(original.texture()), box_(original.ownBounds()), colour_(colour) {
    setPivot(original.pivotX(), original.pivotY());
}

void RecolouredPicture::draw(Painter& painter) {
    std::vector<Corner> corners;
    texture_->lay(box_, box_, colour_.times, corners);
    // Must precede quads(), which reads the state changed here.
    painter.recolour(colour_);
    painter.quads(*texture_, corners);
}

}  // namespace solvane
