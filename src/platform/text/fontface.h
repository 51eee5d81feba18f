// One font file: the measures of its letters and their pictures at any size.
#pragma once
#include <array>
#include <cmath>
#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "platform/display/geometry.h"
#include "platform/text/fonts.h"

namespace solvane {

// Measures are shares of the font's size; y runs down from the line on which letters stand.
struct LetterMeasures {
    std::uint32_t glyph = 0;  // 0 = the font lacks the letter
    double advance = 0;
    Rect ink;
};

// How much of each pixel is covered, 0 … 255.
struct Coverage {
    int width = 0, height = 0;
    int left = 0, top = 0;  // of the upper left corner, in pixels from where the letter stands
    std::vector<std::uint8_t> pixels;
};

class FontFace {
  public:
    // None when the file is missing or damaged. What the file itself doesn't have of `drawn` is added by hand.
    static std::unique_ptr<FontFace> open(const std::string& path, FontStyle drawn);
    ~FontFace();

    double ascent() const { return ascent_; }
    double descent() const { return descent_; }
    const LetterMeasures& measures(char32_t letter) {
        return letter < common_.size() && measured_[letter] ? common_[letter] : measureNow(letter);
    }
    // Of an ASCII letter; negative when it isn't known yet, isn't drawn or is missing.
    float quickAdvance(char32_t letter) const { return ascii_[letter]; }
    float kerning(char32_t left, char32_t right) {
        if (left >= asciiLetters || right >= asciiLetters || kerning_.empty()) return 0;
        float known = kerning_[left * asciiLetters + right];
        return std::isnan(known) ? kernNow(left, right) : known;
    }

    // `pixels` = size of the font; `shift` = share of a pixel to the right; `stroke` = pixels by which the letter is
    // made wider all around, with round corners.
    Coverage draw(char32_t letter, double pixels, double shift, double stroke);

  private:
    static constexpr char32_t asciiLetters = 0x80;
    struct Library;
    FontFace() = default;
    const LetterMeasures& measureNow(char32_t letter);
    float kernNow(char32_t left, char32_t right);
    LetterMeasures measure(char32_t letter);

    std::shared_ptr<Library> library_;
    void* face_ = nullptr;  // FreeType's
    FontStyle drawn_;
    double ascent_ = 1, descent_ = 0, units_ = 1;
    std::vector<LetterMeasures> common_;  // of the first letters, where nearly all texts are
    std::array<float, asciiLetters> ascii_;
    std::vector<char> measured_;
    std::unordered_map<char32_t, LetterMeasures> rare_;
    std::vector<float> kerning_;  // between ASCII letters; not-a-number = not asked yet
};

}  // namespace solvane
