#include "platform/display/painter.h"

namespace solvane {

void Painter::picture(const Texture& texture, const Rect& box, Colour tint) {
    std::vector<Corner> corners;
    texture.lay(box, box, tint, corners);
    quads(texture, corners);
}

void Painter::fill(const Rect& box, Colour colour, float alpha) {
    const float corners[4] = {alpha, alpha, alpha, alpha};
    fill(box, colour, corners);
}

}  // namespace solvane
