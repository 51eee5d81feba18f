// Pictures on the graphics card. A Texture is a piece of a page; pages are shared and live while a texture names them.
#pragma once
#include <string>

#include "platform/base/ref.h"
#include "platform/display/bitmap.h"
#include "platform/display/geometry.h"

namespace solvane {

struct Corner;

// One page in the graphics card's memory, made by the renderer.
class TexturePage : public RefCounted {
  public:
    int width() const { return width_; }    // pixels
    int height() const { return height_; }  // pixels
    unsigned handle() const { return handle_; }
    // Replaces the pixels from (x, y) on by a piece with its alpha multiplied in; what would lie outside is left out.
    // Glyphs join their page this way.
    virtual void write(const PixelBitmap& piece, int x, int y) = 0;

  protected:
    int width_ = 0, height_ = 0;
    unsigned handle_ = 0;
};

class Texture : public RefCounted {
  public:
    // A whole bitmap. `scale` = pixels a point; mipmaps for pictures that are shown much smaller.
    static Ref<Texture> fromBitmap(PixelBitmap bitmap, double scale = 1, bool mipmaps = false);
    // One transparent pixel, shared.
    static Ref<Texture> empty();
    // A piece of a page: `region` in pixels; `frame` = the untrimmed picture around it, in pixels relative to the
    // region's corner (x, y ≤ 0), or an empty rectangle when nothing was trimmed.
    Texture(Ref<TexturePage> page, Rect region, Rect frame, double scale);

    double width() const { return size_.width; }      // points, untrimmed
    double height() const { return size_.height; }    // points, untrimmed
    double scale() const { return scale_; }           // pixels a point
    const Rect& content() const { return content_; }  // where the pixels lie in the untrimmed picture, points
    const Rect& uv() const { return uv_; }            // the region in 0 … 1 of the page
    const Rect& region() const { return region_; }    // in pixels of the page
    TexturePage& page() const { return *page_; }
    // The region as the renderer counts it.
    struct Units {
        std::uint16_t left, top, right, bottom;
    };
    const Units& units() const { return units_; }

    // Finds the four corners that show `shown` when the untrimmed picture is laid over `box`, both in a node's points.
    // False when nothing of it is to be seen.
    bool lay(const Rect& box, const Rect& shown, Colour tint, Corner* corners) const;

    std::string name;  // of the picture in its atlas; for logs and tests

  private:
    Ref<TexturePage> page_;
    Rect region_, uv_, content_, size_;  // as the getters above
    Units units_;
    double scale_;
};

}  // namespace solvane
