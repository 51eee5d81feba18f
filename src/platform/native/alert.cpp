/*
 * Puts up a form with one or two buttons that close it. The packaged form is used if its buttons
 * are usable; otherwise its children give way to a plain drawing with the same names, because the
 * later steps find title, message and buttons by name. The form's own name is what alertIsUp looks
 * for on the stage.
 */
#include "platform/native/alert.h"

#include "platform/display/display.h"
#include "platform/kit/frameclip.h"
#include "platform/native/form.h"
#include "platform/text/textbox.h"

namespace solvane {
namespace {

constexpr Colour ink = 0x381C0A, green = 0x1B5A2A, red = 0x6E1236;

// What the package's form looks like, roughly: an alert must also tell of a package that is broken.
void drawPlainly(NativeForm& form) {
    // The face is inset by 4 on each side, so the ink behind it remains as a border: 240 × 80
    // leaves a face of 232 × 72. In the third frame the face has alpha 0.8, and the ink shining
    // through darkens it.
    auto box = [&form](const char* name, double x, double y, double w, double h, Colour colour) {
        auto clip = make<FrameClip>();
        for (double light : {1.0, 1.0, 0.8}) {
            auto frame = make<Group>();
            frame->add(make<Quad>(w, h, ink));
            Ref<Quad> face = make<Quad>(w - 8, h - 8, colour);
            face->setPosition(4, 4);
            face->setAlpha(light);
            frame->add(face);
            clip->addFrame(frame);
        }
        clip->name = name;
        clip->setPosition(x, y);
        form.add(clip);
    };
    auto text = [&form](const char* name, double x, double y, double w, double h, double size) {
        auto words = make<TextBox>(w, h, "", size, ink);
        words->name = name;
        words->setPosition(x, y);
        words->setFit(TextFit::shrink);
        words->setTouchable(false);
        form.add(words);
    };
    box("picture", 362, 176, 640, 400, 0xFDD598);
    text("title", 450, 184, 464, 56, 32);
    text("message", 400, 270, 564, 180, 26);
    box("no", 428, 462, 240, 80, 0xE8486A);
    box("yes", 696, 462, 240, 80, 0x5FB946);
    // Lies across the gap between the other two and overlaps both, so showAlert must remove either
    // this one or the pair.
    box("sure", 562, 462, 240, 80, 0x5FB946);
}

// One without its picture is a single point, which no finger finds.
bool hasButtons(const NativeForm& form) {
    // All three must be there, though an alert uses two at most, so this has to run before the
    // unused ones are disposed.
    for (const char* name : {"sure", "yes", "no"}) {
        const auto* clip = form.find<FrameClip>(name);
        if (!clip || !(clip->width() > 1)) return false;
    }
    return true;
}

void arm(NativeForm& form, const char* place, const AlertButton& button) {
    auto* clip = form.find<FrameClip>(place);
    if (!clip) return;
    const bool isRed = std::string_view(place) == "no";
    Rect face = clip->ownBounds();
    auto label = make<TextBox>(face.width - 24, face.height - 8, button.name, 30);
    label->setPosition(12, 0);
    label->setBold(true);
    label->setOutline(isRed ? red : green, 3);
    label->setFit(TextFit::shrink);
    label->setTouchable(false);
    clip->add(label);
    looksPressed(*clip);
    // The action is copied because the button is a parameter of showAlert and gone once that
    // returns. The check for a disposed form lets only the first click act.
    clip->click.add(&form, [&form, action = button.action] {
        if (form.disposed()) return;
        form.dispose();
        action();
    });
}

}  // namespace

void showAlert(const std::string& title, const std::string& message, AlertButton first, AlertButton second) {
    Ref<NativeForm> form = NativeForm::load("alert");
    if (!hasButtons(*form)) {
        form->disposeChildren();
        drawPlainly(*form);
    }
    const bool two = !second.name.empty();
    for (const char* unused : two ? std::vector{"sure"} : std::vector{"yes", "no"}) {
        if (Node* node = form->find(unused)) node->dispose();
    }
    if (auto* box = form->find<TextBox>("title")) box->setText(title);
    if (auto* box = form->find<TextBox>("message")) box->setText(message);
    arm(*form, two ? "yes" : "sure", first);
    if (two) arm(*form, "no", second);

    // Dims the window to its edges and keeps touches from what lies below.
    auto shade = make<Quad>(1e5, 1e5, 0);
    shade->setPosition(-5e4, -5e4);
    shade->setAlpha(0.45);
    // Index 0 puts it beneath the buttons; above them it would take their touches.
    form->insert(shade.get(), 0);
    form->name = "alert";
    form->show();
    Display::native().covered(*form);
}

bool alertIsUp() { return Display::native().stage().find("alert") != nullptr; }

}  // namespace solvane
