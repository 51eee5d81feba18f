/*
 * Opens a scalable font through FreeType, measures its letters as shares of the font's size and
 * draws them as coverage pictures. Measuring is lazy and kept: measures() and kerning() look into
 * tables first and turn to measureNow() and kernNow() on a miss. What draw() does to an outline by
 * hand, measure() reckons into the ink, so the two must change together. Both load into the face's
 * single glyph slot, where an outline lasts only until the next load.
 */
#include "platform/text/fontface.h"

#include <ft2build.h>

#include <limits>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

namespace solvane {

static constexpr char32_t commonLetters = 0x250;  // up to the end of the Latin blocks
static constexpr double slant = 0.2;              // of letters leaned by hand
// Of the size, added to letters made bold by hand; the many strokes of Chinese signs would run into each other.
static double boldnessOf(char32_t letter) { return letter < 0x2E80 ? 0.035 : 0.022; }
static constexpr double signEdge = 0.08;  // of the size, left of the signs below

// Mainland print has these signs at the left of their square, the Chinese font in its middle.
static bool standsLeft(char32_t letter) {
    return std::u32string_view(U"，：；！？").find(letter) != std::u32string_view::npos;
}

struct FontFace::Library {
    FT_Library handle = nullptr;
    FT_Stroker stroker = nullptr;
    Library() {
        if (FT_Init_FreeType(&handle) == 0) FT_Stroker_New(handle, &stroker);
    }
    // The stroker was made from the library and has to go first. A FontFace closes its face in the
    // destructor's body, before library_ is released, which keeps the same order.
    ~Library() {
        if (stroker) FT_Stroker_Done(stroker);
        if (handle) FT_Done_FreeType(handle);
    }
};

std::unique_ptr<FontFace> FontFace::open(const std::string& path, FontStyle drawn) {
    auto library = std::make_shared<Library>();
    FT_Face face = nullptr;
    // A missing stroker also stands for a library that failed to start. Bitmap-only fonts are
    // turned down because measuring and drawing both work on outlines.
    if (!library->stroker || FT_New_Face(library->handle, path.c_str(), 0, &face) != 0 || !FT_IS_SCALABLE(face)) {
        if (face) FT_Done_Face(face);
        return nullptr;
    }
    std::unique_ptr<FontFace> font(new FontFace);
    font->library_ = std::move(library);
    font->face_ = face;
    font->drawn_ = drawn;
    // units_ is a double, so the divisions by it below and in measure() keep their fractions.
    font->units_ = face->units_per_EM;
    font->ascent_ = face->ascender / font->units_;
    font->descent_ = -face->descender / font->units_;
    font->common_.resize(commonLetters);
    font->measured_.resize(commonLetters);
    font->ascii_.fill(-1);
    // Without a kerning table the vector stays empty, and kerning() answers 0 at once.
    // Not-a-number marks pairs not asked yet, since 0 is a valid distance.
    font->kerning_.assign(FT_HAS_KERNING(face) ? asciiLetters * asciiLetters : 0,
                          std::numeric_limits<float>::quiet_NaN());
    return font;
}

FontFace::~FontFace() {
    if (face_) FT_Done_Face(static_cast<FT_Face>(face_));
}

// The references stay good: common_ keeps the size that open() gave it, and an unordered_map
// doesn't move its elements when it grows.
const LetterMeasures& FontFace::measureNow(char32_t letter) {
    if (letter < commonLetters) {
        measured_[letter] = true;
        common_[letter] = measure(letter);
        // Control characters and letters without a glyph keep the −1, which tells users of
        // quickAdvance() that there is no plain advance to take.
        bool drawn = letter >= ' ' && letter < asciiLetters && common_[letter].glyph != 0;
        if (drawn) ascii_[letter] = static_cast<float>(common_[letter].advance);
        return common_[letter];
    }
    auto [at, fresh] = rare_.try_emplace(letter);
    if (fresh) at->second = measure(letter);
    return at->second;
}

// Unscaled loading gives font units with y upwards, hence the negated yMax: 1434 of 2048 units
// above the line becomes an ink.y of −0.70. If loading fails, the glyph number stays but advance
// and ink are zero. Boldness widens the ink by half on each side and leaves the advance alone.
LetterMeasures FontFace::measure(char32_t letter) {
    auto face = static_cast<FT_Face>(face_);
    LetterMeasures m;
    m.glyph = FT_Get_Char_Index(face, letter);
    if (FT_Load_Glyph(face, m.glyph, FT_LOAD_NO_SCALE) != 0) return m;
    m.advance = static_cast<double>(face->glyph->advance.x) / units_;
    FT_BBox box;
    FT_Outline_Get_CBox(&face->glyph->outline, &box);
    m.ink = {box.xMin / units_, -box.yMax / units_, (box.xMax - box.xMin) / units_, (box.yMax - box.yMin) / units_};
    if (standsLeft(letter)) m.ink.x = signEdge;
    if (drawn_.bold) {
        const double boldness = boldnessOf(letter);
        m.ink = {m.ink.x - boldness / 2, m.ink.y - boldness / 2, m.ink.width + boldness, m.ink.height + boldness};
    }
    return m;
}

float FontFace::kernNow(char32_t left, char32_t right) {
    FT_Vector by{0, 0};
    FT_Get_Kerning(static_cast<FT_Face>(face_), measures(left).glyph, measures(right).glyph, FT_KERNING_UNSCALED, &by);
    // One row for each left letter: "AV" is kept at 65 * 128 + 86 = 8406.
    return kerning_[left * asciiLetters + right] = static_cast<float>(by.x / units_);
}

static void copy(const FT_BitmapGlyph& from, Coverage& to) {
    const FT_Bitmap& bitmap = from->bitmap;
    to.width = static_cast<int>(bitmap.width);
    to.height = static_cast<int>(bitmap.rows);
    to.left = from->left;
    to.top = -from->top;
    to.pixels.resize(static_cast<std::size_t>(to.width) * to.height);
    for (int y = 0; y < to.height; ++y) {
        // Row by row, because a row in FreeType's buffer may be longer than the picture is wide;
        // pitch is the distance between rows.
        std::copy_n(bitmap.buffer + static_cast<std::ptrdiff_t>(y) * bitmap.pitch, to.width,
                    to.pixels.begin() + static_cast<std::ptrdiff_t>(y) * to.width);
    }
}

// The stroker leaves specks in the narrow holes of letters. What lies well within its reach is covered for certain.
static void fillHoles(Coverage& stroked, const Coverage& letter, double stroke) {
    const double reach = stroke - 0.75;  // from middle to middle of pixels
    const int whole = static_cast<int>(reach);
    if (reach < 1) return;
    for (int y = 0; y < letter.height; ++y) {
        for (int x = 0; x < letter.width; ++x) {
            // Pixels covered by at least half count as part of the letter, and a disc around each
            // is filled. With a stroke of 3 the reach is 2.25: two pixels to each side in the
            // middle row, one in the rows two above and below.
            if (letter.pixels[static_cast<std::size_t>(y) * letter.width + x] < 128) continue;
            for (int dy = -whole; dy <= whole; ++dy) {
                // Both pictures count from where the letter stands, so the difference of their
                // corners leads from one to the other: with tops of −10 and −13, row 0 of the
                // letter is row 3 of the stroked picture.
                int row = y + dy + letter.top - stroked.top, middle = x + letter.left - stroked.left;
                int half = static_cast<int>(std::sqrt(reach * reach - dy * dy));
                int from = std::max(0, middle - half), to = std::min(stroked.width, middle + half + 1);
                if (row < 0 || row >= stroked.height || from >= to) continue;
                std::fill_n(stroked.pixels.begin() + static_cast<std::ptrdiff_t>(row) * stroked.width + from, to - from,
                            255);
            }
        }
    }
}

// The order of steps matters: sign moved, made bold, leaned, shifted, stroked, rendered. Asking
// measures() within the call to FT_Load_Glyph is fine, as arguments are worked out before the slot
// is filled.
Coverage FontFace::draw(char32_t letter, double pixels, double shift, double stroke) {
    auto face = static_cast<FT_Face>(face_);
    auto fixed = [](double value) { return static_cast<FT_Pos>(std::lround(value * 64)); };
    Coverage result;
    // Hinting would move the marks of Vietnamese letters by up to two pixels from where they were measured.
    if (FT_Set_Char_Size(face, 0, std::max<FT_Pos>(1, fixed(pixels)), 72, 72) != 0 ||
        FT_Load_Glyph(face, measures(letter).glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0 ||
        face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) {
        return result;
    }
    FT_Outline& outline = face->glyph->outline;
    if (standsLeft(letter)) {
        FT_BBox box;
        FT_Outline_Get_CBox(&outline, &box);
        // Puts the left edge of the ink where measure() says it is. This comes before the bold
        // step, which then moves that edge left by half the boldness, as it does there.
        FT_Outline_Translate(&outline, fixed(pixels * signEdge) - box.xMin, 0);
    }
    if (drawn_.bold) {
        FT_Pos more = fixed(pixels * boldnessOf(letter));
        FT_Outline_Embolden(&outline, more);  // grows to the right and up
        FT_Outline_Translate(&outline, -more / 2, -more / 2);
    }
    if (drawn_.italic) {
        // In 16.16 fixed point, x grows by 0.2 of the height: a point 10 pixels above the line
        // moves 2 to the right, while the line itself stays.
        FT_Matrix lean{0x10000, static_cast<FT_Fixed>(slant * 0x10000), 0, 0x10000};
        FT_Outline_Transform(&outline, &lean);
    }
    FT_Outline_Translate(&outline, fixed(shift), 0);

    FT_Glyph glyph = nullptr;
    // A copy of the slot's glyph, owned here until FT_Done_Glyph.
    if (FT_Get_Glyph(face->glyph, &glyph) != 0) return result;
    if (stroke > 0) {
        FT_Stroker_Set(library_->stroker, fixed(stroke), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        // Takes the outer border only, which gives a filled, wider letter instead of a ring. The
        // last argument frees the old glyph when it is replaced.
        FT_Glyph_StrokeBorder(&glyph, library_->stroker, false, true);
    }
    if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
        copy(reinterpret_cast<FT_BitmapGlyph>(glyph), result);
    }
    FT_Done_Glyph(glyph);
    // Calls itself once, with no stroke, and so goes no deeper. This reuses the face's slot, which
    // is no longer needed since the picture has been copied.
    if (stroke > 0) fillHoles(result, draw(letter, pixels, shift, 0), stroke);
    return result;
}

}  // namespace solvane
