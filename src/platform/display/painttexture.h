// A texture that is drawn into and keeps its pixels between frames: terrain, digits, vector shapes.
#pragma once
#include <functional>

#include "platform/display/node.h"

namespace solvane {

class PaintTexture : public RefCounted {
  public:
    // Size in points; scale = pixels a point.
    PaintTexture(double width, double height, double scale = 1);
    // Paints on a picture that fills its page: whoever shows it sees what is added.
    explicit PaintTexture(Ref<Texture> picture);

    const Ref<Texture>& texture() const { return texture_; }
    void clear();
    // Draws the node with its children as it stands, moved by its own place, with this blend mode.
    void draw(Node& node, Blend blend = Blend::normal);
    // Draws many nodes in one go.
    void batch(const std::function<void()>& draws);
    PixelBitmap read() const;  // slow; for tests and baking

  private:
    Ref<Texture> texture_;
    Ref<TexturePage> canvas_;
    bool drawing_ = false;
};

}  // namespace solvane
