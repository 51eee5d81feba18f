// What is drawn: quads with a piece of a page, and how they meet what is there.
#pragma once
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
    float u, v;  // in Texture::Units
    float alpha = 1;
    Colour tint = 0xFFFFFF;
};

// An upright piece of a page.
struct Piece {
    float x, y, width, height;
    Texture::Units units;  // what of the page
};

}  // namespace solvane
