// Which file draws which letter. The names that layouts ask for lead to a few bundled fonts.
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/client.h"

namespace solvane {

class FontFace;

struct FontStyle {
    bool bold = false, italic = false;
    friend bool operator==(const FontStyle&, const FontStyle&) = default;
};

// The faces that a text tries in turn for each letter, then that of emoji. Bold and italic are drawn by hand where no
// file has them.
struct FontChoice {
    std::vector<FontFace*> faces;  // at least one, unless no font file is to be found at all
};

class Fonts {
  public:
    static Fonts& instance() { return Client::of<Fonts>(); }
    Fonts();
    ~Fonts();

    // Folders that hold font files, asked in this order. At first: "fonts" of the package, then the system's.
    void setFolders(std::vector<std::string> folders);

    // `names` may be a list ("Verdana,Heiti SC,_sans"): the first known one wins, without any it is DejaVu Sans.
    // The result lives as long as the client.
    const FontChoice& choose(std::string_view names, FontStyle style);
    // One face for all styles; none when its file is missing. Opened when a text first asks, which few do.
    FontFace* emoji();

  private:
    struct State;
    std::unique_ptr<State> state_;
};

}  // namespace solvane
