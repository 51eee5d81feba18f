/*
 * Keeps a canvas and paints on it through the shared Painter or Renderer. Every change goes
 * through batch(), which sets the target once and lets nested calls draw straight on; without a
 * canvas it does nothing.
 */
#include "platform/display/painttexture.h"

#include <cmath>

#include "platform/display/painter.h"

namespace solvane {

PaintTexture::PaintTexture(double width, double height, double scale) {
    // The small margin absorbs rounding: 100 * 1.1 is slightly above 110 and would otherwise take
    // 111 pixels.
    const auto across = std::max(1, static_cast<int>(std::ceil(width * scale - 1e-6)));
    const auto down = std::max(1, static_cast<int>(std::ceil(height * scale - 1e-6)));
    canvas_ = Renderer::instance().makeCanvas(across, down);
    texture_ =
        canvas_ ? make<Texture>(canvas_, Rect{0, 0, double(across), double(down)}, Rect{}, scale) : Texture::empty();
}

// Relies on texture_ being declared before canvas_, which reads it.
PaintTexture::PaintTexture(Ref<Texture> picture)
    : texture_(std::move(picture)), canvas_(Ref<TexturePage>(&texture_->page())) {}

void PaintTexture::clear() {
    batch([] { Renderer::instance().clear(0, 0); });
}

void PaintTexture::draw(Node& node, Blend blend) {
    const double scale = texture_->scale();
    batch([&] { Painter::instance().draw(node, {scale, 0, 0, scale, 0, 0}, 1, blend); });
}

void PaintTexture::batch(const std::function<void()>& draws) {
    if (!canvas_) return;
    if (drawing_) return draws();
    drawing_ = true;
    Painter& painter = Painter::instance();
    painter.begin(canvas_.get(), canvas_->width(), canvas_->height());
    draws();
    painter.end();
    drawing_ = false;
}

PixelBitmap PaintTexture::read() const { return canvas_ ? Renderer::instance().read(canvas_.get()) : PixelBitmap{}; }

}  // namespace solvane
