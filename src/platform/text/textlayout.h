// Where the letters of a text stand in its box, in points; the same on every screen.
#pragma once
#include <span>
#include <string_view>
#include <vector>

#include "platform/display/geometry.h"
#include "platform/text/fonts.h"

namespace solvane {

enum class HAlign { left, center, right };
enum class VAlign { top, center, bottom };

// How text and box are made to fit.
enum class TextFit {
    none,    // lines that find no room are left out, but never the first
    shrink,  // the size falls until the text fits
    grow,    // the width stays, the height follows the text
    hug,     // the box is as large as the text; only "\n" breaks lines
};

class TextLayout {
  public:
    struct Letter {
        char32_t code = 0;
        float start = 0;           // share of the size, from the beginning of the text on one endless line
        FontFace* face = nullptr;  // none for what isn't drawn (line ends, joiners)
    };
    struct Line {
        int first, end;       // letters
        double width = 0;     // points, without the blanks at its end
        double origin = 0;    // a letter stands at origin + start × size …
        double baseline = 0;  // … on this height, in points of the box
    };

    // Colons and commas stand as print has them, unless the text is being typed.
    void setText(std::string_view text, const FontChoice& fonts, bool isTyped = false);
    // `box` holds the wanted extent and is given back with that of the layout (grow, hug).
    void place(double& width, double& height, double size, TextFit fit, HAlign horizontal, VAlign vertical);

    double size() const { return size_; }
    const std::vector<Letter>& letters() const { return letters_; }
    std::span<const Letter> lettersOf(const Line& line) const {
        return {letters_.data() + line.first, letters_.data() + line.end};
    }
    const std::vector<Line>& lines() const { return lines_; }
    Rect ink() const;  // what the letters cover
    Rect caret(int letter) const;
    int letterAt(Point at) const;

  private:
    bool breakLines(double width, double size);
    void addLine(int first, int end, double size);
    int count() const { return static_cast<int>(letters_.size()); }
    // Where a letter begins, or the text ends, as a share of the size.
    double start(int letter) const { return letter < count() ? letters_[letter].start : end_; }

    std::vector<Letter> letters_;
    std::vector<Line> lines_;
    double ascent_ = 1, descent_ = 0, size_ = 0;
    double end_ = 0;         // start of a letter after the last
    bool lineEnds_ = false;  // the text has some of its own
};

}  // namespace solvane
