/*
 * Wraps bitmaps in textures and works out which corners show them. fromBitmap() gets a page from
 * the current renderer, and the constructor turns region, frame and folds into points and page
 * units once. lay() then needs only to scale these into a box, cut them and interpolate.
 */
#include "platform/display/texture.h"

#include "platform/client.h"
#include "platform/display/quads.h"
#include "platform/display/renderer.h"

namespace solvane {

PixelSource decoderOf(std::string file) {
    // Copies of the function share one copy of the file's bytes, and each call decodes them anew.
    return [file = std::make_shared<const std::string>(std::move(file))] {
        PixelBitmap bitmap = PixelBitmap::decode(*file);
        bitmap.multiplyAlpha();
        return bitmap;
    };
}

Ref<Texture> Texture::fromBitmap(PixelBitmap bitmap, double scale, std::span<const PixelBitmap> halves) {
    bitmap.multiplyAlpha();
    Ref<TexturePage> page = Renderer::instance().makePage(bitmap, halves);
    // A page that can't be made shows as the shared transparent pixel, so callers needn't test for
    // null.
    if (!page) return empty();
    return make<Texture>(page, Rect{0, 0, double(page->width()), double(page->height())}, Rect{}, scale);
}

namespace {
struct EmptyTexture {
    Ref<Texture> texture = Texture::fromBitmap(PixelBitmap(1, 1));
};
}  // namespace

Ref<Texture> Texture::empty() { return Client::of<EmptyTexture>().texture; }

namespace {
// One axis of a folded picture, cut into pieces: from … to in the whole picture, and on the page. They meet in the
// middle of a pixel, so that a picture shown at another size is blended as if it were whole.
struct Span {
    double from, to, first, last;
};
std::vector<Span> unfold(const std::vector<Fold>& folds, double length) {
    std::vector<Span> spans;
    double whole = 0, page = 0;
    for (const Fold& fold : folds) {
        const double middle = fold.line + 0.5, end = whole + middle - page;
        spans.push_back({whole, end, page, middle});
        spans.push_back({end, end + fold.more, middle, middle});
        whole = end + fold.more;
        page = middle;
    }
    spans.push_back({whole, whole + length - page, page, length});
    return spans;
}
}  // namespace

Texture::Texture(Ref<TexturePage> page, Rect region, Rect frame, double scale, const Folds& folds)
    : page_(std::move(page)), scale_(scale > 0 ? scale : 1) {
    // Rounds to an eighth of a pixel; a negative coordinate becomes 0. With 16 bits it has to stay
    // below 8192 pixels.
    auto unit = [](double pixel) { return static_cast<std::uint16_t>(std::max(0.0, pixel * Units::perPixel + 0.5)); };
    auto units = [&](const Rect& r) { return Units{unit(r.x), unit(r.y), unit(r.right()), unit(r.bottom())}; };
    units_ = units(region);

    Rect whole = region;
    for (const Fold& fold : folds.columns) whole.width += fold.more;
    for (const Fold& fold : folds.rows) whole.height += fold.more;
    if (frame.empty()) frame = {0, 0, whole.width, whole.height};
    size_ = {0, 0, frame.width / scale_, frame.height / scale_};
    // A region of 20 × 10 in a frame {-3, -2, 26, 14} at scale 2 gives a size of 13 × 7 points,
    // with the content at (1.5, 1) and 10 × 5 large.
    content_ = {-frame.x / scale_, -frame.y / scale_, whole.width / scale_, whole.height / scale_};
    if (folds.empty()) return;
    for (const Span& y : unfold(folds.rows, region.height)) {
        for (const Span& x : unfold(folds.columns, region.width)) {
            const Rect from{region.x + x.first, region.y + y.first, x.last - x.first, y.last - y.first};
            // One piece's `to` is the next one's `from` and goes through the same sum, so no gap
            // can open between them.
            parts_.push_back({content_.x + x.from / scale_, content_.y + y.from / scale_, content_.x + x.to / scale_,
                              content_.y + y.to / scale_, units(from)});
        }
    }
}

bool Texture::fillsPage() const {
    return units_.right - units_.left == page_->width() * Units::perPixel &&
           units_.bottom - units_.top == page_->height() * Units::perPixel;
}

void Texture::lay(const Rect& box, const Rect& shown, Colour tint, std::vector<Corner>& corners) const {
    if (size_.empty()) return;
    const double sx = box.width / size_.width, sy = box.height / size_.height;
    auto add = [&](const Part& part) {
        const double left = box.x + part.left * sx, right = box.x + part.right * sx;
        const double top = box.y + part.top * sy, bottom = box.y + part.bottom * sy;
        const double x0 = std::max(left, shown.x), x1 = std::min(right, shown.right());
        const double y0 = std::max(top, shown.y), y1 = std::min(bottom, shown.bottom());
        // What passes has left < right and top < bottom, so the divisions below never have a
        // divisor of zero.
        if (x0 >= x1 || y0 >= y1) return;
        auto corner = [&, &t = part.units](double x, double y) {
            // A part from 0 to 100 with units 0 to 800, cut at 25, starts at 200. In the stretched
            // piece of a fold both units are equal, so the value stays put.
            const double u = t.left + (x - left) / (right - left) * (t.right - t.left);
            const double v = t.top + (y - top) / (bottom - top) * (t.bottom - t.top);
            corners.push_back(
                {static_cast<float>(x), static_cast<float>(y), static_cast<float>(u), static_cast<float>(v), 1, tint});
        };
        corner(x0, y0);
        corner(x1, y0);
        corner(x1, y1);
        corner(x0, y1);
    };
    if (parts_.empty()) return add({content_.x, content_.y, content_.right(), content_.bottom(), units_});
    for (const Part& part : parts_) add(part);
}

}  // namespace solvane
