// Where the letters of a text stand in its box, in points; the same on every screen.
#pragma once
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
        FontFace* face = nullptr;  // none for what isn't drawn (line ends, joiners)
        float advance = 0;         // share of the size, with the kerning to the next letter
        float x = 0;               // points, where it stands on its line
        int line = 0;
    };
    struct Line {
        int first, end;  // letters
        double width;    // points, without the blanks at its end
        double x = 0, baseline = 0;
    };

    void setText(std::string_view text, const FontChoice& fonts);
    // `box` holds the wanted extent and is given back with that of the layout (grow, hug).
    void place(double& width, double& height, double size, TextFit fit, HAlign horizontal, VAlign vertical);

    double size() const { return size_; }
    const std::vector<Letter>& letters() const { return letters_; }
    const std::vector<Line>& lines() const { return lines_; }
    Rect ink() const;  // what the letters cover
    Rect caret(int letter) const;
    int letterAt(Point at) const;

  private:
    bool breakLines(double width, double size);
    void addLine(int first, int end, double size);

    std::vector<Letter> letters_;
    std::vector<Line> lines_;
    double ascent_ = 1, descent_ = 0, size_ = 0;
    double advance_ = 0;     // of all letters, as a share of the size
    bool lineEnds_ = false;  // the text has some of its own
};

}  // namespace solvane
