/*
 * Walks a tree of nodes and gathers what they draw into as few batches as their order allows.
 * walk() puts a node's place, alpha, grey and blend into state_ and calls the node, which calls
 * back picture(), quads(), fill() or pieces(); these read state_ and take their vertices from
 * room(). begin() and end() nest, and both flush, because a batch doesn't say which target it is
 * for. Groups with a mask or a turned clip go through canvases of their own, which are kept for
 * the next such group.
 */
#include "platform/display/treepainter.h"

#include <cmath>

#include "platform/client.h"

namespace solvane {

namespace {
// 16383 quads have 65532 corners, so the highest index is 65531.
constexpr int mostQuads = 16383;  // a draw call's indices have 16 bits

inline std::uint32_t packed(Colour colour, float alpha) {
    const auto a = static_cast<std::uint32_t>(alpha * 255 + 0.5f);
    // In premultiplied white each channel equals the alpha: a = 128 gives 0x80808080, just as the
    // long way would.
    if (colour == 0xFFFFFF) return a * 0x01010101u;
    auto part = [a](std::uint32_t channel) { return ((channel & 255) * a + 127) / 255; };
    // Red moves from the top of the colour to the lowest byte: 0xFF0000 at alpha 0.5 has a = 128
    // and becomes 0x80000080.
    return part(colour >> 16) | part(colour >> 8) << 8 | part(colour) << 16 | a << 24;
}

PixelBox common(const PixelBox& a, const PixelBox& b) {
    const int left = std::max(a.x, b.x), top = std::max(a.y, b.y);
    return {left, top, std::max(0, std::min(a.x + a.width, b.x + b.width) - left),
            std::max(0, std::min(a.y + a.height, b.y + b.height) - top)};
}

// Casting a double that int can't hold is undefined, and this limit also leaves room for the sums
// of place and size.
int limited(double pixel) { return static_cast<int>(std::clamp(pixel, -1e6, 1e6)); }

PixelBox nearest(const Rect& r) {
    const int left = limited(std::floor(r.x + 0.5)), top = limited(std::floor(r.y + 0.5));
    return {left, top, limited(std::floor(r.right() + 0.5)) - left, limited(std::floor(r.bottom() + 0.5)) - top};
}

// Rounds outward, so that pixels covered in part are included: 0.4 to 10.4 becomes 0 to 11.
PixelBox around(const Rect& r) {
    const int left = limited(std::floor(r.x)), top = limited(std::floor(r.y));
    return {left, top, limited(std::ceil(r.right())) - left, limited(std::ceil(r.bottom())) - top};
}
}  // namespace

TreePainter& TreePainter::instance() { return Client::of<TreePainter>(); }

// The vertices start uninitialised; whoever calls room() has to fill all four that it gives.
TreePainter::TreePainter() : corners_(std::make_unique_for_overwrite<Vertex[]>(mostQuads * 4)) {}

void TreePainter::begin(TexturePage* canvas, int width, int height) {
    // Quads gathered so far belong to the old target and must go out before it changes.
    flush();
    // The renderer is looked up for the outermost begin() alone; nested ones keep it.
    if (outer_.empty()) renderer_ = &Renderer::instance();
    outer_.push_back(target_);
    target_ = {canvas, {0, 0, width, height}};
    renderer_->setTarget(canvas);
}

// Needs a begin() before it, since it takes the last entry of outer_ without a test.
void TreePainter::end() {
    flush();
    target_ = outer_.back();
    outer_.pop_back();
    renderer_->setTarget(target_.canvas);
}

void TreePainter::draw(Node& node, const Matrix& place, double share, Blend blend) {
    // State and share are put back at the end, so a node that draws another tree while it is being
    // drawn can go on with its own.
    const State state = state_;
    const double before = std::exchange(share_, share);
    walk(node, {place, 1, 0, blend});
    share_ = before;
    state_ = state;
}

// ---- the walk

void TreePainter::walk(Node& node, const State& above) {
    if (!node.visible_) return;
    const Matrix* own = &node.matrix();
    double alpha = node.place_.alpha;
    // Declared outside the block because `own` may point to it afterwards.
    Matrix between;
    if (share_ < 1 && node.before_ && node.onTheWay()) {
        const Node::Place place = node.placeAt(share_);
        between = place.matrix();
        own = &between;
        alpha = place.alpha;
    }
    // Written this way round, the test catches NaN too. The children of such a node are skipped
    // with it.
    if (!(alpha > 0)) return;

    // `above` never is state_, which is free between two nodes.
    state_.place = above.place * *own;
    state_.alpha = above.alpha * static_cast<float>(std::min(alpha, 1.0));
    // Colour that is left multiplies down the tree: a saturation of -0.5 under a grey of 0.5 gives
    // 1 - 0.5 × 0.5 = 0.75, and -1 gives full grey.
    state_.grey = node.saturation_ == 0 ? above.grey : 1 - (1 - above.grey) * (1 + node.saturation_);
    state_.blend = node.blend_ == Blend::inherit ? above.blend : node.blend_;
    if (!node.isGroup_) return node.draw(*this);
    // The children overwrite state_, so the group needs a copy to hand to each of them.
    const State state = state_;
    walkGroup(static_cast<Group&>(node), state);
}

void TreePainter::walkGroup(Group& group, const State& state) {
    if (group.mask_) return walkMasked(group, state);
    if (!group.clip_) return walkChildren(group, state);
    // A batch's clip is an upright box and can't follow a turned one. A quarter turn goes this way
    // too.
    if (state.place.b != 0 || state.place.c != 0) return walkMasked(group, state);
    const PixelBox clip = common(target_.clip, nearest(state.place.bounds(*group.clip_)));
    if (clip.width == 0 || clip.height == 0) return;
    // Needs no flush, as each batch carries its clip and room() starts another when it differs.
    const PixelBox outer = std::exchange(target_.clip, clip);
    walkChildren(group, state);
    target_.clip = outer;
}

void TreePainter::walkChildren(Group& group, const State& state) {
    // Set again because walkMasked() passes a state that was moved to its canvas. The group's own
    // drawing lies under its children, and later children lie over earlier ones.
    state_ = state;
    group.draw(*this);
    for (const Ref<Node>& child : group.children_) walk(*child, state);
}

// A masked group, or one with a turned clip, is painted apart, cut to the mask's shape, and laid over the rest.
void TreePainter::walkMasked(Group& group, const State& state) {
    Rect extent = group.boundsUnder(state.place);
    if (group.clip_) extent = extent.common(state.place.bounds(*group.clip_));
    if (group.mask_) extent = extent.common(group.mask_->boundsUnder(state.place * group.mask_->matrix()));
    // Limited to what can be seen, so that the canvases get no larger than needed.
    const PixelBox box = common(target_.clip, around(extent));
    if (box.width == 0 || box.height == 0) return;

    State inside = state;
    // The canvas begins at the box's corner: with a box at (100, 50), what lay at (120, 60) is
    // painted at (20, 10).
    inside.place.tx -= box.x;
    inside.place.ty -= box.y;
    // The group's blend is used once, when the finished content is laid down. Alpha and grey stay
    // in `inside` and reach the children, which is why lay() adds neither.
    inside.blend = Blend::normal;
    // Both canvases leave the store while in use, so a masked group further down can't be given
    // the same ones.
    const Ref<TexturePage> content = borrowCanvas(box.width, box.height);
    const Ref<TexturePage> shape = borrowCanvas(box.width, box.height);
    if (!content || !shape) return;

    auto paint = [&](const Ref<TexturePage>& canvas, auto paintIt) {
        begin(canvas.get(), box.width, box.height);
        // A borrowed canvas may still hold the pixels of its last use.
        renderer_->clear(0, 0);
        paintIt();
        end();
    };
    auto cut = [&](auto paintShape) {
        paint(shape, paintShape);
        // Not cleared, unlike in paint(), because the content painted before is what gets cut.
        begin(content.get(), box.width, box.height);
        // Lays down the whole box and not just the painted shape, as the transparent pixels around
        // it have to cut as well.
        lay(*shape, {0, 0, box.width, box.height}, Blend::mask);
        end();
    };
    paint(content, [&] { walkChildren(group, inside); });
    if (group.clip_) {
        cut([&] {
            // fill() reads state_, which still holds what the last child left there.
            state_ = {inside.place, 1, 0, Blend::normal};
            Painter::fill(*group.clip_, 0xFFFFFF);
        });
    }
    // Starts from alpha 1, since the group's alpha is in the content already and would count
    // twice. With both a clip and a mask, the content is cut by one after the other.
    if (group.mask_) cut([&] { walk(*group.mask_, {inside.place, 1, 0, Blend::normal}); });
    lay(*content, box, state.blend);
    flush();  // the canvases are used again
    canvases_.push_back(content);
    canvases_.push_back(shape);
}

// Gives the first canvas that is large enough, or a new one, which may be null. It can be larger
// than asked for, so its size is no measure of what was painted.
Ref<TexturePage> TreePainter::borrowCanvas(int width, int height) {
    for (auto it = canvases_.begin(); it != canvases_.end(); ++it) {
        if ((*it)->width() < width || (*it)->height() < height) continue;
        Ref<TexturePage> canvas = *it;
        canvases_.erase(it);
        return canvas;
    }
    constexpr int step = 64;
    canvases_.clear();  // those that were too small
    // Rounded up to steps of 64 so that groups of slightly different size can share: 130 × 64
    // makes 192 × 64.
    return renderer_->makeCanvas((width + step - 1) / step * step, (height + step - 1) / step * step);
}

// ---- quads

inline Vertex* TreePainter::room(TexturePage* page, bool plain) {
    // A plain quad may join a batch with looks, but one with a look has to go through
    // startBatch(), which marks a plain batch as no longer plain.
    const bool fits = quads_ < mostQuads && !batches_.empty() && batches_.back().page == page &&
                      (plain || !batches_.back().plain) && batches_.back().blend == state_.blend &&
                      batches_.back().clip == target_.clip;
    if (!fits) startBatch(page, plain);
    ++batches_.back().count;
    return &corners_[4 * quads_++];
}

// Goes on with the last batch when it can take quads of this kind, too.
void TreePainter::startBatch(TexturePage* page, bool plain) {
    // Comes before the last batch is looked at, because flushing empties the list.
    if (quads_ == mostQuads) flush();
    Batch* batch = batches_.empty() ? nullptr : &batches_.back();
    // Solid quads need no page and fit in with whichever page the batch has. A fill, a picture and
    // another fill with the same blend and clip make one batch.
    if (!batch || batch->blend != state_.blend || batch->clip != target_.clip ||
        (batch->page != page && batch->page && page)) {
        batches_.push_back({page, state_.blend, target_.clip, plain, quads_, 0});
        return;
    }
    // A batch that held solid quads alone takes on the page of its first picture.
    if (page) batch->page = page;
    batch->plain &= plain;
}

void TreePainter::flush() {
    if (quads_ > 0) renderer_->draw({corners_.get(), static_cast<std::size_t>(quads_) * 4}, batches_);
    quads_ = 0;
    batches_.clear();
}

void TreePainter::picture(const Texture& texture, const Rect& box, Colour tint) {
    Rect at = texture.content();
    // Content that starts at (2, 1) in a picture of 20 × 10 starts at (4, 2) in a box of 40 × 20.
    // At the picture's own size the scaling is left out.
    if (box.width != texture.width() || box.height != texture.height()) {
        if (texture.width() <= 0 || texture.height() <= 0) return;
        const double sx = box.width / texture.width(), sy = box.height / texture.height();
        at = {at.x * sx, at.y * sy, at.width * sx, at.height * sy};
    }
    const Matrix& m = state_.place;
    const Point corner = m.apply({box.x + at.x, box.y + at.y});
    const auto x = static_cast<float>(corner.x), y = static_cast<float>(corner.y);
    // The matrix is applied to one corner, and the others follow by adding the box's two edges as
    // vectors.
    const auto acrossX = static_cast<float>(m.a * at.width), acrossY = static_cast<float>(m.b * at.width);
    const auto downX = static_cast<float>(m.c * at.height), downY = static_cast<float>(m.d * at.height);
    const std::uint32_t colour = packed(tint, state_.alpha);
    const auto grey = static_cast<std::uint32_t>(state_.grey * 255 + 0.5f);
    const Texture::Units& t = texture.units();

    Vertex* v = room(&texture.page(), grey == 0);
    v[0] = {x, y, t.left, t.top, colour, grey};
    v[1] = {x + acrossX, y + acrossY, t.right, t.top, colour, grey};
    v[2] = {x + acrossX + downX, y + acrossY + downY, t.right, t.bottom, colour, grey};
    v[3] = {x + downX, y + downY, t.left, t.bottom, colour, grey};
}

void TreePainter::quads(const Texture& texture, std::span<const Corner> corners) {
    const Matrix& m = state_.place;
    TexturePage& page = texture.page();
    const float unitsX = static_cast<float>(page.width() * Vertex::unitsPerPixel);
    const float unitsY = static_cast<float>(page.height() * Vertex::unitsPerPixel);
    const auto grey = static_cast<std::uint32_t>(state_.grey * 255 + 0.5f);
    auto unit = [](float value, float units) {
        return static_cast<std::uint16_t>(std::clamp(value, 0.f, 1.f) * units + 0.5f);
    };
    // One to three corners left over at the end are ignored.
    for (std::size_t i = 0; i + 4 <= corners.size(); i += 4) {
        // Asked for anew with each quad, as a full buffer is flushed in between and writing starts
        // over at its beginning.
        Vertex* v = room(&page, grey == 0);
        for (const Corner& c : corners.subspan(i, 4)) {
            const Point at = m.apply({c.x, c.y});
            const float alpha = state_.alpha * std::clamp(c.alpha, 0.f, 1.f);
            *v++ = {static_cast<float>(at.x), static_cast<float>(at.y), unit(c.u, unitsX),
                    unit(c.v, unitsY),        packed(c.tint, alpha),    grey};
        }
    }
}

// The alphas belong to the corners clockwise from the upper left. They have to lie between 0 and
// 1, as packed() gets them unclamped.
void TreePainter::fill(const Rect& box, Colour colour, const float (&alphas)[4]) {
    const Matrix& m = state_.place;
    const auto grey = static_cast<std::uint32_t>(state_.grey * 255 + 0.5f);
    const Point corners[4] = {{box.x, box.y}, {box.right(), box.y}, {box.right(), box.bottom()}, {box.x, box.bottom()}};
    // Never plain, even without grey, because `solid` is part of the look.
    Vertex* v = room(nullptr, false);
    for (int i = 0; i < 4; ++i) {
        const Point at = m.apply(corners[i]);
        v[i] = {static_cast<float>(at.x), static_cast<float>(at.y), 0, 0, packed(colour, state_.alpha * alphas[i]),
                grey | Vertex::solid};
    }
}

void TreePainter::pieces(const Texture& page, std::span<const Piece> pieces, Colour tint, float alpha) {
    const auto a = static_cast<float>(state_.place.a), b = static_cast<float>(state_.place.b);
    const auto c = static_cast<float>(state_.place.c), d = static_cast<float>(state_.place.d);
    const auto tx = static_cast<float>(state_.place.tx), ty = static_cast<float>(state_.place.ty);
    const std::uint32_t colour = packed(tint, state_.alpha * std::clamp(alpha, 0.f, 1.f));
    const auto grey = static_cast<std::uint32_t>(state_.grey * 255 + 0.5f);
    Vertex* v = nullptr;
    for (const Piece& p : pieces) {
        // Page, blend, clip and grey are the same for all pieces, so the comparisons in room() are
        // needed for the first alone. When the buffer is full, room() flushes it and v starts
        // again at the front.
        if (v && quads_ < mostQuads) {  // the batch that took the first one takes the others
            ++batches_.back().count;
            ++quads_;
            v += 4;
        } else {
            v = room(&page.page(), grey == 0);
        }
        const float x = a * p.x + c * p.y + tx, y = b * p.x + d * p.y + ty;
        const float acrossX = a * p.width, acrossY = b * p.width, downX = c * p.height, downY = d * p.height;
        const Texture::Units& u = p.units;
        v[0] = {x, y, u.left, u.top, colour, grey};
        v[1] = {x + acrossX, y + acrossY, u.right, u.top, colour, grey};
        v[2] = {x + acrossX + downX, y + acrossY + downY, u.right, u.bottom, colour, grey};
        v[3] = {x + downX, y + downY, u.left, u.bottom, colour, grey};
    }
}

// Pixels of a canvas, one to one, with their corner at that of `box`.
void TreePainter::lay(TexturePage& canvas, const PixelBox& box, Blend blend) {
    // Replaces state_ without putting it back; the coordinates are pixels of the target, so the
    // place is the identity.
    state_ = {{}, 1, 0, blend};
    const auto x = static_cast<float>(box.x), y = static_cast<float>(box.y);
    const auto right = static_cast<float>(box.x + box.width), bottom = static_cast<float>(box.y + box.height);
    const auto u = static_cast<std::uint16_t>(box.width * Vertex::unitsPerPixel);
    const auto w = static_cast<std::uint16_t>(box.height * Vertex::unitsPerPixel);
    // Full white and alpha let the canvas's premultiplied pixels through unchanged.
    constexpr std::uint32_t white = 0xFFFFFFFF;
    Vertex* v = room(&canvas, true);
    v[0] = {x, y, 0, 0, white, 0};
    v[1] = {right, y, u, 0, white, 0};
    v[2] = {right, bottom, u, w, white, 0};
    v[3] = {x, bottom, 0, w, white, 0};
}

// The root of the area's growth: 2 times as wide and 8 times as high gives 4. Mirroring makes the
// determinant negative, hence abs().
double TreePainter::pixelScale() const { return std::sqrt(std::abs(state_.place.determinant())); }

}  // namespace solvane
