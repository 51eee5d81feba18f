#include "platform/text/textbox.h"

#include <algorithm>
#include <cmath>
#include <numbers>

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
    effect.dx = distance * std::cos(angle * std::numbers::pi / 180);
    effect.dy = distance * std::sin(angle * std::numbers::pi / 180);
    return effect;
}

// ---- what is drawn

struct TextBox::Pixels {
    struct Run {
        int page;
        Colour colour;
        float alpha;
        std::vector<Piece> pieces;
    };
    GlyphCache& cache = GlyphCache::instance();
    std::vector<Run> runs;  // the first `used` of them count; the others keep their memory
    std::size_t used = 0;
    double scale = 0;      // pixels a point for which the letters were made
    double seen = 0;       // that of the last picture
    Point corner{-1, -1};  // where the box begins within a pixel; −1 = letters don't lie on whole pixels
    int generation = -1;
    bool stale = true;

    // Letters are made for the scale at which a text rests. While it grows or shrinks they are stretched a little, or
    // every step would need letters of its own.
    void follow(double now) {
        bool rests = seen == 0 || std::abs(now - seen) < 1e-6 * now;
        seen = now;
        double wanted = scale;
        if (rests) {
            wanted = now;
        } else if (now > scale * 1.1 || now < scale / 2.5) {
            wanted = std::exp2(std::ceil(std::log2(now)));
        }
        if (wanted != scale) stale = true;
        scale = wanted;
    }

    std::vector<Piece>& add(int page, Colour colour, float alpha) {
        if (used == runs.size()) runs.emplace_back();
        Run& run = runs[used++];
        run.page = page;
        run.colour = colour;
        run.alpha = alpha;
        run.pieces.clear();
        return run.pieces;
    }
};

namespace {

// Rounds down; much faster than the library's function where processors have no instruction of their own for it.
int whole(float value) {
    int cut = static_cast<int>(value);
    return cut - (static_cast<float>(cut) > value);
}

// Adds the letters of a text in one look.
class Writer {
  public:
    // `corner` is where the box begins within a pixel, when letters shall lie on whole pixels.
    Writer(const TextLayout& layout, GlyphCache& cache, double scale, const Point* corner)
        : layout_(layout), cache_(cache), scale_(scale), snap_(corner != nullptr) {
        if (corner) corner_ = *corner;
    }

    // `piecesOf` gives the list for a page.
    template <class F>
    void write(GlyphSet::Look look, Point moved, F piecesOf) {
        const auto point = static_cast<float>(1 / scale_);  // points a pixel
        const auto cornerX = static_cast<float>(corner_.x), cornerY = static_cast<float>(corner_.y);
        const auto size = static_cast<float>(layout_.size() * scale_);
        GlyphSet* set = nullptr;
        int page = -1;
        std::vector<Piece>* pieces = nullptr;
        for (const TextLayout::Line& line : layout_.lines()) {
            const auto left = static_cast<float>((line.origin + moved.x) * scale_ + corner_.x);
            auto y = static_cast<float>((line.baseline + moved.y) * scale_ + corner_.y);
            if (snap_) y = std::round(y);
            for (const TextLayout::Letter& letter : layout_.lettersOf(line)) {
                if (!letter.face || letter.code <= ' ') continue;
                if (!set || look.face != letter.face) {
                    look.face = letter.face;
                    set = &cache_.set(look);
                }
                float x = left + letter.start * size;
                int shift = 0;
                if (snap_) {
                    int steps = whole(x * GlyphSet::shifts + 0.5F);
                    shift = steps & (GlyphSet::shifts - 1);
                    x = static_cast<float>((steps - shift) / GlyphSet::shifts);
                }
                const Glyph& glyph = set->glyph(letter.code, shift);
                if (glyph.page < 0) continue;
                if (glyph.page != page) {
                    page = glyph.page;
                    pieces = &piecesOf(page);
                }
                Piece& piece = pieces->emplace_back();  // filled in place, which is quicker than copying it there
                piece.x = (x + glyph.left - cornerX) * point;
                piece.y = (y + glyph.top - cornerY) * point;
                piece.width = glyph.width * point;
                piece.height = glyph.height * point;
                piece.units = glyph.units;
            }
        }
    }

  private:
    const TextLayout& layout_;
    GlyphCache& cache_;
    double scale_;  // pixels a point
    Point corner_;
    bool snap_;
};

int fixed(double pixels) { return static_cast<int>(std::lround(pixels * 64)); }

}  // namespace

void TextBox::draw(Painter& painter) {
    const TextLayout& text = layout();
    const Matrix m = painter.pixels();
    const bool upright = m.b == 0 && m.c == 0 && m.a == m.d && m.a > 0;
    const double now = upright ? m.a : painter.pixelScale();
    if (text.letters().empty() || !(now > 0)) return;
    if (!pixels_) pixels_ = std::make_unique<Pixels>();
    Pixels& p = *pixels_;
    GlyphCache& cache = p.cache;
    p.follow(now);

    // An upright text lies on whole pixels, so that it is as crisp as the screen allows.
    const bool snap = upright && p.scale == now;
    const Point corner = snap ? Point{m.tx - std::floor(m.tx), m.ty - std::floor(m.ty)} : Point{-1, -1};
    if (p.stale || p.generation != cache.generation() || p.corner != corner) {
        p.stale = false;
        p.generation = cache.generation();
        p.corner = corner;
        p.used = 0;
        Writer writer(text, cache, p.scale, snap ? &corner : nullptr);
        auto in = [&p](Colour colour, double alpha) {
            return [=, &p](int page) -> std::vector<Piece>& { return p.add(page, colour, static_cast<float>(alpha)); };
        };
        GlyphSet::Look plain{.size = fixed(text.size() * p.scale)};
        for (const TextEffect& e : effects_) {
            GlyphSet::Look look = plain;
            look.stroke = fixed(e.width * p.scale);
            look.blurX = fixed(e.blurX * p.scale);
            look.blurY = fixed(e.blurY * p.scale);
            look.strength = fixed(e.strength);
            writer.write(look, {e.dx, e.dy}, in(e.colour, e.alpha));
        }
        writer.write(plain, {}, in(colour_, 1));
    }
    for (std::size_t i = 0; i < p.used; ++i) {
        const Pixels::Run& run = p.runs[i];
        painter.pieces(cache.page(run.page), run.pieces, run.colour, run.alpha);
    }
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
    if (pixels_) pixels_->stale = true;
}

const TextLayout& TextBox::layout() const {
    if (!fonts_) fonts_ = &Fonts::instance().choose(font_, style_);
    if (textStale_) layout_.setText(text_, *fonts_);
    if (textStale_ || placeStale_) {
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

void TextBox::setFont(std::string_view names) {
    if (names == font_) return;
    font_ = names;
    fonts_ = nullptr;
    changedText();
}

void TextBox::setBold(bool bold) {
    if (bold == style_.bold) return;
    style_.bold = bold;
    fonts_ = nullptr;
    changedText();
}

void TextBox::setItalic(bool italic) {
    if (italic == style_.italic) return;
    style_.italic = italic;
    fonts_ = nullptr;
    changedText();
}

void TextBox::setSize(double size) {
    if (size == size_) return;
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
    if (pixels_) pixels_->stale = true;
}

void TextBox::setOutline(Colour colour, double width) {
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
    if (fit_ == Fit::grow || fit_ == Fit::hug) layout();
    return {0, 0, fit_ == Fit::hug ? boxWidth_ : width_, fit_ == Fit::grow || fit_ == Fit::hug ? boxHeight_ : height_};
}

}  // namespace solvane
