/*
 * Turns layout data into display nodes. buildLayout() and createSprite() walk a layout's items in
 * order: typeOf() settles the kind, build() passes the item to the method that makes it, and the
 * caller then places, sizes or scales, skews and names the result. Sprites and buttons lead back
 * into these two, so layouts nest, and one must not contain itself. A null from build() means
 * failure: buildLayout() skips that item, while createSprite() gives up its whole group. Failures
 * gather in failures_, which buildLayout() writes to the log.
 */
#include "game/ui/layoututil.h"

#include <nlohmann/json.hpp>
#include <numbers>

#include "game/shell/assets.h"
#include "game/ui/buttons.h"
#include "game/ui/tipframe.h"
#include "platform/base/log.h"
#include "platform/text/textbox.h"
#include "platform/tween/pictureanimation.h"

namespace solvane {

namespace {
// A value of another type counts as missing, even a text such as "12".
double number(const Value& item, std::string_view key, double missing = 0) {
    const Value& value = member(item, key);
    return value.is_number() ? value.get<double>() : missing;
}

std::string nameOf(const Value& item) {
    std::string name = asText(member(item, "name"));
    return name.empty() ? asText(member(item, "cname")) : name;
}

// "over" items say by their name what they are.
std::string typeOf(const Value& item) {
    std::string type = asText(member(item, "type"));
    if (type != "over") return type;
    // Only "name" is read here, without the fallback to "cname" that nameOf() has: "btnS_close3"
    // gives btnImage, "s9_panel" gives s9image, and an empty name gives image.
    std::string name = asText(member(item, "name"));
    if (name.starts_with("btn_")) return "btn";
    if (name.starts_with("btnS_")) return "btnImage";
    if (name.starts_with("s9_")) return "s9image";
    return "image";
}

void skew(Node& node, const Value& item) {
    constexpr double degree = std::numbers::pi / 180;
    node.setSkew(number(item, "skx") * degree, number(item, "sky") * degree);
}

// Marks a place and a size under a name; it draws nothing and takes no touches from what lies
// around it.
Ref<Node> marker(const Value& item) {
    auto box = make<Quad>(number(item, "w"), number(item, "h"), 0);
    box->setVisible(false);
    box->setTouchable(false);
    return box;
}

Ref<Node> textField(const Value& item) {
    auto box = make<TextBox>(number(item, "w"), number(item, "h"), asText(member(item, "text")),
                             number(item, "size", 12), static_cast<Colour>(asInt(member(item, "color"))));
    box->setFont(asText(member(item, "font")));
    box->setBold(truthy(member(item, "bold")));
    box->setItalic(truthy(member(item, "italic")));
    std::string align = asText(member(item, "align"));
    // Anything but "left" and "right", a missing value too, is centred.
    box->setAlign(align == "left" ? HAlign::left : align == "right" ? HAlign::right : HAlign::center);
    box->setFit(TextBox::Fit::shrink);
    box->setTouchable(false);
    if (member(item, "glow").is_number()) {
        box->setOutline(static_cast<Colour>(asInt(member(item, "glow"))), number(item, "glowSize", 3));
    }
    return box;
}
}  // namespace

LayoutUitl::LayoutUitl(std::string_view data, AssetManager& assets) : data_(data), assets_(assets) {
    // Only logs. items() and metrics() look the object up by name on each call, so data that is
    // loaded later is still found.
    if (!assets.object(data_)) logLine(LogLevel::error, "layout", "\"" + data_ + "\" is not loaded");
}
LayoutUitl::LayoutUitl(std::string_view data) : LayoutUitl(data, Assets::sAsset()) {}

const Value& LayoutUitl::items(std::string_view layout) const {
    // Static, because a reference to it is returned. Callers must test for an array before they
    // walk the result; an empty array is a valid layout without items.
    static const Value none;
    const Value* data = assets_.object(data_);
    const Value& list = data ? member(member(*data, "layout"), layout) : none;
    if (!list.is_array()) {
        logLine(LogLevel::error, "layout", "\"" + data_ + "\" has no layout \"" + std::string(layout) + "\"");
    }
    return list;
}

const Value& LayoutUitl::metrics(std::string_view texture) const {
    static const Value none;
    const Value* data = assets_.object(data_);
    if (!data) return none;
    const Value& images = member(*data, "images");
    const Value& plain = member(images, texture);
    // An entry may be filed under its plain name or with "over_" before it: "coin" is sought as
    // "coin", then as "over_coin".
    return plain.is_null() ? member(images, "over_" + std::string(texture)) : plain;
}

void LayoutUitl::buildLayout(std::string_view layout, Group& target) {
    const Value& list = items(layout);
    if (!list.is_array()) return;
    for (const Value& item : list) {
        Ref<Node> child = build(item, typeOf(item));
        if (!child) {
            failed(item, layout, "buildLayout");
            continue;
        }
        child->setPosition(number(item, "x"), number(item, "y"));
        // Without a number in "w" or "h" the child keeps the size it was made with.
        if (member(item, "w").is_number()) child->setWidth(number(item, "w"));
        if (member(item, "h").is_number()) child->setHeight(number(item, "h"));
        skew(*child, item);
        child->name = nameOf(item);
        target.add(child);
    }
    // The list also holds what createSprite() has recorded, and it isn't cleared here, so entries
    // of earlier builds are written again with the new ones.
    if (failures_.empty()) return;
    logLine(LogLevel::error, "layout", "error messages " + std::string(67, '-'));
    for (const std::string& failure : failures_) logLine(LogLevel::error, "layout", failure);
    logLine(LogLevel::error, "layout", "error messages end " + std::string(63, '-'));
}

Ref<Group> LayoutUitl::createSprite(std::string_view layout) {
    const Value& list = items(layout);
    if (!list.is_array()) return nullptr;
    auto group = make<Group>();
    for (const Value& item : list) {
        std::string type = typeOf(item);
        Ref<Node> child = build(item, type);
        if (!child) {
            failed(item, layout, "createSprite");
            // A sprite inside a sprite passes its null upwards, so one bad item undoes every
            // createSprite() group around it, up to the nearest buildLayout(), which leaves out
            // just that child.
            return nullptr;
        }
        child->setPosition(number(item, "x"), number(item, "y"));
        // A nine-slice takes its size from "w" and "h", since scaling would stretch its corners
        // too. A marker already has its size from marker(). The rest are scaled, by 1 where the
        // data names no scale.
        if (type == "s9image") {
            child->setWidth(number(item, "w"));
            child->setHeight(number(item, "h"));
        } else if (type != "pos") {
            child->setScale(number(item, "sx", 1), number(item, "sy", 1));
        }
        skew(*child, item);
        child->name = nameOf(item);
        group->add(child);
    }
    return group;
}

void LayoutUitl::failed(const Value& item, std::string_view layout, std::string_view function) {
    failures_.push_back(writeJson(Value{{"data", item}, {"layout", layout}, {"fun", function}}));
}

// The asset or the nested layout is found by "cname", whereas the type of an "over" item comes
// from "name". An unknown type gives null, which the caller records as a failure.
Ref<Node> LayoutUitl::build(const Value& item, std::string_view type) {
    const std::string name = asText(member(item, "cname"));
    if (type == "sprite") return createSprite(name);
    if (type == "pos") return marker(item);
    if (type == "image") return createImage(name);
    if (type == "s9image") return createS9Image(name);
    if (type == "btn") return createButton(name);
    if (type == "text") return textField(item);
    if (type == "btnImage") return createImageButton(name);
    if (type == "movie") return createFrameClip(name);
    if (type == "batch") return createBatch(name);
    if (type == "tipBg") return make<TipDialogBg>(number(item, "w"), number(item, "h"));
    return nullptr;
}

Ref<Picture> LayoutUitl::createImage(std::string_view texture) const {
    const Value& entry = metrics(texture);
    Ref<Texture> pixels = assets_.texture(texture);
    if (!entry.is_object() || !pixels) {
        logLine(LogLevel::error, "layout", texture);
        return nullptr;
    }
    auto picture = make<Picture>(pixels);
    // The metrics shift the picture's origin and leave the item's position alone: an entry with x
    // -20 and y -10 gives the pivot 20, 10.
    picture->setPivot(-number(entry, "x"), -number(entry, "y"));
    return picture;
}

Ref<NineSlice> LayoutUitl::createS9Image(std::string_view texture) const {
    const Value& entry = metrics(texture);
    Ref<Texture> pixels = assets_.texture(texture);
    if (!entry.is_object() || !pixels) return nullptr;
    double inset = number(entry, "s9gw");
    // One inset serves both directions: with "s9gw" 20 the part that stretches is the single pixel
    // at 20, 20, and the borders around it keep their thickness.
    return make<NineSlice>(pixels, Rect{inset, inset, 1, 1});
}

Ref<Button> LayoutUitl::createImageButton(std::string_view name) const {
    constexpr std::string_view digits = "0123456789";
    std::string prefix, up = "1", down = "2";
    if (auto first = name.find_first_not_of(digits); first != name.npos) {
        // The prefix runs from the first non-digit to the next digit, or to the end when there is
        // none, as substr() cuts off a count that is too large. "btnS_close3" gives "btnS_close",
        // with 3 for up and 4 for down; what follows the first digits is ignored.
        prefix = name.substr(first, name.find_first_of(digits, first) - first);
    }
    if (auto first = name.find_first_of(digits); first != name.npos) {
        up = name.substr(first, name.find_first_not_of(digits, first) - first);
        down = std::to_string(std::atoll(up.c_str()) + 1);
    }
    Ref<Texture> pixels = prefix.empty() ? nullptr : assets_.texture(prefix + up);
    return pixels ? make<Button>(pixels, assets_.texture(prefix + down)) : nullptr;
}

Ref<ButtonNormal> LayoutUitl::createButton(std::string_view layout) {
    auto skin = make<Group>();
    // Since buildLayout() makes the skin, a part that fails is left out and the button is made all
    // the same.
    buildLayout(layout, *skin);
    return make<ButtonNormal>(skin);
}

Ref<PictureBatch> LayoutUitl::createBatch(std::string_view layout) const {
    const Value& list = items(layout);
    if (!list.is_array()) return nullptr;
    auto batch = make<PictureBatch>();
    for (const Value& item : list) {
        Ref<Picture> picture = createImage(asText(member(item, "cname")));
        // One missing picture gives up the whole batch; when build() has asked for it, the null is
        // recorded there by the caller.
        if (!picture) return nullptr;
        picture->setPosition(number(item, "x"), number(item, "y"));
        picture->setScale(number(item, "sx", 1), number(item, "sy", 1));
        skew(*picture, item);
        batch->add(*picture);
    }
    return batch;
}

Ref<PictureAnimation> LayoutUitl::createFrameClip(std::string_view name) const {
    auto underscore = name.find('_');
    if (underscore == name.npos) return nullptr;  // its prefix would fit every picture
    // The frames are found by the name up to and including its first underscore: "flame_big_2"
    // asks for "flame_".
    std::vector<Ref<Texture>> frames = assets_.textures(name.substr(0, underscore + 1));
    return frames.empty() ? nullptr : make<PictureAnimation>(std::move(frames), 12);
}

}  // namespace solvane
