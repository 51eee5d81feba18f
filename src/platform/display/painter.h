// What a node draws itself with. Quads are collected and handed to the graphics card in as few calls as possible:
// one for as long as page, blend mode and clip stay the same.
#pragma once
#include <span>

#include "platform/display/geometry.h"
#include "platform/display/texture.h"

namespace solvane {

// How a source with premultiplied colour meets what is there.
enum class Blend {
    inherit,  // the parent's; normal at the root
    normal,
    none,   // opaque
    erase,  // takes away where the source is
    addex,  // "ADDEX": paints, but never changes the destination's alpha
    screen,
    add,
    mask,  // keeps what is there only where the source is
};

// One corner of a quad in the node's own points.
struct Corner {
    float x, y;
    float u, v;  // 0 … 1 of the page
    float alpha = 1;
    Colour tint = 0xFFFFFF;
};

// An upright piece of a page.
struct Piece {
    float x, y, width, height;
    Texture::Units units;  // what of the page
};

class Painter {
  public:
    virtual ~Painter() = default;

    // Four corners: upper left, upper right, lower right, lower left; more quads follow in the same order. The node's
    // transform, alpha, saturation and blend mode are applied.
    virtual void quads(const Texture& texture, std::span<const Corner> corners) = 0;
    // Many small pieces of a page in one colour: letters. `place` leads from their units to the node's points.
    virtual void pieces(const Texture& page, std::span<const Piece> pieces, const Matrix& place, Colour tint,
                        float alpha) = 0;
    // The whole texture with its untrimmed frame laid over `box`.
    virtual void picture(const Texture& texture, const Rect& box, Colour tint = 0xFFFFFF);
    // One colour, with an alpha for each corner in the order of quads().
    virtual void fill(const Rect& box, Colour colour, const float (&alphas)[4]) = 0;
    void fill(const Rect& box, Colour colour, float alpha = 1);

    // The node's points → pixels of the target, (0, 0) being its upper left corner. For what is drawn as sharp as the
    // screen allows (texts).
    virtual const Matrix& pixels() const = 0;
};

}  // namespace solvane
