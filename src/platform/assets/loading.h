// One asset on its way: from its files, read and decoded in other threads, to its name in the manager.
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "platform/assets/atlas.h"
#include "platform/base/value.h"
#include "platform/display/shape.h"
#include "platform/sound/sound.h"

namespace solvane {

class Files;

struct LoadingAsset {
    struct Source {
        std::string place;
        std::optional<std::string> bytes;  // of a web address; none: not fetched. Files are read while decoding
    };
    std::string name;
    std::vector<Source> sources;  // an atlas has two
    bool keepsBitmap = false, keepsFile = false, halves = false;

    // Reads and decodes what the sources hold. Safe in any thread.
    void decode(const Files& files);

    std::vector<std::string> failures;  // places that gave nothing
    PixelBitmap bitmap;                 // for the graphics card …
    std::vector<PixelBitmap> smaller;   // … with its halves …
    Shape kept;                         // … its alpha, when the manager keeps it …
    std::string file;                   // … and what it was decoded from, likewise
    // Reads anew what the picture or sound was decoded from; a picture's gives nothing once that has changed.
    std::function<std::string()> again;
    Ref<XmlDocument> document;
    std::optional<AtlasPictures> pictures;  // the bitmap is the page of an atlas
    std::unique_ptr<Value> object;
    Ref<Sound> sound;

  private:
    bool take(const std::string& place, const std::string& bytes, const Files& files);
};

// Assets of one key are loaded together: a picture with the document that describes it. None for kinds of files that
// aren't loaded.
std::optional<std::string> loadingKey(std::string_view place);

}  // namespace solvane
