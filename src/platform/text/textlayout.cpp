#include "platform/text/textlayout.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "platform/base/text.h"
#include "platform/text/fontface.h"

namespace solvane {

static constexpr double rounding = 0.01;  // points

static bool blank(char32_t c) { return c == ' ' || c == '\t' || c == 0x3000; }
static bool silent(char32_t c) {  // controls, joiners, variants of pictures
    return c < 0x20 || (c >= 0x200B && c <= 0x200F) || (c >= 0xFE00 && c <= 0xFE0F) || c == 0xFEFF;
}
// Chinese and its punctuation: a line may break before and after each.
static bool ideograph(char32_t c) { return (c >= 0x2E80 && c <= 0xFFEF) || c >= 0x20000; }
static bool isOneOf(std::u32string_view list, char32_t c) { return list.find(c) != list.npos; }
static bool closes(char32_t c) { return isOneOf(U"，。、；：！？）》」』】…,.;:!?)%", c); }
static bool opens(char32_t c) { return isOneOf(U"（《「『【(", c); }

static bool mayBreak(char32_t before, char32_t after) {
    if (blank(before)) return !blank(after);
    if (blank(after) || closes(after) || opens(before)) return false;
    return ideograph(before) || ideograph(after) || before == '-';
}

void TextLayout::setText(std::string_view text, const FontChoice& fonts) {
    letters_.clear();
    ascent_ = fonts.faces.empty() ? 1 : fonts.faces[0]->ascent();
    descent_ = fonts.faces.empty() ? 0 : fonts.faces[0]->descent();
    advance_ = 0;
    lineEnds_ = text.find('\n') != text.npos;
    letters_.resize(text.size());  // at most; filled in place, which is quicker than adding one by one
    Letter* const all = letters_.data();
    FontFace* const usual = fonts.faces.empty() ? nullptr : fonts.faces[0];
    int count = 0;
    while (!text.empty()) {
        char32_t code = static_cast<unsigned char>(text[0]);
        if (code < 0x80) {
            text.remove_prefix(1);
        } else {
            code = takeCharacter(text);
        }
        Letter& letter = all[count++];
        letter.code = code;
        letter.face = nullptr;
        letter.advance = 0;
        if (code == '\t') code = ' ';
        if (silent(code) || !usual) continue;
        FontFace* face = usual;
        const LetterMeasures* measures = &face->measures(code);
        for (std::size_t i = 1; measures->glyph == 0 && i < fonts.faces.size(); ++i) {
            const LetterMeasures* other = &fonts.faces[i]->measures(code);
            if (other->glyph == 0) continue;
            face = fonts.faces[i];
            measures = other;
        }
        letter.face = face;
        letter.advance = static_cast<float>(measures->advance);
        advance_ += letter.advance;
        if (count > 1 && all[count - 2].face == face) {
            Letter& before = all[count - 2];
            float closer = face->kerning(before.code, code);
            before.advance += closer;
            advance_ += closer;
        }
    }
    letters_.resize(count);
}

void TextLayout::addLine(int first, int end, double size) {
    double x = 0, width = 0;
    for (int i = first; i < end; ++i) {
        letters_[i].x = static_cast<float>(x);
        letters_[i].line = static_cast<int>(lines_.size());
        x += letters_[i].advance * size;
        if (!blank(letters_[i].code)) width = x;
    }
    lines_.push_back({first, end, width});
}

// Returns whether every word has found room on a line.
bool TextLayout::breakLines(double width, double size) {
    lines_.clear();
    int start = 0, chance = 0, count = static_cast<int>(letters_.size());
    if (!lineEnds_ && advance_ * size <= width + rounding) {
        addLine(0, count, size);
        return true;
    }
    bool whole = true;
    double x = 0, chanceX = 0;
    for (int i = 0; i < count; ++i) {
        const Letter& letter = letters_[i];
        if (letter.code == '\n') {
            addLine(start, i + 1, size);
            start = i + 1;
            x = 0;
            continue;
        }
        if (i > start && mayBreak(letters_[i - 1].code, letter.code)) {
            chance = i;
            chanceX = x;
        }
        double advance = letter.advance * size;
        while (x + advance > width + rounding && !blank(letter.code) && i > start) {
            if (chance <= start) {  // one word is longer than the line
                whole = false;
                chance = i;
                chanceX = x;
            }
            addLine(start, chance, size);
            start = chance;
            x -= chanceX;
        }
        if (advance > width + rounding) whole = false;
        x += advance;
    }
    addLine(start, count, size);
    return whole;
}

void TextLayout::place(double& width, double& height, double size, TextFit fit, HAlign horizontal, VAlign vertical) {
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
        auto room = static_cast<std::size_t>(std::max(1.0, (height + rounding) / (lineHeight * size)));
        if (lines_.size() > room) lines_.resize(room);
    }
    double free = height - textHeight();
    double y = vertical == VAlign::top ? 0 : vertical == VAlign::center ? free / 2 : free;
    for (Line& line : lines_) {
        double side = width - line.width;
        line.x = horizontal == HAlign::left ? 0 : horizontal == HAlign::center ? side / 2 : side;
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
            double x = line.x + letter.x;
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
    int count = static_cast<int>(letters_.size());
    letter = std::clamp(letter, 0, count);
    auto line = std::find_if(lines_.begin(), lines_.end(), [=](const Line& l) { return letter < l.end; });
    if (line == lines_.end()) --line;
    double x = letter < line->end ? letters_[letter].x : 0;
    if (letter >= line->end && line->end > line->first) {
        const Letter& last = letters_[line->end - 1];
        x = last.x + last.advance * size_;
    }
    return {line->x + x, line->baseline - ascent_ * size_, 0, (ascent_ + descent_) * size_};
}

int TextLayout::letterAt(Point at) const {
    const Line* line = &lines_.front();
    for (const Line& l : lines_) {
        if (at.y >= l.baseline - ascent_ * size_) line = &l;
    }
    int i = line->first;
    while (i < line->end && letters_[i].code != '\n' &&
           at.x >= line->x + letters_[i].x + letters_[i].advance * size_ / 2) {
        ++i;
    }
    // The place after a line's last letter belongs to the next line when the text wraps there.
    bool wraps = i == line->end && line != &lines_.back();
    return wraps ? i - 1 : i;
}

}  // namespace solvane
