// Builds views from layout data (res/FORMATS.md): pictures, texts, buttons and groups, placed and named.
//
//     LayoutUitl hall("hall", assets);
//     hall.buildLayout("hallLayout", content());
//
// Data and pictures stay with their asset manager, which must outlive the builder.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "platform/assets/assets.h"
#include "platform/display/node.h"

namespace solvane {

class Button;
class ButtonNormal;
class PictureAnimation;

class LayoutUitl {
  public:
    // `data` is the name of a layout object, such as "btRoom". While it isn't loaded nothing is built.
    LayoutUitl(std::string_view data, AssetManager& assets);
    explicit LayoutUitl(std::string_view data);  // of the shared assets

    // Builds all items of a layout into `target`, from the lowest to the highest, each with the width and height that
    // it names. One that fails is logged and left out.
    void buildLayout(std::string_view layout, Group& target);
    // A group of its own, whose items are scaled instead of sized; none when an item fails.
    Ref<Group> createSprite(std::string_view layout);

    // ---- single pieces; none when the picture is missing
    Ref<Picture> createImage(std::string_view texture) const;
    Ref<NineSlice> createS9Image(std::string_view texture) const;
    // "btnS_close3" wears "btnS_close3" and, pressed, "btnS_close4"; without digits the endings are 1 and 2.
    Ref<Button> createImageButton(std::string_view name) const;
    Ref<ButtonNormal> createButton(std::string_view layout);
    Ref<PictureBatch> createBatch(std::string_view layout) const;
    // At 12 pictures a second, at rest until its owner puts it on a clock.
    Ref<PictureAnimation> createFrameClip(std::string_view name) const;

  private:
    const Value& items(std::string_view layout) const;
    const Value& metrics(std::string_view texture) const;
    Ref<Node> build(const Value& item, std::string_view type);
    void failed(const Value& item, std::string_view layout, std::string_view function);

    std::string data_;
    AssetManager& assets_;
    std::vector<std::string> failures_;  // of all builds so far
};

}  // namespace solvane
