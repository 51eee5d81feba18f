#include "platform/native/form.h"

#include <nlohmann/json.hpp>

#include "platform/assets/atlas.h"
#include "platform/base/log.h"
#include "platform/base/value.h"
#include "platform/client.h"
#include "platform/display/display.h"
#include "platform/files/files.h"
#include "platform/kit/frameclip.h"
#include "platform/kit/textinput.h"
#include "platform/text/textbox.h"

namespace solvane {
namespace {

// What forms.json and its atlas hold; read with the first form and kept until it is let go.
struct Forms {
    void read() {
        if (!items.is_null()) return;
        Files& files = Files::instance();
        items = parseJson(files.read("package:native/forms.json").value_or("")).value_or(Value());
        Ref<XmlDocument> document = XmlDocument::parse(files.read("package:native/forms.xml").value_or(""));
        PixelBitmap page = PixelBitmap::decode(files.read("package:native/forms.png").value_or(""));
        if (items.is_null()) logLine(LogLevel::error, "native", "could not read native/forms.json");
        if (!document) logLine(LogLevel::error, "native", "could not read native/forms.xml");
        if (page.empty()) logLine(LogLevel::error, "native", "could not read native/forms.png");
        if (!document || page.empty()) return;
        if (auto pictures = readAtlas(*document, page.width(), page.height(), "forms")) {
            atlas = make<TextureAtlas>("forms", Texture::fromBitmap(page), std::move(*pictures), 1);
        }
    }
    Value items;
    Ref<TextureAtlas> atlas;
};

Colour colourOf(const std::string& text) {  // "#RGB" or "#RRGGBB"
    auto number = static_cast<Colour>(std::strtoul(text.c_str() + !text.empty(), nullptr, 16));
    if (text.size() != 4) return number;
    return (number >> 8) * 0x110000 + (number >> 4 & 15) * 0x1100 + (number & 15) * 0x11;
}

void style(TextBox& box, const Value& item) {
    box.setColour(colourOf(asText(member(item, "colour"))));
    box.setBold(truthy(member(item, "bold")));
    if (std::string glow = asText(member(item, "glow")); !glow.empty()) {
        box.setOutline(colourOf(glow), asReal(member(item, "glowSize")));
    }
}

Ref<Node> makeItem(const Value& item, Forms& forms);

void fill(Group& group, const Value& items, Forms& forms) {
    if (!items.is_array()) return;
    for (const Value& item : items) {
        Ref<Node> node = makeItem(item, forms);
        node->name = asText(member(item, "name"));
        node->setPosition(asReal(member(item, "x")), asReal(member(item, "y")));
        group.add(node);
    }
}

Ref<Node> makeItem(const Value& item, Forms& forms) {
    if (const Value& frames = member(item, "frames"); frames.is_array()) {
        auto clip = make<FrameClip>();
        for (const Value& frame : frames) {
            clip->addFrame(make<Picture>(forms.atlas ? forms.atlas->texture(asText(frame)) : nullptr));
        }
        return clip;
    }
    const double width = asReal(member(item, "w")), height = asReal(member(item, "h"));
    const double size = asReal(member(item, "size"));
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
    fill(*group, member(item, "children"), forms);
    return group;
}

}  // namespace

NativeForm::NativeForm() {
    onFrame().add(this, &NativeForm::fit);
    fit();
}

Ref<NativeForm> NativeForm::load(std::string_view name) {
    auto form = make<NativeForm>();
    auto& forms = Client::of<Forms>();
    forms.read();
    fill(*form, member(forms.items, name), forms);
    if (form->count() == 0) logLine(LogLevel::error, "native", "no form " + std::string(name));
    return form;
}

void NativeForm::letGo() { Client::of<Forms>() = {}; }

void NativeForm::fit() {
    const Viewport& place = Display::game().viewport();
    if (x() == place.x && y() == place.y && scaleX() == place.scale) return;
    setPosition(place.x, place.y);
    setScale(place.scale);
}

void NativeForm::show() {
    fit();
    Stage& stage = Display::native().stage();
    stage.insertBelow(this, name == "alert" ? nullptr : stage.find("alert"));
}

void looksPressed(FrameClip& clip) {
    clip.handCursor = true;
    clip.down.add(&clip, "pressed", [&clip] { clip.show(3); });
    clip.over.add(&clip, "over", [&clip] { clip.show(clip.pressed() ? 3 : 2); });
    clip.out.add(&clip, "released", [&clip] { clip.show(1); });
    clip.up.add(&clip, "released", [&clip] { clip.show(1); });
}

}  // namespace solvane
