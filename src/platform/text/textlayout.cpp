#include "platform/text/textlayout.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "platform/base/text.h"
#include "platform/text/fontface.h"

namespace solvane {

static constexpr double rounding = 0.01;  // points
static constexpr double largestSize = 1000;

static bool blank(char32_t c) { return c == ' ' || c == '\t' || c == 0x3000; }
static bool silent(char32_t c) {  // controls, joiners, variants of pictures, the frame of a key, tones of skin
    return c < 0x20 || (c >= 0x200B && c <= 0x200F) || (c >= 0xFE00 && c <= 0xFE0F) || c == 0xFEFF || c == 0x20E3 ||
           (c >= 0x1F3FB && c <= 0x1F3FF);
}
// Chinese and its punctuation: a line may break before and after each.
static bool ideograph(char32_t c) { return (c >= 0x2E80 && c <= 0xFFEF) || c >= 0x20000; }
static bool isOneOf(std::u32string_view list, char32_t c) { return list.find(c) != list.npos; }
static bool closes(char32_t c) { return isOneOf(U"，。、；：！？）》」』】”’…,.;:!?)%", c); }
static bool opens(char32_t c) { return isOneOf(U"（《「『【“‘(", c); }

static constexpr char32_t wideColon = U'：', wideComma = U'，';

// What follows the eyes of a smiley; a letter stands alone there, else it begins a word.
static bool smiles(std::string_view after) {
    const char next = after.size() > 1 ? static_cast<char>(after[1] | 0x20) : ' ';
    return after.find_first_of("()|DPOp") == 0 && (next < 'a' || next > 'z');
}

// What Chinese has in place of a colon behind its words, or of a comma before them. A foreign name may stand before the
// colon that ends a Chinese text.
static char32_t signIn(bool isChinese, char32_t before, char32_t sign, std::string_view after) {
    if (sign == ':' && (ideograph(before) || (isChinese && after.empty())) && !smiles(after)) return wideColon;
    if (sign == ',' && !after.empty() && ideograph(takeCharacter(after))) return wideComma;
    return sign;
}

// Texts are put together without blanks, as in "Level:5,EXP:60". A sign keeps its distance from what follows, but not
// within a number or a time.
static bool digit(char32_t c) { return c >= '0' && c <= '9'; }
static bool keepsDistance(char32_t before, char32_t sign, char32_t after) {
    if (sign == ':') return digit(after) && !digit(before) && !blank(before) && before != 0;
    return sign == ',' && digit(before) && isOneOf(U"ABCDEFGHIJKLMNOPQRSTUVWXYZ", after);
}

// Emoji are no letters of a word.
static bool standsAlone(char32_t c) { return ideograph(c) || c >= 0x1F000; }
static bool mayBreak(char32_t before, char32_t after) {
    if (blank(before)) return !blank(after);
    if (blank(after) || closes(after) || opens(before)) return false;
    return standsAlone(before) || standsAlone(after) || before == '-';
}

// The first face that has the letter; the first of all when none has it.
static FontFace* faceFor(char32_t code, const FontChoice& fonts) {
    for (FontFace* face : fonts.faces) {
        if (face->measures(code).glyph != 0) return face;
    }
    FontFace* const emoji = Fonts::instance().emoji();
    return emoji && emoji->measures(code).glyph != 0 ? emoji : fonts.faces[0];
}

void TextLayout::setText(std::string_view text, const FontChoice& fonts, bool isTyped) {
    FontFace* const usual = fonts.faces.empty() ? nullptr : fonts.faces[0];
    ascent_ = usual ? usual->ascent() : 1;
    descent_ = usual ? usual->descent() : 0;
    lineEnds_ = false;
    letters_.resize(text.size());  // at most; filled in place, which is quicker than adding one by one
    Letter* letter = letters_.data();
    FontFace* faceBefore = nullptr;
    char32_t before = 0, beforeSign = 0;
    float at = 0;
    bool isChinese = false;
    while (!text.empty()) {
        char32_t code = static_cast<unsigned char>(text[0]);
        FontFace* face = usual;
        float advance = usual && code < 0x80 ? usual->quickAdvance(code) : -1;
        if (code < 0x80) {
            text.remove_prefix(1);
        } else {
            code = takeCharacter(text);
            isChinese |= ideograph(code);
        }
        if (!isTyped && (code == ':' || code == ',')) {
            const char32_t sign = signIn(isChinese, before, code, text);
            if (sign != code) advance = -1;
            code = sign;
        }
        if (advance < 0) {
            if (code == '\n') lineEnds_ = true;
            char32_t drawn = code == '\t' ? ' ' : code;
            face = silent(drawn) || !usual ? nullptr : faceFor(drawn, fonts);
            advance = face ? static_cast<float>(face->measures(drawn).advance) : 0;
        }
        if (!isTyped && code == ' ' && before == wideColon) advance = 0;  // which brings its blank with it
        if (!isTyped && usual && (before == ':' || before == ',') && keepsDistance(beforeSign, before, code)) {
            at += static_cast<float>(usual->measures(' ').advance);
        }
        if (face && face == faceBefore) at += face->kerning(before, code);
        letter->code = code;
        letter->start = at;
        letter->face = face;
        ++letter;
        at += advance;
        faceBefore = face;
        beforeSign = before;
        before = code;
    }
    end_ = at;
    letters_.resize(letter - letters_.data());
}

void TextLayout::addLine(int first, int end, double size) {
    int last = end;
    while (last > first && (blank(letters_[last - 1].code) || letters_[last - 1].code == '\n')) --last;
    lines_.push_back({first, end, (start(last) - start(first)) * size});
}

// Returns whether every word has found room on a line.
bool TextLayout::breakLines(double width, double size) {
    lines_.clear();
    if (!lineEnds_ && end_ * size <= width + rounding) {
        addLine(0, count(), size);
        return true;
    }
    const double room = (width + rounding) / size;
    bool whole = true;
    int first = 0, chance = 0;
    for (int i = 0; i < count(); ++i) {
        char32_t code = letters_[i].code;
        if (code == '\n') {
            addLine(first, i + 1, size);
            first = i + 1;
            continue;
        }
        if (i > first && mayBreak(letters_[i - 1].code, code)) chance = i;
        while (start(i + 1) - start(first) > room && !blank(code) && i > first) {
            if (chance <= first) {  // one word is longer than the line
                whole = false;
                chance = i;
            }
            addLine(first, chance, size);
            first = chance;
        }
        if (start(i + 1) - start(i) > room) whole = false;
    }
    addLine(first, count(), size);
    return whole;
}

void TextLayout::place(double& width, double& height, double size, TextFit fit, HAlign horizontal, VAlign vertical) {
    size = size >= 1 ? std::min(size, largestSize) : 1;  // a damaged layout may ask for anything
    const double lineHeight = ascent_ + descent_, most = fit == TextFit::hug ? 1e9 : width;
    auto textHeight = [&] { return static_cast<double>(lines_.size()) * lineHeight * size; };
    bool whole = breakLines(most, size);
    if (fit == TextFit::shrink) {
        // Above and below the letters a line has a little air, which may lie outside.
        while (size > 1 && (!whole || textHeight() > height + size * 0.05)) {
            size = std::max(1.0, size > 8 ? size - 1 : size * 0.9);
            whole = breakLines(most, size);
        }
    }
    size_ = size;
    if (fit == TextFit::hug) {
        width = 0;
        for (const Line& line : lines_) width = std::max(width, line.width);
    }
    if (fit == TextFit::grow || fit == TextFit::hug) height = textHeight();

    if (fit == TextFit::none) {
        const double room = std::max(1.0, (height + rounding) / (lineHeight * size));
        if (static_cast<double>(lines_.size()) > room) lines_.resize(static_cast<std::size_t>(room));
    }
    double free = height - textHeight();
    double y = vertical == VAlign::top ? 0 : vertical == VAlign::center ? free / 2 : free;
    for (Line& line : lines_) {
        double side = width - line.width;
        double left = horizontal == HAlign::left ? 0 : horizontal == HAlign::center ? side / 2 : side;
        line.origin = left - start(line.first) * size;
        line.baseline = std::round(y + ascent_ * size);  // on most screens a whole pixel
        y += lineHeight * size;
    }
}

Rect TextLayout::ink() const {
    double left = std::numeric_limits<double>::max(), top = left, right = -left, bottom = -left;
    for (const Line& line : lines_) {
        for (int i = line.first; i < line.end; ++i) {
            const Letter& letter = letters_[i];
            if (!letter.face || blank(letter.code)) continue;
            const Rect& ink = letter.face->measures(letter.code).ink;
            double x = line.origin + letter.start * size_;
            left = std::min(left, x + ink.x * size_);
            right = std::max(right, x + ink.right() * size_);
            top = std::min(top, line.baseline + ink.y * size_);
            bottom = std::max(bottom, line.baseline + ink.bottom() * size_);
        }
    }
    if (right < left) return {};
    return {left, top, right - left, bottom - top};
}

Rect TextLayout::caret(int letter) const {
    letter = std::clamp(letter, 0, count());
    auto line = std::find_if(lines_.begin(), lines_.end(), [=](const Line& l) { return letter < l.end; });
    if (line == lines_.end()) --line;
    double x = line->origin + start(std::min(letter, line->end)) * size_;
    return {x, line->baseline - ascent_ * size_, 0, (ascent_ + descent_) * size_};
}

int TextLayout::letterAt(Point at) const {
    const Line* line = &lines_.front();
    for (const Line& l : lines_) {
        if (at.y >= l.baseline - ascent_ * size_) line = &l;
    }
    int i = line->first;
    while (i < line->end && letters_[i].code != '\n' && at.x >= line->origin + (start(i) + start(i + 1)) / 2 * size_) {
        ++i;
    }
    // The place after a line's last letter belongs to the next line when the text wraps there.
    bool wraps = i == line->end && line != &lines_.back();
    return wraps ? i - 1 : i;
}

}  // namespace solvane
