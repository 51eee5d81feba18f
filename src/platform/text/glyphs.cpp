/*
 * Draws letters on demand and packs their pictures onto shared texture pages. GlyphSet::make() has
 * the font draw a letter, blurs it if the look asks for it, and GlyphCache::place() finds room and
 * writes it. Sets keep page numbers and places, so tidy() drops sets and pages together and raises
 * the generation; whoever keeps glyphs has to compare it. When the renderer loses its textures,
 * rewrite() draws the same letters again into the same places.
 */
#include "platform/text/glyphs.h"

#include <algorithm>
#include <cmath>

#include "platform/display/renderer.h"
#include "platform/loop.h"

namespace solvane {

static constexpr int pageSize = 1024;
static constexpr int gap = 1;  // clear pixels around a letter, for drawing between pixels

GlyphCache::GlyphCache() {
    FrameLoop::instance().beforeDrawing.add(this, &GlyphCache::tidy);
    Renderer::instance().lost.add(this, &GlyphCache::rewrite);
}

GlyphSet& GlyphCache::set(const GlyphSet::Look& look) {
    // Texts tend to ask for the same look many times in a row; this spares the search in the map.
    if (last_ && last_->look_ == look) return *last_;
    GlyphSet& set = sets_[look];
    last_ = &set;
    set.look_ = look;
    set.cache_ = this;
    return set;
}

void GlyphCache::tidy() {
    // With the first limit of 4, a fifth page empties everything, and from then on 5 are allowed.
    if (pageCount() <= most_) return;
    sets_.clear();
    last_ = nullptr;
    pages_.clear();
    ++generation_;
    // What is on the screen may really need that much; then emptying again and again would only cost time.
    most_ = std::min(most_ + 1, 12);
}

// Places and generation stay as they are, so pieces that texts have kept remain right.
void GlyphCache::rewrite() {
    for (const auto& [_, set] : sets_) set.rewrite();
}

bool GlyphCache::findRoom(Page& page, int width, int height, int& x, int& y) {
    for (Shelf& shelf : page.shelves) {
        // A shelf may be a little higher than needed, but not so much that space is wasted: a
        // picture 20 high fits shelves of 20 to 27.
        if (shelf.height < height || shelf.height > height + height / 4 + 2 || shelf.x + width > pageSize) continue;
        x = shelf.x;
        y = shelf.y;
        shelf.x += width;
        return true;
    }
    // Shelves are stacked downwards and never closed; when neither an old nor a new one fits, the
    // page is left unchanged.
    if (page.used + height > pageSize) return false;
    page.shelves.push_back({page.used, height, width});
    x = 0;
    y = page.used;
    page.used += height;
    return true;
}

static Ref<Texture> makePage() {
    Ref<TexturePage> page = Renderer::instance().makeWhitePage(pageSize, pageSize);
    return page ? make<Texture>(page, Rect{0, 0, pageSize, pageSize}, Rect{}, 1) : Texture::empty();
}

Glyph GlyphCache::place(const Coverage& c) {
    Glyph glyph;
    int width = c.width + 2 * gap, height = c.height + 2 * gap, x = 0, y = 0;
    // Letters without ink and those larger than a page get the empty glyph, which is skipped when
    // drawing. The check also makes sure that a fresh page below has room.
    if (c.width == 0 || c.height == 0 || width > pageSize || height > pageSize) return glyph;
    // On the last page first: letters that are made together are drawn together, best from one page.
    int number = pageCount() - 1;
    while (number >= 0 && !findRoom(pages_[number], width, height, x, y)) --number;
    if (number < 0) {
        number = pageCount();
        pages_.push_back({makePage(), {}});
        findRoom(pages_.back(), width, height, x, y);
    }
    // Serves only to work out the texture units of the place.
    Texture region(
        Ref<TexturePage>(&pages_[number].texture->page()),
        {static_cast<double>(x), static_cast<double>(y), static_cast<double>(width), static_cast<double>(height)}, {},
        1);
    glyph.page = static_cast<std::int16_t>(number);
    glyph.piece = {static_cast<float>(c.left - gap), static_cast<float>(c.top - gap), static_cast<float>(width),
                   static_cast<float>(height), region.units()};
    // Needs the page number and units set above, as write() finds its target from them.
    write(glyph, c);
    return glyph;
}

void GlyphCache::write(const Glyph& glyph, const Coverage& c) {
    if (glyph.page == Glyph::empty) return;
    PixelBitmap picture(c.width + 2 * gap, c.height + 2 * gap);
    for (int row = 0; row < c.height; ++row) {
        for (int column = 0; column < c.width; ++column) {
            std::size_t pixel = static_cast<std::size_t>(row + gap) * picture.width() + column + gap;
            // All four channels get the coverage. The page holds no colour of its own; a text
            // gives it to the painter with each run.
            std::fill_n(picture.data() + pixel * 4, 4, c.pixels[static_cast<std::size_t>(row) * c.width + column]);
        }
    }
    // The place is won back from the units, so rewrite() needs nothing but the glyph.
    const Texture::Units& at = glyph.piece.units;
    pages_[glyph.page].texture->page().write(picture, at.left / Texture::Units::perPixel,
                                             at.top / Texture::Units::perPixel);
}

// The box blur of one direction: `radius` pixels to each side, the outermost ones in part.
static void blurLines(const std::vector<float>& from, std::vector<float>& to, int count, int length, int step,
                      int lineStep, double radius) {
    // A radius of 1.5 gives whole = 1 and rest = 0.5: three full pixels and two halves, divided by
    // all = 4. Beyond the ends of a line everything counts as 0, so the edges fade out.
    auto whole = static_cast<int>(radius);
    auto rest = static_cast<float>(radius - whole), all = static_cast<float>(2 * radius + 1);
    for (int line = 0; line < count; ++line) {
        const float* source = from.data() + static_cast<std::ptrdiff_t>(line) * lineStep;
        float* target = to.data() + static_cast<std::ptrdiff_t>(line) * lineStep;
        auto at = [&](int i) { return i < 0 || i >= length ? 0.0F : source[static_cast<std::ptrdiff_t>(i) * step]; };
        for (int i = 0; i < length; ++i) {
            float sum = rest * (at(i - whole - 1) + at(i + whole + 1));
            for (int j = i - whole; j <= i + whole; ++j) sum += at(j);
            target[static_cast<std::ptrdiff_t>(i) * step] = sum / all;
        }
    }
}

static Coverage blurred(const Coverage& c, double blurX, double blurY, double strength) {
    if (c.width == 0 || c.height == 0) return c;
    // The blur is the full width of the box: 4 means a radius of 1.5, for which the picture grows
    // by 2 pixels on each side. Up to 1 nothing is blurred.
    double radiusX = std::max(0.0, (blurX - 1) / 2), radiusY = std::max(0.0, (blurY - 1) / 2);
    int moreX = static_cast<int>(std::ceil(radiusX)), moreY = static_cast<int>(std::ceil(radiusY));
    Coverage result{c.width + 2 * moreX, c.height + 2 * moreY, c.left - moreX, c.top - moreY, {}};
    std::vector<float> a(static_cast<std::size_t>(result.width) * result.height), b(a.size());
    for (int y = 0; y < c.height; ++y) {
        for (int x = 0; x < c.width; ++x) {
            a[static_cast<std::size_t>(y + moreY) * result.width + x + moreX] =
                c.pixels[static_cast<std::size_t>(y) * c.width + x];
        }
    }
    // Rows go from a to b, columns back from b to a, with the two steps swapped. The result is
    // therefore in a.
    blurLines(a, b, result.height, result.width, 1, result.width, radiusX);
    blurLines(b, a, result.width, result.height, result.width, 1, radiusY);
    result.pixels.resize(a.size());
    // Strength multiplies the coverage and stops at 255: with 2, 100 becomes 200 and 130 becomes
    // 255.
    std::transform(a.begin(), a.end(), result.pixels.begin(),
                   [=](float v) { return static_cast<std::uint8_t>(std::min(255.0, std::round(v * strength))); });
    return result;
}

Coverage GlyphSet::draw(std::uint32_t key) const {
    auto pixels = [](int fixed) { return fixed / 64.0; };
    // Undoes the key from glyph(): 263 is letter 65 with shift 3, drawn 0.75 pixels to the right.
    Coverage c =
        look_.face->draw(key / shifts, pixels(look_.size), key % shifts / double(shifts), pixels(look_.stroke));
    if (look_.blurX > 0 || look_.blurY > 0 || look_.strength != 64) {
        c = blurred(c, pixels(look_.blurX), pixels(look_.blurY), pixels(look_.strength));
    }
    return c;
}

void GlyphSet::rewrite() const {
    // Goes by keys because made_ doesn't know its letters. Drawing a key anew gives a picture of
    // the same size, which the old place depends on.
    for (std::uint32_t key = 0; key < commonKeys; ++key) {
        if (common_[key] > 0) cache_->write(made_[common_[key] - 1], draw(key));
    }
    for (const auto& [key, place] : rare_) cache_->write(made_[place - 1], draw(key));
}

const Glyph& GlyphSet::make(std::uint32_t key) {
    std::uint32_t& place = key < commonKeys ? common_[key] : rare_[key];
    // Rare letters that are already made are found here, as glyph() has a short way for ASCII
    // only.
    if (place > 0) return made_[place - 1];
    made_.push_back(cache_->place(draw(key)));
    place = static_cast<std::uint32_t>(made_.size());
    return made_.back();
}

}  // namespace solvane
