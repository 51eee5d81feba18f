/*
 * Turns the XML of an atlas into checked picture descriptions and makes textures from them on
 * demand. readAtlas needs only the document and the size of the page, so it can run before there
 * is a texture. A TextureAtlas then holds the resulting map beside the page, and cuts a Texture
 * out of it when a name is first asked for. Pixels become points through the scale of the atlas
 * times the density of the picture.
 */
#include "platform/assets/atlas.h"

#include "platform/base/log.h"

namespace solvane {

// "120+600 130+20": behind column 120 there are 600 more that look like it.
static std::vector<Fold> readFolds(const std::string& text, double length) {
    std::vector<Fold> folds;
    int line = 0, more = 0, read = 0;
    // %n isn't counted in the result, so 2 means that both numbers were read. For "120+600 130+20"
    // the first round sets read to 7, and the next one starts at the space, which %d skips.
    for (const char* at = text.c_str(); std::sscanf(at, "%d+%d%n", &line, &more, &read) == 2; at += read) {
        // Folds must rise strictly and lie within the picture; the -1 lets the first one be at 0.
        // A single bad fold drops all of them.
        const bool follows = line > (folds.empty() ? -1 : folds.back().line) && line < length;
        if (!follows || more < 1 || more > 8192) return {};
        folds.push_back({line, more});
    }
    return folds;
}

static AtlasPicture readPicture(const XmlNode& node, double density) {
    auto number = [&](std::string_view name) {
        double value = node.realOf(name);
        // Comparisons with NaN are false, so a NaN left in the region could slip through the
        // bounds check in readAtlas.
        return std::isnan(value) ? 0 : value;
    };
    AtlasPicture picture;
    picture.region = {number("x"), number("y"), number("w"), number("h")};
    // The frame is relative to the region's corner: with 5 pixels trimmed at the left and 3 at the
    // top it begins at (-5, -3).
    if (node.attribute("fullW")) picture.frame = {-number("left"), -number("top"), number("fullW"), number("fullH")};
    picture.folds = {readFolds(node.textOf("columns"), picture.region.width),
                     readFolds(node.textOf("rows"), picture.region.height)};
    double own = number("density");
    picture.density = own > 0 ? own : density;
    if (node.attribute("jointX")) picture.joint = Point{number("jointX"), number("jointY")};
    return picture;
}

std::optional<AtlasPictures> readAtlas(const XmlDocument& document, int pageWidth, int pageHeight,
                                       std::string_view name) {
    XmlNode root = document.root();
    if (root.name() != "atlas") return std::nullopt;
    double density = root.realOf("density");
    // Written as a negation so that NaN gets the 1 as well.
    if (!(density > 0)) density = 1;
    AtlasPictures pictures;
    for (const XmlNode& node : root.children("picture")) {
        AtlasPicture picture = readPicture(node, density);
        const Rect& r = picture.region;
        if (r.x < 0 || r.y < 0 || r.empty() || r.right() > pageWidth || r.bottom() > pageHeight) {
            logLine(LogLevel::error, "atlas",
                    std::string(name) + ": " + node.textOf("name") + " lies outside of the page");
            continue;
        }
        pictures[node.textOf("name")] = picture;
    }
    return pictures;
}

TextureAtlas::TextureAtlas(std::string name, const Ref<Texture>& page, AtlasPictures pictures, double scale)
    : name_(std::move(name)), page_(&page->page()), pictures_(std::move(pictures)), scale_(scale) {}

Ref<Texture> TextureAtlas::texture(std::string_view name) {
    if (auto made = made_.find(name); made != made_.end()) return made->second;
    auto at = pictures_.find(name);
    if (at == pictures_.end()) return nullptr;
    const AtlasPicture& picture = at->second;
    auto texture = make<Texture>(page_, picture.region, picture.frame, scale_ * picture.density, picture.folds);
    texture->name = at->first;
    made_.emplace(at->first, texture);
    return texture;
}

Point TextureAtlas::joint(std::string_view name) const {
    auto at = pictures_.find(name);
    if (at == pictures_.end()) return {};
    const AtlasPicture& picture = at->second;
    // The joint counts in the untrimmed picture, so its default is the middle of the frame where
    // there is one. With a frame of 100 x 60, density 2 and scale 1, that is (50, 30) in pixels
    // and (25, 15) in points.
    const Rect& whole = picture.frame.empty() ? picture.region : picture.frame;
    Point joint = picture.joint.value_or(Point{whole.width / 2, whole.height / 2});
    double pixels = scale_ * picture.density;
    return {joint.x / pixels, joint.y / pixels};
}

std::vector<std::string> TextureAtlas::names(std::string_view prefix) const {
    std::vector<std::string> names;
    // The map is sorted, so names with the same prefix are neighbours: start at the first possible
    // one and stop at the first that differs.
    for (auto at = pictures_.lower_bound(prefix); at != pictures_.end() && at->first.starts_with(prefix); ++at) {
        names.push_back(at->first);
    }
    return names;
}

}  // namespace solvane
