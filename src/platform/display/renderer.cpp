/*
 * Stands in for a graphics card with pages that hold a size and no pixels. makePage() and
 * makeWhitePage() both end in makeCanvas(), so the kind of a page isn't remembered, and clearing
 * or changing the target leaves no trace.
 */
#include "platform/display/renderer.h"

namespace solvane {

namespace {
// The twin without a card.
class SilentRenderer final : public Renderer {
    struct Page final : TexturePage {
        Page(int width, int height) {
            width_ = width;
            height_ = height;
        }
        void write(const PixelBitmap&, int, int) override {}
    };

  public:
    Ref<TexturePage> makePage(const PixelBitmap& bitmap, std::span<const PixelBitmap>) override {
        // An empty bitmap gives no page, which callers have to test for.
        return bitmap.empty() ? nullptr : makeCanvas(bitmap.width(), bitmap.height());
    }
    Ref<TexturePage> makeCanvas(int width, int height) override { return make<Page>(width, height); }
    Ref<TexturePage> makeWhitePage(int width, int height) override { return makeCanvas(width, height); }
    void setTarget(TexturePage*) override {}
    void clear(Colour, float) override {}
    void draw(std::span<const Vertex>, std::span<const Batch> batches) override {
        // Counts batches, not quads: a call with 3 batches adds 3, however many quads they hold.
        drawCalls += static_cast<int>(batches.size());
    }
    PixelBitmap read(TexturePage* canvas) override {
        return canvas ? PixelBitmap(canvas->width(), canvas->height()) : PixelBitmap();
    }
};
}  // namespace

std::unique_ptr<Renderer> Renderer::makeDefault() { return std::make_unique<SilentRenderer>(); }

}  // namespace solvane
