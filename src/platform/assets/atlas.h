// An atlas: one page with many named pictures. res/FORMATS.md describes its files.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/xml.h"
#include "platform/display/texture.h"

namespace solvane {

struct AtlasPicture {
    Rect region;         // pixels of the page
    Rect frame;          // the untrimmed picture around it, relative to the region's corner; empty = not trimmed
    double density = 1;  // pixels a point, before the scale of the atlas
    std::optional<Point> joint;  // what lies on a bone's joint, in pixels of the untrimmed picture
    Folds folds;
};
using AtlasPictures = std::map<std::string, AtlasPicture, std::less<>>;

// None when the document is no atlas (its root isn't <atlas>). Pictures that don't fit the page are left out and
// logged. Safe in any thread.
std::optional<AtlasPictures> readAtlas(const XmlDocument& document, int pageWidth, int pageHeight,
                                       std::string_view name);

class TextureAtlas : public RefCounted {
  public:
    // `page` is the whole picture as Texture::fromBitmap gives it; scale = pixels a point of a picture with density 1.
    TextureAtlas(std::string name, const Ref<Texture>& page, AtlasPictures pictures, double scale);

    const std::string& name() const { return name_; }
    Ref<Texture> texture(std::string_view picture);  // none when missing; the same one every time
    // Where the picture lies on a bone's joint, in points from its upper left corner; its middle when the atlas doesn't
    // say.
    Point joint(std::string_view picture) const;
    bool has(std::string_view picture) const { return pictures_.contains(picture); }
    // Names that begin so ("" = all), in order of their characters.
    std::vector<std::string> names(std::string_view prefix = "") const;

  private:
    std::string name_;
    Ref<TexturePage> page_;
    AtlasPictures pictures_;
    std::map<std::string, Ref<Texture>, std::less<>> made_;
    double scale_;
};

}  // namespace solvane
