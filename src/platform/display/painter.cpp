/*
 * Turns a tree of nodes into textured quads and hands them to the renderer in few calls. draw()
 * walks down the tree, combining place, alpha, grey and blend with those of the nodes above. The
 * quads go through room() into one shared corner buffer, while batches note their page, blend and
 * clip. flush() lets gather() merge batches where the order does not show, then draws. Buffered
 * quads belong to the current target, so begin() and end() flush before they change it. Masked
 * groups and turned clips take a detour over borrowed canvases.
 */
#include "platform/display/painter.h"

#include <algorithm>
#include <cmath>

#include "platform/display/recoloured.h"

namespace solvane {

namespace {
// Premultiplies the colour and puts red into the lowest byte, alpha into the highest. 0xFF8000 at
// alpha 0.5 gives a = 128, red 128, green 64 and blue 0, so 0x80004080. For white all four bytes
// equal a, which one multiplication yields. `alpha` must lie in 0 … 1, or a outgrows its byte.
inline std::uint32_t packed(Colour colour, float alpha) {
    const auto a = static_cast<std::uint32_t>(alpha * 255 + 0.5f);
    if (colour == 0xFFFFFF) return a * 0x01010101u;
    auto part = [a](std::uint32_t channel) { return ((channel & 255) * a + 127) / 255; };
    return part(colour >> 16) | part(colour >> 8) << 8 | part(colour) << 16 | a << 24;
}

// `saturation` takes its share of the colour that is left; grey counts in 255ths.
std::uint32_t greyer(std::uint32_t grey, float saturation) {
    // Nested nodes multiply what colour is left: −0.5 takes grey 0 to 128, a second −0.5 takes
    // that to 192. With −1 the result is 255.
    return static_cast<std::uint32_t>(255.5f - static_cast<float>(255 - grey) * (1 + saturation));
}

Float2 narrow(Double2 point) { return __builtin_convertvector(point, Float2); }

// The four corners of a parallelogram in one colour.
[[gnu::always_inline]] inline void writeQuad(Vertex* v, Float2 corner, Float2 across, Float2 down, Texture::Units t,
                                             std::uint32_t colour, std::uint32_t grey) {
    const Float2 right = corner + across, opposite = right + down, below = corner + down;
    v[0] = {corner[0], corner[1], t.left, t.top, colour, grey};
    v[1] = {right[0], right[1], t.right, t.top, colour, grey};
    v[2] = {opposite[0], opposite[1], t.right, t.bottom, colour, grey};
    v[3] = {below[0], below[1], t.left, t.bottom, colour, grey};
}

PixelBox common(const PixelBox& a, const PixelBox& b) {
    const int left = std::max(a.x, b.x), top = std::max(a.y, b.y);
    // Boxes that do not meet give a size of 0, never a negative one; callers test for that.
    return {left, top, std::max(0, std::min(a.x + a.width, b.x + b.width) - left),
            std::max(0, std::min(a.y + a.height, b.y + b.height) - top)};
}

// Casting a double that does not fit an int is undefined, so it is clamped first. The limit also
// keeps differences of two edges within int.
int limited(double pixel) { return static_cast<int>(std::clamp(pixel, -1e6, 1e6)); }

// Rounds the edges, not the size, so that boxes sharing an edge still share it in pixels: 10.4 …
// 20.6 becomes 10 … 21, 11 wide.
PixelBox nearest(const Rect& r) {
    const int left = limited(std::floor(r.x + 0.5)), top = limited(std::floor(r.y + 0.5));
    return {left, top, limited(std::floor(r.right() + 0.5)) - left, limited(std::floor(r.bottom() + 0.5)) - top};
}

// Rounds outwards, so that partly covered pixels are kept: 10.4 … 20.2 becomes 10 … 21.
PixelBox around(const Rect& r) {
    const int left = limited(std::floor(r.x)), top = limited(std::floor(r.y));
    return {left, top, limited(std::ceil(r.right())) - left, limited(std::ceil(r.bottom())) - top};
}
}  // namespace

// A Matrix by its columns: where a step to the right, a step down and the origin come to lie.
struct Painter::Axes {
    Double2 across, down, origin;

    Axes(Double2 a, Double2 d, Double2 o) : across(a), down(d), origin(o) {}
    explicit Axes(const Matrix& m) : across{m.a, m.b}, down{m.c, m.d}, origin{m.tx, m.ty} {}
    Matrix matrix() const { return {across[0], across[1], down[0], down[1], origin[0], origin[1]}; }
    Double2 apply(double x, double y) const { return across * x + down * y + origin; }
    // The right side acts first: (A * m).apply(p) is A applied to m's result. Parents therefore
    // stand on the left.
    Axes operator*(const Matrix& m) const {
        return {across * m.a + down * m.b, across * m.c + down * m.d, apply(m.tx, m.ty)};
    }
};

Painter::Painter() : corners_(new Vertex[Renderer::mostQuads * 4]) {}

void Painter::begin(TexturePage* canvas, int width, int height) {
    // What is waiting was meant for the target before and must reach it before setTarget().
    flush();
    if (outer_.empty()) renderer_ = &Renderer::instance();
    // The outermost call saves an empty target, so its end() goes back to a null canvas. Each
    // begin() needs its end(), which pops this entry.
    outer_.push_back(target_);
    target_ = {canvas, {0, 0, width, height}};
    renderer_->setTarget(canvas);
}

void Painter::end() {
    flush();
    target_ = outer_.back();
    outer_.pop_back();
    renderer_->setTarget(target_.canvas);
}

// ---- quads

inline Vertex* Painter::room(TexturePage* page, Blend blend, bool plain, int quads) {
    const Batch* last = batches_.empty() ? nullptr : &batches_.back();
    // The quick test for the usual case. A plain quad fits into a batch that is not plain, but the
    // reverse needs startBatch() to clear the flag.
    const bool fits = last && last->page == page && last->blend == blend && (plain || !last->plain) && !clipChanged_ &&
                      quads_ + quads <= Renderer::mostQuads;
    if (!fits) startBatch(page, blend, plain, quads);
    batches_.back().count += quads;
    // The caller must fill all 4 * quads corners before it asks for room again, as the next call
    // may flush. `quads` may not exceed mostQuads.
    return &corners_[4 * std::exchange(quads_, quads_ + quads)];
}

// Goes on with the last batch when it can take quads of this kind, too.
void Painter::startBatch(TexturePage* page, Blend blend, bool plain, int quads) {
    // Has to come before the look at batches_.back(), since flush() empties the list.
    if (quads_ + quads > Renderer::mostQuads) flush();
    clipChanged_ = false;
    Batch* batch = batches_.empty() ? nullptr : &batches_.back();
    // Here the clips themselves are compared: one that was set and put back with nothing drawn in
    // between starts no new batch. Quads without a page, those of fill(), go with any page.
    if (!batch || batch->blend != blend || batch->clip != target_.clip ||
        (batch->page != page && batch->page && page)) {
        batches_.push_back({page, blend, target_.clip, plain, quads_, 0});
        return;
    }
    // A batch begun by fill() takes the page of the first picture that joins it.
    if (page) batch->page = page;
    batch->plain &= plain;
}

namespace {
struct Area {
    float left, top, right, bottom;

    Area(const Vertex* corners, int count) : left(corners->x), top(corners->y), right(corners->x), bottom(corners->y) {
        for (const Vertex& corner : std::span(corners, count)) {
            left = std::min(left, corner.x);
            top = std::min(top, corner.y);
            right = std::max(right, corner.x);
            bottom = std::max(bottom, corner.y);
        }
    }
    // Strict comparison: areas that only touch do not overlap, so neighbouring rows of a list can
    // still be gathered.
    bool meets(const Area& o) const { return left < o.right && o.left < right && top < o.bottom && o.top < bottom; }
};

bool alike(const Batch& a, const Batch& b) {
    return a.blend == b.blend && a.clip == b.clip && a.plain == b.plain && (a.page == b.page || !a.page || !b.page);
}
}  // namespace

// A list has icon, text, icon, text: where nothing of them overlaps, all icons can be drawn in one call, then all
// texts.
void Painter::gather() {
    constexpr std::size_t mostLooks = 200;  // back from each batch
    // Two neighbours that were alike would already share a batch, so the first gain is possible
    // between the first and the third.
    if (batches_.size() < 3) return;
    struct Pile {
        Batch whole;
        std::vector<std::pair<const Batch*, Area>> batches;
    };
    std::vector<Pile> piles;
    // Each batch looks back for a pile like itself. Joining one draws it earlier than all the
    // piles passed on the way, so none of their batches may overlap it. With icon, text, icon,
    // text the second icon passes the text pile and joins the first, leaving two piles.
    for (const Batch& batch : batches_) {
        const Area area(&corners_[4 * batch.first], 4 * batch.count);
        const auto hides = [&](const auto& other) { return other.second.meets(area); };
        std::size_t at = piles.size();
        for (std::size_t looks = 0; at > 0 && !alike(piles[at - 1].whole, batch); --at) {
            const auto& between = piles[at - 1].batches;
            looks += between.size();
            // The cap bounds the work for scenes with many batches; giving up only costs a draw
            // call, as the batch then gets its own pile.
            if (looks > mostLooks || std::ranges::any_of(between, hides)) break;
        }
        if (at == 0 || !alike(piles[at - 1].whole, batch)) {
            piles.push_back({batch, {{&batch, area}}});
            continue;
        }
        Pile& pile = piles[at - 1];
        if (batch.page) pile.whole.page = batch.page;
        pile.whole.count += batch.count;
        pile.batches.emplace_back(&batch, area);
    }
    // Nothing was merged, so the piles are still in the old order and copying would gain nothing.
    if (piles.size() == batches_.size()) return;

    // Made on first need and then kept, as the two buffers trade places below.
    if (!sorted_) sorted_.reset(new Vertex[Renderer::mostQuads * 4]);
    std::vector<Batch> gathered;
    Vertex* next = sorted_.get();
    for (Pile& pile : piles) {
        pile.whole.first = static_cast<int>(next - sorted_.get()) / 4;
        // The piles point into batches_, which must stay untouched until this copying is done.
        // Within a pile the order of drawing is kept.
        for (const auto& [batch, _] : pile.batches)
            next = std::copy_n(&corners_[4 * batch->first], 4 * batch->count, next);
        gathered.push_back(pile.whole);
    }
    corners_.swap(sorted_);
    batches_.swap(gathered);
}

void Painter::flush() {
    // Must run before draw(), since it may swap both the corners and the batches; the number of
    // quads stays the same.
    gather();
    if (quads_ > 0) renderer_->draw({corners_.get(), static_cast<std::size_t>(quads_) * 4}, batches_);
    quads_ = 0;
    batches_.clear();
}

// The short way for a whole picture: one quad straight into the buffer, without a list of corners.
[[gnu::always_inline]] inline void Painter::addPicture(const Axes& axes, const Look& look, const Texture& texture,
                                                       const Rect& box, Colour tint) {
    Rect at = texture.content();
    // The content is given in the texture's own size and follows the box: with x = 10 and a width
    // of 50 in a texture 100 wide, a box of 200 puts it at 20 with a width of 100. An empty
    // texture would divide by zero.
    if (box.width != texture.width() || box.height != texture.height()) {
        if (texture.width() <= 0 || texture.height() <= 0) return;
        const double sx = box.width / texture.width(), sy = box.height / texture.height();
        at = {at.x * sx, at.y * sy, at.width * sx, at.height * sy};
    }
    const Float2 corner = narrow(axes.apply(box.x + at.x, box.y + at.y));
    const Float2 across = narrow(axes.across * at.width), down = narrow(axes.down * at.height);
    const std::uint32_t colour = packed(tint, look.alpha);
    writeQuad(room(&texture.page(), look.blend, look.grey == 0), corner, across, down, texture.units(), colour,
              look.grey);
}

void Painter::recolour(const ColourMatrix& colour) {
    // A shift becomes a signed number of five bits in steps of 8: 20 gives 3, −20 gives −2, stored
    // as 30, and 200 is held at 15.
    auto bits = [](int shift) { return static_cast<std::uint32_t>(std::clamp((shift + 4) >> 3, -16, 15)) & 31; };
    state_.look.alpha *= static_cast<float>(colour.alpha);
    // The shifts lie above the eight bits of grey. They end with the node, because walk() sets
    // state_ anew before the next draw().
    state_.look.grey |= bits(colour.red) << 16 | bits(colour.green) << 21 | bits(colour.blue) << 26;
}

void Painter::quads(const Texture& texture, std::span<const Corner> corners) {
    const Matrix& m = state_.place;
    const Look& look = state_.look;
    auto unit = [](float value) { return static_cast<std::uint16_t>(value + 0.5f); };
    // Room is asked for quad by quad, so a long list may run over several flushes. Corners that do
    // not make up a full four are left out.
    for (std::size_t i = 0; i + 4 <= corners.size(); i += 4) {
        Vertex* v = room(&texture.page(), look.blend, look.grey == 0);
        for (const Corner& c : corners.subspan(i, 4)) {
            const Point at = m.apply({c.x, c.y});
            const float alpha = look.alpha * std::clamp(c.alpha, 0.f, 1.f);
            *v++ = {static_cast<float>(at.x),
                    static_cast<float>(at.y),
                    unit(c.u),
                    unit(c.v),
                    packed(c.tint, alpha),
                    look.grey};
        }
    }
}

void Painter::fill(const Rect& box, Colour colour, const float (&alphas)[4]) {
    const Look& look = state_.look;
    const Point corners[4] = {{box.x, box.y}, {box.right(), box.y}, {box.right(), box.bottom()}, {box.x, box.bottom()}};
    // No page, so it can join the batch of any picture with the same blend and clip. Never plain,
    // as its corners carry the solid flag.
    Vertex* v = room(nullptr, look.blend, false);
    for (int i = 0; i < 4; ++i) {
        const Point at = state_.place.apply(corners[i]);
        v[i] = {static_cast<float>(at.x), static_cast<float>(at.y), 0, 0, packed(colour, look.alpha * alphas[i]),
                look.grey | Vertex::solid};
    }
}

void Painter::pieces(const Texture& page, std::span<const Piece> pieces, const Matrix& place, Colour tint,
                     float alpha) {
    const Look look = state_.look;
    // Combined in double and only then narrowed, so the rounding happens once.
    const Axes axes = Axes(state_.place) * place;
    const Float2 across = narrow(axes.across), down = narrow(axes.down), origin = narrow(axes.origin);
    const std::uint32_t colour = packed(tint, look.alpha * std::clamp(alpha, 0.f, 1.f));
    while (!pieces.empty()) {
        // One request can't exceed the buffer, so longer runs are split: mostQuads + 1 pieces take
        // two rounds.
        const int count = static_cast<int>(std::min<std::size_t>(pieces.size(), Renderer::mostQuads));
        Vertex* v = room(&page.page(), look.blend, look.grey == 0, count);
        for (const Piece& p : pieces.first(count)) {
            writeQuad(v, across * p.x + down * p.y + origin, across * p.width, down * p.height, p.units, colour,
                      look.grey);
            v += 4;
        }
        pieces = pieces.subspan(count);
    }
}

// Pixels of a canvas, one to one, with their corner at that of `box`.
void Painter::lay(TexturePage& canvas, const PixelBox& box, Blend blend) {
    const Float2 corner{static_cast<float>(box.x), static_cast<float>(box.y)};
    const Float2 across{static_cast<float>(box.width), 0}, down{0, static_cast<float>(box.height)};
    // Counted from the canvas's corner, as a borrowed canvas may be larger than the box.
    const Texture::Units units{0, 0, static_cast<std::uint16_t>(box.width * Texture::Units::perPixel),
                               static_cast<std::uint16_t>(box.height * Texture::Units::perPixel)};
    // Full alpha and no grey: the content got the group's look when it was painted.
    writeQuad(room(&canvas, blend, true), corner, across, down, units, packed(0xFFFFFF, 1), 0);
}

// ---- the walk

// Inlined, so that a picture's state goes from here into its corners without a detour through memory.
[[gnu::always_inline]] inline void Painter::walk(Node& node, const State& above) {
    if (!node.visible_) return;
    Matrix between;
    const Matrix* own = &between;
    double alpha = node.place_.alpha;
    // Between two frames a moving node is drawn part of the way; `between` holds that matrix, as
    // node.matrix() is the place at the end.
    if (share_ < 1 && node.before_ && node.onTheWay()) {
        const Node::Place place = node.placeAt(share_);
        place.writeTo(between);
        alpha = place.alpha;
    } else {
        own = &node.matrix();
    }
    // Alphas multiply down the tree, so a group with none hides its children, too. Written this
    // way, NaN is dropped as well.
    if (!(alpha > 0)) return;

    const Axes axes = Axes(above.place) * *own;
    const Look look{above.look.alpha * static_cast<float>(std::min(alpha, 1.0)),
                    node.saturation_ == 0 ? above.look.grey : greyer(above.look.grey, node.saturation_),
                    node.blend_ == Blend::inherit ? above.look.blend : node.blend_};
    if (node.kind_ == Node::Kind::picture) {
        const auto& picture = static_cast<const Picture&>(node);
        // Only uncut pictures whose texture has no parts; the others go through draw(). The
        // qualified ownBounds() is not a virtual call, and state_ stays unset on this path.
        if (picture.share() == 1 && picture.texture()->parts().empty())
            return addPicture(axes, look, *picture.texture(), picture.Picture::ownBounds(), picture.tint);
    }
    if (node.isGroup()) return walkGroup(static_cast<Group&>(node), {axes.matrix(), look});
    state_ = {axes.matrix(), look};  // `above` never is state_, which is free between two nodes
    node.draw(*this);
}

void Painter::draw(Node& node, const Matrix& place, double share, Blend blend) {
    // May be called while another node is being drawn, whose state has to be there again
    // afterwards. The new tree starts with full alpha and no grey.
    const State state = state_;
    const double before = std::exchange(share_, share);
    walk(node, {place, {.blend = blend}});
    share_ = before;
    state_ = state;
}

void Painter::walkGroup(Group& group, const State& state) {
    if (group.mask_) return walkMasked(group, state);
    if (!group.clip_) return walkChildren(group, state);
    // The target's clip is an upright box, which can't follow a turned or skewed one.
    if (state.place.b != 0 || state.place.c != 0) return walkMasked(group, state);
    // Cut with the outer clip, so nested clips can only shrink: 0 … 100 and 50 … 150 leave 50 …
    // 100.
    const PixelBox clip = common(target_.clip, nearest(state.place.bounds(*group.clip_)));
    if (clip.width == 0 || clip.height == 0) return;
    const PixelBox outer = std::exchange(target_.clip, clip);
    // Without this, room() would go on with the last batch and its old clip; the same holds after
    // the clip is put back.
    clipChanged_ = true;
    walkChildren(group, state);
    target_.clip = outer;
    clipChanged_ = true;
}

void Painter::walkChildren(Group& group, const State& state) {
    state_ = state;
    // The group's own drawing lies beneath its children, and later children lie above earlier
    // ones.
    group.draw(*this);
    for (const Ref<Node>& child : group.children_) walk(*child, state);
}

// A masked group, or one with a turned clip, is painted apart, cut to the mask's shape, and laid over the rest.
void Painter::walkMasked(Group& group, const State& state) {
    // Only what can show is painted: the group's bounds, cut by clip, mask and target. That keeps
    // the canvases small.
    Rect extent = group.boundsUnder(state.place);
    if (group.clip_) extent = extent.common(state.place.bounds(*group.clip_));
    if (group.mask_) extent = extent.common(group.mask_->boundsUnder(state.place * group.mask_->matrix()));
    const PixelBox box = common(target_.clip, around(extent));
    if (box.width == 0 || box.height == 0) return;

    State inside = state;
    // Moves the box's corner to the canvas's: with box.x = 300, what belongs at pixel 310 lands in
    // column 10.
    inside.place.tx -= box.x;
    inside.place.ty -= box.y;
    // The group's blend mode is applied once, when the finished content is laid down.
    inside.look.blend = Blend::normal;
    // Borrowed canvases are out of the pool, so a masked group inside this one gets others.
    const Ref<TexturePage> content = borrowCanvas(box.width, box.height);
    const Ref<TexturePage> shape = borrowCanvas(box.width, box.height);
    if (!content || !shape) return;

    auto paint = [&](const Ref<TexturePage>& canvas, auto paintIt) {
        begin(canvas.get(), box.width, box.height);
        // A borrowed canvas still holds what was painted on it last.
        renderer_->clear(0, 0);
        paintIt();
        end();
    };
    // The shape is finished by its end() before the content reads it. The content is not cleared
    // here, so a clip and a mask cut one after the other and only their overlap remains.
    auto cut = [&](auto paintShape) {
        paint(shape, paintShape);
        begin(content.get(), box.width, box.height);
        lay(*shape, {0, 0, box.width, box.height}, Blend::mask);
        end();
    };
    paint(content, [&] { walkChildren(group, inside); });
    if (group.clip_) {
        cut([&] {
            // Leaves the look at its defaults: the shape must be opaque even if the group is half
            // transparent.
            state_ = {inside.place};
            fill(*group.clip_, 0xFFFFFF, {1, 1, 1, 1});
        });
    }
    // draw() adds the mask's own matrix, so only the group's place is passed, with the same share
    // of the way.
    if (group.mask_) cut([&] { draw(*group.mask_, inside.place, share_); });
    lay(*content, box, state.look.blend);
    flush();  // the canvases are used again
    canvases_.push_back(content);
    canvases_.push_back(shape);
}

Ref<TexturePage> Painter::borrowCanvas(int width, int height) {
    for (auto it = canvases_.begin(); it != canvases_.end(); ++it) {
        if ((*it)->width() < width || (*it)->height() < height) continue;
        // Taken before erase(), which drops the pool's reference.
        Ref<TexturePage> canvas = *it;
        canvases_.erase(it);
        return canvas;
    }
    constexpr int step = 64;
    canvases_.clear();  // those that were too small
    // Rounded up to steps of 64, so that slightly different sizes can share a canvas: 130 becomes
    // 192.
    return renderer_->makeCanvas((width + step - 1) / step * step, (height + step - 1) / step * step);
}

}  // namespace solvane
