// The graphics card, as the display needs it: pages of pixels, and quads drawn onto the window or onto a page.
//
// The default one has no card: pages keep their size only and drawing is counted, so that everything but the pixels can
// be tested without a window. Window::open() puts the real one in its place.
#pragma once
#include <cstdint>
#include <memory>
#include <span>

#include "platform/base/ref.h"
#include "platform/base/signal.h"
#include "platform/client.h"
#include "platform/display/quads.h"
#include "platform/display/texture.h"

namespace solvane {

// One corner of a quad, in pixels of the target.
struct Vertex {
    static constexpr std::uint32_t solid = 255 << 8;

    float x, y;
    std::uint16_t u, v;    // in Texture::Units
    std::uint32_t colour;  // premultiplied; red in the lowest byte, alpha in the highest
    // Lowest byte: how much of the colour is taken away. `solid`: the colour alone, without the page. From bit 16 on:
    // what is added to red, green and blue, in eights, five bits each with their sign.
    std::uint32_t look;
};

// Pixels of a target, from its upper left corner.
struct PixelBox {
    int x = 0, y = 0, width = 0, height = 0;
    friend bool operator==(const PixelBox&, const PixelBox&) = default;
};

// Quads with all in common.
struct Batch {
    TexturePage* page = nullptr;  // none when all of them are solid
    Blend blend = Blend::normal;
    PixelBox clip;
    bool plain = true;         // no vertex has a look
    int first = 0, count = 0;  // quads
};

class Renderer {
  public:
    static Renderer& instance() { return Client::of<Renderer>(); }
    static std::unique_ptr<Renderer> makeDefault();
    virtual ~Renderer() = default;
    static constexpr int mostQuads = 16384;  // in one call of draw(): an index has 16 bits

    // The bitmap's alpha is multiplied in already. None, logged, when it is empty or the card can't take its size.
    virtual Ref<TexturePage> makePage(const PixelBitmap& bitmap, std::span<const PixelBitmap> halves = {}) = 0;
    // A transparent page that can be drawn onto.
    virtual Ref<TexturePage> makeCanvas(int width, int height) = 0;
    // A transparent page for write() alone, with white in all colours, as letters are: half the memory.
    virtual Ref<TexturePage> makeWhitePage(int width, int height) = 0;
    // A page gives its memory back and keeps its size. Should it be drawn before refill(), `pixels` is asked for them
    // there and then.
    virtual void vacate(TexturePage& /*page*/, PixelSource /*pixels*/) {}
    virtual void refill(TexturePage& /*page*/, const PixelBitmap& /*pixels*/) {}  // nothing, unless it is vacant
    virtual bool vacant(const TexturePage& /*page*/) const { return false; }

    // ---- Phones may take the graphics context from an app in the background, and all pages with it.
    // From leave() to comeBack() memory holds, as well, what gives the pixels of each page but white ones.
    // Both notice a context that was lost before: of its pages those come back that files can give.
    virtual void leave() {}
    virtual void comeBack() {}
    // To be called in between, before anything else is asked of the renderer, when the system may have put a new
    // context in the place of the old one. Pages fill again as they are used. White ones are transparent then, and
    // `lost` asks whoever has written on them to do it again.
    virtual void checkContext() {}
    Signal<> lost;

    // Where the following quads go: a canvas, or the window when it is none.
    virtual void setTarget(TexturePage* canvas) = 0;
    virtual void clear(Colour colour, float alpha) = 0;
    virtual void draw(std::span<const Vertex> corners, std::span<const Batch> batches) = 0;
    virtual PixelBitmap read(TexturePage* canvas) = 0;  // none: the window

    int windowWidth = 0, windowHeight = 0;  // pixels; kept true by the window
    int drawCalls = 0;                      // since the start
};

}  // namespace solvane
