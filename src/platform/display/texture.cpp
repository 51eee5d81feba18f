#include "platform/display/texture.h"

#include "platform/client.h"
#include "platform/display/painter.h"
#include "platform/display/renderer.h"

namespace solvane {

Ref<Texture> Texture::fromBitmap(PixelBitmap bitmap, double scale, std::span<const PixelBitmap> halves) {
    bitmap.multiplyAlpha();
    Ref<TexturePage> page = Renderer::instance().makePage(bitmap, halves);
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
    : page_(std::move(page)), region_(region), scale_(scale > 0 ? scale : 1) {
    const double width = page_->width(), height = page_->height();
    auto uv = [&](const Rect& r) { return Rect{r.x / width, r.y / height, r.width / width, r.height / height}; };
    auto unit = [](double pixel) {
        return static_cast<std::uint16_t>(std::max(0.0, pixel * Vertex::unitsPerPixel + 0.5));
    };
    auto units = [&](const Rect& r) { return Units{unit(r.x), unit(r.y), unit(r.right()), unit(r.bottom())}; };
    uv_ = uv(region);
    units_ = units(region);

    Rect whole = region;
    for (const Fold& fold : folds.columns) whole.width += fold.more;
    for (const Fold& fold : folds.rows) whole.height += fold.more;
    if (frame.empty()) frame = {0, 0, whole.width, whole.height};
    size_ = {0, 0, frame.width / scale_, frame.height / scale_};
    content_ = {-frame.x / scale_, -frame.y / scale_, whole.width / scale_, whole.height / scale_};
    if (folds.empty()) return;
    for (const Span& y : unfold(folds.rows, region.height)) {
        for (const Span& x : unfold(folds.columns, region.width)) {
            const Rect from{region.x + x.first, region.y + y.first, x.last - x.first, y.last - y.first};
            parts_.push_back({content_.x + x.from / scale_, content_.y + y.from / scale_, content_.x + x.to / scale_,
                              content_.y + y.to / scale_, uv(from), units(from)});
        }
    }
}

void Texture::lay(const Rect& box, const Rect& shown, Colour tint, std::vector<Corner>& corners) const {
    if (size_.empty()) return;
    const double sx = box.width / size_.width, sy = box.height / size_.height;
    auto add = [&](const Rect& place, const Rect& from) {
        const Rect pixels{box.x + place.x * sx, box.y + place.y * sy, place.width * sx, place.height * sy};
        const Rect part = pixels.common(shown);
        if (part.empty()) return;
        auto u = [&](double x) { return static_cast<float>(from.x + (x - pixels.x) / pixels.width * from.width); };
        auto v = [&](double y) { return static_cast<float>(from.y + (y - pixels.y) / pixels.height * from.height); };
        const auto left = static_cast<float>(part.x), right = static_cast<float>(part.right());
        const auto top = static_cast<float>(part.y), bottom = static_cast<float>(part.bottom());
        const float u0 = u(part.x), u1 = u(part.right()), v0 = v(part.y), v1 = v(part.bottom());
        corners.push_back({left, top, u0, v0, 1, tint});
        corners.push_back({right, top, u1, v0, 1, tint});
        corners.push_back({right, bottom, u1, v1, 1, tint});
        corners.push_back({left, bottom, u0, v1, 1, tint});
    };
    if (parts_.empty()) return add(content_, uv_);
    for (const Part& p : parts_) add({p.left, p.top, p.right - p.left, p.bottom - p.top}, p.uv);
}

}  // namespace solvane
