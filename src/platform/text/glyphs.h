// Pictures of letters, made once for each size and effect and kept on a few shared pages.
#pragma once
#include <array>
#include <compare>
#include <cstdint>
#include <map>
#include <unordered_map>
#include <vector>

#include "platform/base/owner.h"
#include "platform/client.h"
#include "platform/display/quads.h"
#include "platform/text/fontface.h"

namespace solvane {

struct Glyph {
    static constexpr std::int16_t empty = -1;  // nothing to be seen

    std::int16_t page = empty;
    Piece piece{};  // whole pixels, from where the letter stands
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

    // Until the next one is asked for.
    const Glyph& glyph(char32_t letter, int shift) {
        std::uint32_t key = static_cast<std::uint32_t>(letter) * shifts + static_cast<std::uint32_t>(shift);
        return key < commonKeys && common_[key] > 0 ? made_[common_[key] - 1] : make(key);
    }

  private:
    friend class GlyphCache;
    Look look_;
    class GlyphCache* cache_ = nullptr;
    const Glyph& make(std::uint32_t key);
    Coverage draw(std::uint32_t key) const;
    void rewrite() const;                                       // all letters, onto pages that have been emptied
    static constexpr std::uint32_t commonKeys = 0x80 * shifts;  // ASCII
    // Places in made_, counted from 1. A game has hundreds of looks, most of them with few letters.
    std::array<std::uint32_t, commonKeys> common_{};
    std::unordered_map<std::uint32_t, std::uint32_t> rare_;
    std::vector<Glyph> made_;
};

class GlyphCache : public Owner {
  public:
    static GlyphCache& instance() { return Client::of<GlyphCache>(); }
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
    void rewrite();
    Glyph place(const Coverage& coverage);
    void write(const Glyph& glyph, const Coverage& coverage);
    bool findRoom(Page& page, int width, int height, int& x, int& y);

    std::map<GlyphSet::Look, GlyphSet> sets_;
    GlyphSet* last_ = nullptr;  // asked for
    std::vector<Page> pages_;
    int generation_ = 0;
    int most_ = 4;  // pages
};

}  // namespace solvane
