// Pictures on the graphics card. A Texture is a piece of a page; pages are shared and live while a texture names them.
#pragma once
#include <functional>
#include <span>
#include <string>
#include <vector>

#include "platform/base/ref.h"
#include "platform/display/bitmap.h"
#include "platform/display/geometry.h"

namespace solvane {

struct Corner;

// Gives the pixels of a page, with their alpha multiplied in.
using PixelSource = std::function<PixelBitmap()>;
PixelSource decoderOf(std::string file);  // safe in any thread

// One page in the graphics card's memory, made by the renderer.
class TexturePage : public RefCounted {
  public:
    int width() const { return width_; }    // pixels
    int height() const { return height_; }  // pixels
    unsigned handle() const { return handle_; }
    // Replaces the pixels from (x, y) on by a piece with its alpha multiplied in; what would lie outside is left out.
    // Glyphs join their page this way.
    virtual void write(const PixelBitmap& piece, int x, int y) = 0;

    // For a page made from a file: its bytes anew, or none when that isn't the same file any more. The renderer forgets
    // this once anything else is drawn onto the page.
    std::function<std::string()> again;

  protected:
    int width_ = 0, height_ = 0;
    unsigned handle_ = 0;
};

// Where a picture goes on for long as it is. The page has but one of these lines, in pixels from the region's corner,
// and `more` that look the same are left out behind it.
struct Fold {
    int line, more;
};
struct Folds {
    std::vector<Fold> columns, rows;
    bool empty() const { return columns.empty() && rows.empty(); }
};

class Texture : public RefCounted {
  public:
    // A whole bitmap. `scale` = pixels a point. For pictures that are shown much smaller: each half of the one before,
    // down to a single pixel.
    static Ref<Texture> fromBitmap(PixelBitmap bitmap, double scale = 1, std::span<const PixelBitmap> halves = {});
    // One transparent pixel, shared.
    static Ref<Texture> empty();
    // A piece of a page: `region` in pixels; `frame` = the untrimmed picture around it, in pixels relative to the
    // region's corner (x, y ≤ 0), or an empty rectangle when nothing was trimmed.
    Texture(Ref<TexturePage> page, Rect region, Rect frame, double scale, const Folds& folds = {});

    double width() const { return size_.width; }      // points, untrimmed
    double height() const { return size_.height; }    // points, untrimmed
    double scale() const { return scale_; }           // pixels a point
    const Rect& content() const { return content_; }  // where the pixels lie in the untrimmed picture, points
    TexturePage& page() const { return *page_; }
    bool fillsPage() const;
    // The region as the renderer counts it.
    struct Units {
        static constexpr int perPixel = 8;
        std::uint16_t left, top, right, bottom;
    };
    const Units& units() const { return units_; }
    // A folded picture is drawn in parts: where each lies in the untrimmed one, in points, and what it shows. None when
    // it isn't folded.
    struct Part {
        double left, top, right, bottom;  // the next one begins where this ends, to the last bit
        Units units;
    };
    std::span<const Part> parts() const { return parts_; }

    // Adds the corners that show `shown` when the untrimmed picture is laid over `box`, both in a node's points: four
    // for each part, none when nothing of it is to be seen.
    void lay(const Rect& box, const Rect& shown, Colour tint, std::vector<Corner>& corners) const;

    std::string name;  // of the picture in its atlas; for logs and tests

  private:
    Ref<TexturePage> page_;
    Rect content_, size_;  // as the getters above
    Units units_;
    double scale_;
    std::vector<Part> parts_;
};

}  // namespace solvane
