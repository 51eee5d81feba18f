// Pictures of letters, made once for each size and effect and kept on a few shared pages.
#pragma once
#include <compare>
#include <cstdint>
#include <map>
#include <unordered_map>
#include <vector>

#include "platform/base/owner.h"
#include "platform/display/texture.h"
#include "platform/text/fontface.h"

namespace solvane {

struct Glyph {
    int page = -1;                                 // −1 = nothing to be seen
    int left = 0, top = 0, width = 0, height = 0;  // pixels, from where the letter stands
    float u0 = 0, v0 = 0, u1 = 0, v1 = 0;
};

// All letters of one font, size and effect.
class GlyphSet {
  public:
    static constexpr int shifts = 4;  // places between two pixels

    struct Look {  // in 1/64 pixel, so that equal looks are found again
        FontFace* face = nullptr;
        int size = 0, stroke = 0, blurX = 0, blurY = 0;
        int strength = 64;
        auto operator<=>(const Look&) const = default;
    };

    const Glyph& glyph(char32_t letter, int shift);

  private:
    friend class GlyphCache;
    Look look_;
    class GlyphCache* cache_ = nullptr;
    std::unordered_map<std::uint32_t, Glyph> glyphs_;
};

class GlyphCache : public Owner {
  public:
    static GlyphCache& instance();
    GlyphCache();

    GlyphSet& set(const GlyphSet::Look& look);
    const Texture& page(int number) const { return *pages_[number].texture; }
    int pageCount() const { return static_cast<int>(pages_.size()); }
    // Grows whenever the pages were emptied for new letters: glyphs and sets from before are gone.
    int generation() const { return generation_; }

  private:
    friend class GlyphSet;
    struct Shelf {
        int y, height, x;
    };
    struct Page {
        Ref<Texture> texture;
        std::vector<Shelf> shelves;
        int used = 0;  // height of all shelves
    };
    void tidy();  // makes room when there are too many pages; never while a picture is drawn
    Glyph place(const Coverage& coverage);
    bool findRoom(Page& page, int width, int height, int& x, int& y);

    std::map<GlyphSet::Look, GlyphSet> sets_;
    std::vector<Page> pages_;
    int generation_ = 0;
    int most_ = 4;  // pages
};

}  // namespace solvane
