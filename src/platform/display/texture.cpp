#include "platform/display/texture.h"

#include "platform/client.h"
#include "platform/display/painter.h"
#include "platform/display/renderer.h"

namespace solvane {

Ref<Texture> Texture::fromBitmap(PixelBitmap bitmap, double scale, bool mipmaps) {
    bitmap.multiplyAlpha();
    Ref<TexturePage> page = Renderer::instance().makePage(bitmap, mipmaps);
    if (!page) return empty();
    return make<Texture>(page, Rect{0, 0, double(page->width()), double(page->height())}, Rect{}, scale);
}

namespace {
struct EmptyTexture {
    Ref<Texture> texture = Texture::fromBitmap(PixelBitmap(1, 1));
};
}  // namespace

Ref<Texture> Texture::empty() { return Client::of<EmptyTexture>().texture; }

Texture::Texture(Ref<TexturePage> page, Rect region, Rect frame, double scale)
    : page_(std::move(page)), region_(region), scale_(scale > 0 ? scale : 1) {
    if (frame.empty()) frame = {0, 0, region.width, region.height};
    size_ = {0, 0, frame.width / scale_, frame.height / scale_};
    content_ = {-frame.x / scale_, -frame.y / scale_, region.width / scale_, region.height / scale_};
    const double width = page_->width(), height = page_->height();
    uv_ = {region.x / width, region.y / height, region.width / width, region.height / height};
    auto unit = [](double pixel) {
        return static_cast<std::uint16_t>(std::max(0.0, pixel * Vertex::unitsPerPixel + 0.5));
    };
    units_ = {unit(region.x), unit(region.y), unit(region.right()), unit(region.bottom())};
}

bool Texture::lay(const Rect& box, const Rect& shown, Colour tint, Corner* corners) const {
    if (size_.empty()) return false;
    const double sx = box.width / size_.width, sy = box.height / size_.height;
    const Rect pixels{box.x + content_.x * sx, box.y + content_.y * sy, content_.width * sx, content_.height * sy};
    const Rect part = pixels.common(shown);
    if (part.empty()) return false;
    auto u = [&](double x) { return static_cast<float>(uv_.x + (x - pixels.x) / pixels.width * uv_.width); };
    auto v = [&](double y) { return static_cast<float>(uv_.y + (y - pixels.y) / pixels.height * uv_.height); };
    const auto left = static_cast<float>(part.x), right = static_cast<float>(part.right());
    const auto top = static_cast<float>(part.y), bottom = static_cast<float>(part.bottom());
    const float u0 = u(part.x), u1 = u(part.right()), v0 = v(part.y), v1 = v(part.bottom());
    corners[0] = {left, top, u0, v0, 1, tint};
    corners[1] = {right, top, u1, v0, 1, tint};
    corners[2] = {right, bottom, u1, v1, 1, tint};
    corners[3] = {left, bottom, u0, v1, 1, tint};
    return true;
}

}  // namespace solvane
