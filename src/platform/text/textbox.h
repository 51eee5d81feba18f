// Text in a box. It is measured in points, independent of the screen, and drawn with glyphs made for its pixels.
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/display/node.h"
#include "platform/text/textlayout.h"

namespace solvane {

// What lies under a text, in its shape. Lengths are points.
struct TextEffect {
    Colour colour = 0xFFFFFF;
    double alpha = 1;
    double width = 0;             // a crisp edge of this width, with round corners …
    double blurX = 0, blurY = 0;  // … or the text blurred over this box …
    double strength = 1;          // … times this, at most opaque
    double dx = 0, dy = 0;        // moved by

    static TextEffect outline(Colour colour, double width, double alpha = 1);
    static TextEffect glow(Colour colour = 0xFFFFFF, double alpha = 1, double blurX = 6, double blurY = 6,
                           double strength = 10);
    // `angle` in degrees, clockwise from the right.
    static TextEffect shadow(Colour colour = 0, double strength = 20, double distance = 0, double angle = 45,
                             double alpha = 1, double blur = 3.2);
    friend bool operator==(const TextEffect&, const TextEffect&) = default;
};

class TextBox : public Node {
  public:
    using Fit = TextFit;  // Fit::none, shrink, grow, hug

    // Verdana, centred both ways.
    TextBox(double width, double height, std::string_view text = {}, double size = 20, Colour colour = 0xFFFFFF);
    ~TextBox() override;

    const std::string& text() const { return text_; }
    // UTF-8. Wraps at the width of the box and at "\n".
    void setText(std::string_view text);
    const std::string& font() const { return font_; }
    void setFont(std::string_view names);  // see Fonts::choose
    double size() const { return size_; }  // points; as asked for, see drawnSize()
    void setSize(double size);
    Colour colour() const { return colour_; }
    void setColour(Colour colour);
    bool bold() const { return style_.bold; }
    void setBold(bool bold);
    void setItalic(bool italic);
    HAlign alignH() const { return alignH_; }
    VAlign alignV() const { return alignV_; }
    void setAlign(HAlign horizontal, VAlign vertical);
    void setAlign(HAlign horizontal) { setAlign(horizontal, alignV_); }
    Fit fit() const { return fit_; }
    void setFit(Fit fit);

    // The outline that our style gives to texts: setOutline(0x381C0A, 3). Replaces all effects; width 0 removes them.
    void setOutline(Colour colour, double width);
    const std::vector<TextEffect>& effects() const { return effects_; }
    void setEffects(std::vector<TextEffect> effects);  // from the lowest to the highest; empty removes them

    // What the letters cover, in own points, without effects. Right at once after any change; empty without letters.
    Rect textBounds() const;
    double drawnSize() const;  // after shrinking
    int lineCount() const;
    // For inputs: where the caret stands before the character of this number (width 0), and the nearest such place.
    // Characters are Unicode characters, not bytes.
    void setTyped(bool typed);  // every sign is drawn as it was typed
    Rect caret(int character) const;
    int characterAt(Point own) const;

    // The box. Writing it never stretches the letters.
    double width() const override;
    double height() const override;
    void setWidth(double width) override;
    void setHeight(double height) override;
    Rect ownBounds() const override;
    void draw(Painter& painter) override;

  private:
    struct Pixels;  // the letters on the pixels of the last picture
    const TextLayout& layout() const;
    void setStyle(FontStyle style);
    void changedText();   // its letters or their font
    void changedPlace();  // only where they stand

    double width_, height_, size_;
    std::string text_, font_ = "Verdana";
    Colour colour_;
    FontStyle style_;
    HAlign alignH_ = HAlign::center;
    VAlign alignV_ = VAlign::center;
    Fit fit_ = Fit::none;
    bool isTyped_ = false;
    std::vector<TextEffect> effects_;
    std::unique_ptr<Pixels> pixels_;
    // Laid out when somebody asks; the box may follow the text.
    mutable const FontChoice* fonts_ = nullptr;  // none: to be chosen anew
    mutable TextLayout layout_;
    mutable double boxWidth_, boxHeight_;
    mutable bool textStale_ = true, placeStale_ = true;
};

}  // namespace solvane
