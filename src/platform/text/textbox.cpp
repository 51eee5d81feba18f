/*
 * Lays out a text in a box and draws it as pieces of glyph pages. Setters only mark what has
 * become stale: the text, its placing or the finished pieces. layout() catches up with the first
 * two when somebody asks for measures or draws. draw() then lets Pixels::settle() choose the scale
 * and place of the letters, has write() build the pieces anew if they are stale or their glyphs
 * are gone, and hands them to the painter in runs.
 */
#include "platform/text/textbox.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <numbers>

#include "platform/display/painter.h"
#include "platform/text/glyphs.h"

namespace solvane {

// ---- TextEffect

TextEffect TextEffect::outline(Colour colour, double width, double alpha) {
    return {.colour = colour, .alpha = alpha, .width = width};
}

TextEffect TextEffect::glow(Colour colour, double alpha, double blurX, double blurY, double strength) {
    return {.colour = colour, .alpha = alpha, .blurX = blurX, .blurY = blurY, .strength = strength};
}

TextEffect TextEffect::shadow(Colour colour, double strength, double distance, double angle, double alpha,
                              double blur) {
    TextEffect effect = glow(colour, alpha, blur, blur, strength);
    // Degrees, with y running down: a distance of 4 at 90 falls straight below, at 45 it is 2.83
    // to the right and down.
    effect.dx = distance * std::cos(angle * std::numbers::pi / 180);
    effect.dy = distance * std::sin(angle * std::numbers::pi / 180);
    return effect;
}

// ---- what is drawn

namespace {

// Adding 1.5 × 2^23 leaves a float no room for a fraction, and the number stands in its lowest bits: much faster than
// the library's functions where processors have no instruction of their own for it. Right up to ±4 million.
int nearest(float value) {
    // From 2^23 to 2^24 floats lie exactly 1 apart, so the sum itself rounds: 2.6 gives 12582915,
    // which is 3 more than the constant. Halves go to the even number, 2.5 to 2.
    constexpr float noFraction = 12582912;
    return std::bit_cast<int>(value + noFraction) - std::bit_cast<int>(noFraction);
}

int fixed(double pixels) { return static_cast<int>(std::min(pixels, 1e6) * 64 + 0.5); }

}  // namespace

// Pieces count in pixels of the letters, from the pixel in which the box begins.
struct TextBox::Pixels {
    // A run ends where the next begins, the last one at `used`.
    struct Run {  // of pieces on one page in one colour
        int page;
        Colour colour;
        float alpha;
        std::size_t first;
    };
    GlyphCache& cache = GlyphCache::instance();
    std::vector<Run> runs;
    std::vector<Piece> pieces;  // the first `used` of them count
    std::size_t used = 0;
    double scale = 0;   // pixels a point for which the letters were made
    double seen = 0;    // that of the last picture
    bool snap = false;  // letters lie on whole pixels
    Point corner;       // then: where the box begins within its pixel
    Matrix place;       // pieces → the box's points
    Matrix under;       // the box's points → pixels of the last picture
    bool resting = false;
    // No generation of the cache is negative, so this matches none before the first write().
    int generation = -1;
    bool stale = true;

    // Letters are made for the scale at which a text rests. While it grows or shrinks they are stretched a little, or
    // every step would need letters of its own.
    void follow(double now) {
        // The first picture counts as resting, which also gives scale its first value above 0.
        bool rests = seen == 0 || std::abs(now - seen) < 1e-6 * now;
        seen = now;
        double wanted = scale;
        if (rests) {
            wanted = now;
        } else if (now > scale * 1.1 || now < scale / 2.5) {
            // Up to the next power of two, which then lasts for a while: growing from 2 past 2.2
            // leads to 4, and that is kept between 1.6 and 4.4.
            wanted = std::exp2(std::ceil(std::log2(now)));
        }
        if (wanted != scale) stale = true;
        scale = wanted;
    }

    // An upright text lies on whole pixels, so that it is as crisp as the screen allows.
    void settle(const Matrix& pixels) {
        // The same matrix alone isn't enough. After a movement the first picture with an unchanged
        // matrix has to pass through follow(), which then makes letters for the exact scale.
        if (resting && pixels == under) return;
        // Neither turned, leaned, mirrored nor stretched unevenly.
        const bool upright = pixels.b == 0 && pixels.c == 0 && pixels.a == pixels.d && pixels.a > 0;
        // Otherwise the scale is the root of the area's growth: 2 across and 8 down count as 4.
        const double now = upright ? pixels.a : std::sqrt(std::abs(pixels.determinant()));
        follow(now);
        const bool onPixels = upright && scale == now;
        // Only the fraction matters to the pieces: a box that moves from 10.3 to 12.3 has the same
        // one but for rounding, and its letters needn't be placed again.
        const Point within =
            onPixels ? Point{pixels.tx - std::floor(pixels.tx), pixels.ty - std::floor(pixels.ty)} : Point{};
        if (onPixels != snap || within != corner) stale = true;
        snap = onPixels;
        corner = within;
        under = pixels;
        resting = scale == now;
        // The way back from pieces to the box's points: take off the corner, then the scale. The
        // painter applies its own matrix after that.
        place = {1 / scale, 0, 0, 1 / scale, -corner.x / scale, -corner.y / scale};
    }

    void write(const TextLayout& text, std::span<const TextEffect> effects, Colour colour) {
        stale = false;
        // Making letters may add pages but doesn't empty any, since GlyphCache::tidy() runs before
        // drawing. So one generation holds for everything written here.
        generation = cache.generation();
        runs.clear();
        used = 0;
        // Room for one piece per letter and look, the most there can be. add() relies on it, as it
        // writes through a bare pointer without checking.
        pieces.resize(text.letters().size() * (effects.size() + 1));
        const int size = fixed(text.size() * scale);
        // Effects come first and so lie below the letters themselves, which are added last.
        for (const TextEffect& e : effects) {
            const GlyphSet::Look look{.size = size,
                                      .stroke = fixed(e.width * scale),
                                      .blurX = fixed(e.blurX * scale),
                                      .blurY = fixed(e.blurY * scale),
                                      .strength = fixed(e.strength)};
            add(text, look, {e.dx, e.dy}, e.colour, static_cast<float>(e.alpha));
        }
        add(text, {.size = size}, {}, colour, 1);
    }

    // The letters of a text in one look.
    void add(const TextLayout& text, GlyphSet::Look look, Point moved, Colour colour, float alpha) {
        constexpr int shifts = GlyphSet::shifts;
        const auto size = static_cast<float>(text.size() * scale);
        const bool onPixels = snap;
        GlyphSet* set = nullptr;
        const FontFace* face = nullptr;
        // Starting without a page makes each look open a run of its own, so colours never mix
        // within one.
        int page = -1;
        Piece* next = pieces.data() + used;
        for (const TextLayout::Line& line : text.lines()) {
            const auto left = static_cast<float>((line.origin + moved.x) * scale + corner.x);
            auto y = static_cast<float>((line.baseline + moved.y) * scale + corner.y);
            // Letters have places between pixels only across, not down, so the baseline goes to a
            // whole pixel.
            if (onPixels) y = static_cast<float>(nearest(y));
            for (const TextLayout::Letter& letter : text.lettersOf(line)) {
                if (!letter.face || letter.code <= ' ') continue;
                // A set belongs to one face; it is asked for again only where the face changes
                // within the text.
                if (face != letter.face) {
                    face = look.face = letter.face;
                    set = &cache.set(look);
                }
                float x = left + letter.start * size;
                int shift = 0;
                if (onPixels) {
                    const int steps = nearest(x * shifts);
                    // Splits the position into whole pixels and quarters: 10.3 is 41 steps, so
                    // shift 1 at x = 10. Masking works to the left of zero too: −1 step gives
                    // shift 3 at x = −1, which is −0.25. It needs `shifts` to be a power of two.
                    shift = steps & (shifts - 1);
                    x = static_cast<float>(steps - shift) * (1.F / shifts);
                }
                const Glyph& glyph = set->glyph(letter.code, shift);
                // Without ink or too large for a page; such a letter takes no piece, so `used` can
                // end below the size of the vector.
                if (glyph.page < 0) continue;
                if (glyph.page != page) {
                    page = glyph.page;
                    runs.push_back({page, colour, alpha, static_cast<std::size_t>(next - pieces.data())});
                }
                const Piece& piece = glyph.piece;
                *next++ = {x + piece.x, y + piece.y, piece.width, piece.height, piece.units};
            }
        }
        used = static_cast<std::size_t>(next - pieces.data());
    }

    void draw(Painter& painter) const {
        for (std::size_t i = 0; i < runs.size(); ++i) {
            const Run& run = runs[i];
            const std::size_t end = i + 1 < runs.size() ? runs[i + 1].first : used;
            painter.pieces(cache.page(run.page), {&pieces[run.first], end - run.first}, place, run.colour, run.alpha);
        }
    }
};

void TextBox::draw(Painter& painter) {
    const TextLayout& text = layout();
    const Matrix& pixels = painter.pixels();
    // Written as a negation so that a determinant that is not a number is turned away as well as
    // 0. settle() divides by the scale and needs it above 0.
    if (text.letters().empty() || !(std::abs(pixels.determinant()) > 0)) return;
    if (!pixels_) pixels_ = std::make_unique<Pixels>();
    Pixels& p = *pixels_;
    p.settle(pixels);
    // With another generation the page numbers in the runs no longer lead to these letters.
    if (p.stale || p.generation != p.cache.generation()) p.write(text, effects_, colour_);
    p.draw(painter);
}

// ---- TextBox

TextBox::TextBox(double width, double height, std::string_view text, double size, Colour colour)
    : width_(width), height_(height), size_(size), text_(text), colour_(colour), boxWidth_(width), boxHeight_(height) {}

TextBox::~TextBox() = default;

void TextBox::changedText() {
    textStale_ = true;
    changedPlace();
}

void TextBox::changedPlace() {
    placeStale_ = true;
    // Before the first drawing there are no pieces; they start out stale anyway.
    if (pixels_) pixels_->stale = true;
}

const TextLayout& TextBox::layout() const {
    // Setters of font and style clear the pointer, so the fonts are chosen when they are needed,
    // not at each change.
    if (!fonts_) fonts_ = &Fonts::instance().choose(font_, style_);
    if (textStale_) layout_.setText(text_, *fonts_, isTyped_);
    if (textStale_ || placeStale_) {
        // Placing starts from the size that was asked for, so that the outcome of an earlier fit
        // doesn't carry over.
        boxWidth_ = width_;
        boxHeight_ = height_;
        layout_.place(boxWidth_, boxHeight_, size_, fit_, alignH_, alignV_);
    }
    textStale_ = placeStale_ = false;
    return layout_;
}

void TextBox::setText(std::string_view text) {
    if (text == text_) return;
    text_ = text;
    changedText();
}

void TextBox::setTyped(bool typed) {
    isTyped_ = typed;
    changedText();
}

void TextBox::setFont(std::string_view names) {
    if (names == font_) return;
    font_ = names;
    fonts_ = nullptr;
    changedText();
}

void TextBox::setBold(bool bold) { setStyle({bold, style_.italic}); }
void TextBox::setItalic(bool italic) { setStyle({style_.bold, italic}); }

void TextBox::setStyle(FontStyle style) {
    if (style == style_) return;
    style_ = style;
    fonts_ = nullptr;
    changedText();
}

void TextBox::setSize(double size) {
    if (size == size_) return;
    // The letters of the text and their faces stay the same, so placing them again is enough.
    size_ = size;
    changedPlace();
}

void TextBox::setAlign(HAlign horizontal, VAlign vertical) {
    alignH_ = horizontal;
    alignV_ = vertical;
    changedPlace();
}

void TextBox::setFit(Fit fit) {
    fit_ = fit;
    changedPlace();
}

void TextBox::setColour(Colour colour) {
    if (colour == colour_) return;
    colour_ = colour;
    // Colours are kept in the runs; the layout doesn't depend on them.
    if (pixels_) pixels_->stale = true;
}

void TextBox::setOutline(Colour colour, double width) {
    // Replaces all effects, glows and shadows too; a width of 0 or less leaves none.
    if (width > 0) {
        setEffects({TextEffect::outline(colour, width)});
    } else {
        setEffects({});
    }
}

void TextBox::setEffects(std::vector<TextEffect> effects) {
    effects_ = std::move(effects);
    if (pixels_) pixels_->stale = true;
}

Rect TextBox::textBounds() const { return layout().ink(); }
double TextBox::drawnSize() const { return layout().size(); }
int TextBox::lineCount() const { return static_cast<int>(layout().lines().size()); }
Rect TextBox::caret(int character) const { return layout().caret(character); }
int TextBox::characterAt(Point own) const { return layout().letterAt(own); }

double TextBox::width() const { return ownBounds().width * std::abs(scaleX()); }
double TextBox::height() const { return ownBounds().height * std::abs(scaleY()); }

void TextBox::setWidth(double width) {
    // A scale of 0 would make the division below impossible. The width is meant as seen from
    // outside: 100 at a scale of 2, or −2, becomes a box of 50.
    if (scaleX() == 0) setScaleX(1);
    width_ = std::max(0.0, width / std::abs(scaleX()));
    changedPlace();
}

void TextBox::setHeight(double height) {
    if (scaleY() == 0) setScaleY(1);
    height_ = std::max(0.0, height / std::abs(scaleY()));
    changedPlace();
}

Rect TextBox::ownBounds() const {
    // These two modes take their size from the text, so the layout has to be up to date: `grow`
    // follows it in height, `hug` in both directions. The others answer without laying anything
    // out.
    if (fit_ == Fit::grow || fit_ == Fit::hug) layout();
    return {0, 0, fit_ == Fit::hug ? boxWidth_ : width_, fit_ == Fit::grow || fit_ == Fit::hug ? boxHeight_ : height_};
}

}  // namespace solvane
