// Nodes that show something: Quad, Picture, NineSlice, PictureBatch.
#include "platform/display/node.h"
#include "platform/display/painter.h"

namespace solvane {

// ---- Quad

Quad::Quad(double width, double height, Colour colour) : width_(width), height_(height), colour_(colour) {}

void Quad::setColour(Colour colour) { colour_ = colour; }

// The order is that of the corners in fill(). Clamped here, as fill() multiplies these values in
// unchecked.
void Quad::setCornerAlpha(double upperLeft, double upperRight, double lowerRight, double lowerLeft) {
    int i = 0;
    for (double alpha : {upperLeft, upperRight, lowerRight, lowerLeft}) {
        corners_[i++] = static_cast<float>(std::clamp(alpha, 0.0, 1.0));
    }
}

void Quad::setSize(double width, double height) {
    width_ = width;
    height_ = height;
}

void Quad::draw(Painter& painter) { painter.fill(ownBounds(), colour_, corners_); }

// ---- Picture

Picture::Picture(Ref<Texture> texture)
    : Node(Kind::picture), texture_(texture ? std::move(texture) : Texture::empty()) {
    fitTexture();
}

// Null becomes the empty texture, so the other methods can use texture_ without a test. The size
// stays; fitTexture() adopts the new one.
void Picture::setTexture(Ref<Texture> texture) { texture_ = texture ? std::move(texture) : Texture::empty(); }

void Picture::fitTexture() {
    width_ = texture_->width();
    height_ = texture_->height();
}

void Picture::draw(Painter& painter) {
    std::vector<Corner> corners;  // the picture is cut, not squeezed
    // The first box is where the whole texture would lie, the second what is kept of it: at width
    // 200 and share 0.25 the left 50 points show, unsqueezed.
    texture_->lay({0, 0, width_, height_}, {0, 0, width_ * share_, height_}, tint, corners);
    painter.quads(*texture_, corners);
}

// ---- NineSlice

NineSlice::NineSlice(Ref<Texture> texture, Rect centre, double textureScale)
    : texture_(texture ? std::move(texture) : Texture::empty()),
      centre_(centre),
      textureScale_(textureScale),
      width_(texture_->width() * textureScale),
      height_(texture_->height() * textureScale) {}

void NineSlice::setTexture(Ref<Texture> texture) { texture_ = texture ? std::move(texture) : Texture::empty(); }

double NineSlice::width() const { return width_ * std::abs(scaleX()); }
double NineSlice::height() const { return height_ * std::abs(scaleY()); }

void NineSlice::setWidth(double width) {
    // A scale of 0 would divide by zero below. Otherwise the scale stays, mirrored or not: at −2 a
    // width of 300 stores 150, and width() gives 300 again.
    if (scaleX() == 0) setScaleX(1);
    width_ = std::max(0.0, width / std::abs(scaleX()));
}
void NineSlice::setHeight(double height) {
    if (scaleY() == 0) setScaleY(1);
    height_ = std::max(0.0, height / std::abs(scaleY()));
}

namespace {
// The four lines that cut one axis, in the texture and in the box.
struct Cuts {
    double from[4], to[4];
    Cuts(double texture, double near, double middle, double scale, double box) {
        const double far = std::max(0.0, texture - near - middle);
        // A box smaller than its borders shrinks them alike.
        const double borders = (near + far) * scale;
        // Borders of 20 and 20 at scale 1 in a box of 30 get 0.75, so both take 15 and nothing is
        // left for the middle.
        const double shrunk = borders > box && borders > 0 ? scale * box / borders : scale;
        double f[4] = {0, near, texture - far, texture};
        double t[4] = {0, near * shrunk, box - far * shrunk, box};
        std::copy(f, f + 4, from);
        std::copy(t, t + 4, to);
    }
};
}  // namespace

// Corners keep their scale, edges stretch along one axis and the middle along both, because each
// axis is cut on its own.
void NineSlice::draw(Painter& painter) {
    const Cuts x(texture_->width(), centre_.x, centre_.width, textureScale_, width_);
    const Cuts y(texture_->height(), centre_.y, centre_.height, textureScale_, height_);
    std::vector<Corner> corners;
    corners.reserve(9 * 4);
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            const Rect source{x.from[column], y.from[row], x.from[column + 1] - x.from[column],
                              y.from[row + 1] - y.from[row]};
            const Rect target{x.to[column], y.to[row], x.to[column + 1] - x.to[column], y.to[row + 1] - y.to[row]};
            // Also keeps the divisions below from dividing by zero.
            if (source.empty() || target.empty()) continue;
            // Where the whole texture would lie if all of it were stretched like this piece.
            const double sx = target.width / source.width, sy = target.height / source.height;
            // With a texture 60 wide whose middle 20 … 40 goes to 20 … 80, sx is 3 and the whole
            // would lie from −40 to 140. lay() then keeps just the piece.
            const Rect whole{target.x - source.x * sx, target.y - source.y * sy, texture_->width() * sx,
                             texture_->height() * sy};
            texture_->lay(whole, target, 0xFFFFFF, corners);
        }
    }
    painter.quads(*texture_, corners);
}

// ---- PictureBatch

void PictureBatch::add(const Picture& picture) {
    const Rect box = picture.ownBounds();
    std::vector<Corner> corners;
    picture.texture()->lay(box, {box.x, box.y, box.width * picture.share(), box.height}, picture.tint, corners);
    if (corners.empty()) return;
    // Place and alpha are worked into the corners, so moving or fading the picture afterwards
    // changes nothing here.
    for (Corner& corner : corners) {
        const Point at = picture.matrix().apply({corner.x, corner.y});
        corner.x = static_cast<float>(at.x);
        corner.y = static_cast<float>(at.y);
        corner.alpha = static_cast<float>(std::clamp(picture.alpha(), 0.0, 1.0));
    }
    const Rect extent = picture.matrix().bounds(box);
    // bounds_ counts only once there is a run, so this has to come before the push below.
    bounds_ = runs_.empty() ? extent : bounds_.united(extent);
    // Only the last run is compared, which keeps the order of drawing: pages A, B, A make three
    // runs. One texture a run is enough, as quads() uses nothing but its page.
    if (runs_.empty() || &runs_.back().texture->page() != &picture.texture()->page()) {
        runs_.push_back({picture.texture(), {}});
    }
    runs_.back().corners.insert(runs_.back().corners.end(), corners.begin(), corners.end());
}

Rect PictureBatch::ownBounds() const { return runs_.empty() ? Rect{} : bounds_; }

void PictureBatch::draw(Painter& painter) {
    for (const Run& run : runs_) painter.quads(*run.texture, run.corners);
}

}  // namespace solvane
