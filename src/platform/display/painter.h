// Walks a display tree and turns what it shows into as few draw calls as possible: one for as long as page, blend mode
// and clip stay the same. One for each client. Display and PaintTexture have it draw trees, nodes draw themselves with
// it.
#pragma once
#include <memory>
#include <vector>

#include "platform/client.h"
#include "platform/display/node.h"
#include "platform/display/renderer.h"

namespace solvane {

struct ColourMatrix;

class Painter {
  public:
    static Painter& instance() { return Client::of<Painter>(); }
    Painter();

    // ---- trees
    // Starts drawing onto a canvas, or onto the window when it is none; `width` × `height` pixels. Calls may be nested:
    // end() goes on with the target before.
    void begin(TexturePage* canvas, int width, int height);
    void end();

    // Draws a node under a transform to pixels of the target. `share` is how much of its last frame's way the node has
    // gone; `blend` is what its nodes inherit.
    void draw(Node& node, const Matrix& place, double share = 1, Blend blend = Blend::normal);

    // ---- the node that is being drawn. Its transform, alpha, saturation and blend mode are applied.
    // Four corners: upper left, upper right, lower right, lower left; more quads follow in the same order.
    void quads(const Texture& texture, std::span<const Corner> corners);
    // Many small pieces of a page in one colour: letters. `place` leads from their units to the node's points.
    void pieces(const Texture& page, std::span<const Piece> pieces, const Matrix& place, Colour tint, float alpha);
    // One colour, with an alpha for each corner in the order of quads().
    void fill(const Rect& box, Colour colour, const float (&alphas)[4]);
    // Shifts the colours of all that the node draws from now on.
    void recolour(const ColourMatrix& colour);
    // The node's points → pixels of the target, (0, 0) being its upper left corner. For what is drawn as sharp as the
    // screen allows (texts).
    const Matrix& pixels() const { return state_.place; }

  private:
    struct Look {
        float alpha = 1;
        std::uint32_t grey = 0;  // 0 … 255
        Blend blend = Blend::normal;
    };
    struct State {  // of the node being drawn
        Matrix place;
        Look look;
    };
    struct Axes;
    struct Target {
        TexturePage* canvas = nullptr;
        PixelBox clip;
    };

    void walk(Node& node, const State& above);
    void walkGroup(Group& group, const State& state);
    void walkChildren(Group& group, const State& state);
    void walkMasked(Group& group, const State& state);
    void addPicture(const Axes& axes, const Look& look, const Texture& texture, const Rect& box, Colour tint);
    Vertex* room(TexturePage* page, Blend blend, bool plain, int quads = 1);
    void startBatch(TexturePage* page, Blend blend, bool plain, int quads);
    void gather();
    void flush();
    void lay(TexturePage& canvas, const PixelBox& box, Blend blend);
    Ref<TexturePage> borrowCanvas(int width, int height);

    Renderer* renderer_ = nullptr;  // while there is a target
    State state_;
    Target target_;
    std::vector<Target> outer_;
    double share_ = 1;

    std::unique_ptr<Vertex[]> corners_, sorted_;
    int quads_ = 0;
    std::vector<Batch> batches_;
    bool clipChanged_ = false;                // since the last quad
    std::vector<Ref<TexturePage>> canvases_;  // for masks, kept for the next frame
};

}  // namespace solvane
