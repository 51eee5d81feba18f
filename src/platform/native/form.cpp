/*
 * Builds forms of native controls from a JSON description and a texture atlas for each form.
 * load() parses the description, fetches the atlas and lets fill() and makeItem() build the tree
 * by calling each other. prepare() decodes the atlas in a worker beforehand and leaves it in
 * Prepared just while its callback runs, so load() has to be called from inside that callback to
 * profit. Each form follows the viewport of the game's display, though show() puts it on the
 * native stage.
 */
#include "platform/native/form.h"

#include <nlohmann/json.hpp>

#include "platform/assets/loading.h"
#include "platform/base/log.h"
#include "platform/base/value.h"
#include "platform/client.h"
#include "platform/display/display.h"
#include "platform/files/files.h"
#include "platform/files/workers.h"
#include "platform/kit/frameclip.h"
#include "platform/kit/textinput.h"
#include "platform/text/textbox.h"

namespace solvane {
namespace {

// The atlas of one form, decoded. Safe in any thread.
std::shared_ptr<LoadingAsset> readPictures(const Files& files, std::string_view form) {
    auto asset = std::make_shared<LoadingAsset>();
    asset->name = form;
    for (const char* kind : {".png", ".xml"}) asset->sources.push_back({"package:native/form_" + asset->name + kind});
    asset->decode(files);
    return asset;
}

struct Prepared {
    std::shared_ptr<LoadingAsset> pictures;  // while prepare() calls back
};

Ref<TextureAtlas> atlasOf(std::string_view form) {
    auto& prepared = Client::of<Prepared>().pictures;
    // Prepared pictures are moved out, so they serve a single load(). A form with another name
    // leaves them alone and is read on the spot.
    const auto asset = prepared && prepared->name == form ? std::move(prepared) : readPictures(Files::instance(), form);
    for (const std::string& place : asset->failures) logLine(LogLevel::error, "native", "could not read " + place);
    if (!asset->pictures) return nullptr;
    return make<TextureAtlas>(asset->name, Texture::fromBitmap(std::move(asset->bitmap)), std::move(*asset->pictures),
                              1);
}

Colour colourOf(const std::string& text) {  // "#RGB" or "#RRGGBB"
    auto number = static_cast<Colour>(std::strtoul(text.c_str() + !text.empty(), nullptr, 16));
    if (text.size() != 4) return number;
    // Doubles each digit: "#F80" is read as 0xF80 and gives 0xFF0000 + 0x8800 + 0, that is
    // 0xFF8800.
    return (number >> 8) * 0x110000 + (number >> 4 & 15) * 0x1100 + (number & 15) * 0x11;
}

void style(TextBox& box, const Value& item) {
    box.setColour(colourOf(asText(member(item, "colour"))));
    box.setBold(truthy(member(item, "bold")));
    if (std::string glow = asText(member(item, "glow")); !glow.empty()) {
        box.setOutline(colourOf(glow), asReal(member(item, "glowSize")));
    }
}

Ref<Node> makeItem(const Value& item, TextureAtlas* atlas);

void fill(Group& group, const Value& items, TextureAtlas* atlas) {
    if (!items.is_array()) return;
    for (const Value& item : items) {
        Ref<Node> node = makeItem(item, atlas);
        node->name = asText(member(item, "name"));
        node->setPosition(asReal(member(item, "x")), asReal(member(item, "y")));
        group.add(node);
    }
}

// The fields present decide the kind, and the first match counts: "frames" makes a clip, "text" an
// input, a positive "size" a label, anything else a group. "text" has to be tested before "size",
// since inputs have a size as well.
Ref<Node> makeItem(const Value& item, TextureAtlas* atlas) {
    if (const Value& frames = member(item, "frames"); frames.is_array()) {
        auto clip = make<FrameClip>();
        for (const Value& frame : frames) {
            // Without an atlas the frame is still added, empty, so the frame numbers that
            // looksPressed() shows stay the same.
            clip->addFrame(make<Picture>(atlas ? atlas->texture(asText(frame)) : nullptr));
        }
        return clip;
    }
    const double width = asReal(member(item, "w")), height = asReal(member(item, "h"));
    const double size = asReal(member(item, "size"));
    // An empty text also makes an input, one with a blank prompt; only a missing or null one
    // doesn't.
    if (const Value& hint = member(item, "text"); !hint.is_null()) {
        auto input = make<TextInput>(width, height);
        input->setPrompt(asText(hint));
        input->box().setSize(size);
        style(input->box(), item);
        return input;
    }
    if (size > 0) {
        auto box = make<TextBox>(width, height, "", size);
        style(*box, item);
        box->setFit(TextFit::shrink);
        box->setTouchable(false);
        return box;
    }
    auto group = make<Group>();
    fill(*group, member(item, "children"), atlas);
    return group;
}

}  // namespace

NativeForm::NativeForm() { followStage(*this); }

Ref<NativeForm> NativeForm::load(std::string_view name) {
    auto form = make<NativeForm>();
    // A file that can't be read and one that can't be parsed both end as null here. The caller
    // then still gets a form, just an empty one.
    const Value forms = parseJson(Files::instance().read("package:native/forms.json").value_or("")).value_or(Value());
    if (forms.is_null()) logLine(LogLevel::error, "native", "could not read native/forms.json");
    // The atlas is held by a temporary Ref that lasts until fill() returns, so the bare pointer
    // mustn't be kept beyond that.
    fill(*form, member(forms, name), atlasOf(name).get());
    if (form->count() == 0) logLine(LogLevel::error, "native", "no form " + std::string(name));
    return form;
}

void NativeForm::prepare(std::string name, Callback<> ready) {
    // A shared slot in which the worker leaves its result for the second function.
    auto read = std::make_shared<std::shared_ptr<LoadingAsset>>();
    // Files is looked up here and not in the worker. The worker only decodes; the texture is made
    // later, in atlasOf().
    Workers::instance().run([read, name, &files = Files::instance()] { *read = readPictures(files, name); },
                            [read, ready = std::move(ready)] {
                                Client::of<Prepared>().pictures = *read;
                                ready();
                                // Drops pictures that the callback didn't use, so they don't stay
                                // in memory. A later load() reads them again.
                                Client::of<Prepared>() = {};
                            });
}

void followStage(Node& node) {
    auto fit = [&node] {
        const Viewport& place = Display::game().viewport();
        node.setPosition(place.x, place.y);
        node.setScale(place.scale);
    };
    // Placed at once, so the form doesn't stand in the wrong place until its first frame event.
    fit();
    node.onFrame().add(&node, "stage", fit);
}

void NativeForm::show() {
    Stage& stage = Display::native().stage();
    // Forms other than "alert" go below the alert if one is on the stage, so a message stays in
    // front of them.
    stage.insertBelow(this, name == "alert" ? nullptr : stage.find("alert"));
}

// Expects frames in a fixed order: 1 at rest, 2 under the pointer, 3 pressed.
void looksPressed(FrameClip& clip) {
    clip.handCursor = true;
    clip.down.add(&clip, "pressed", [&clip] { clip.show(3); });
    // A pointer that returns with the button still held shows the pressed frame again, not the
    // hovered one.
    clip.over.add(&clip, "over", [&clip] { clip.show(clip.pressed() ? 3 : 2); });
    clip.out.add(&clip, "released", [&clip] { clip.show(1); });
    clip.up.add(&clip, "released", [&clip] { clip.show(1); });
}

}  // namespace solvane
