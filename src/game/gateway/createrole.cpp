/*
 * Runs the form for a new player's name and sex. init() loads it and ties its controls to the
 * methods here, so it comes before show(), setSex() and setName(). Enter and the enter button both
 * lead through confirm() to judgeInputString(), which puts the final name into the input and then
 * raises confirmSignal; listeners fetch it with getName().
 */
#include "game/gateway/createrole.h"

#include "game/shell/constants.h"
#include "game/shell/hooks.h"
#include "game/shell/textfilters.h"
#include "game/ui/buttons.h"
#include "platform/base/text.h"
#include "platform/kit/frameclip.h"
#include "platform/kit/textinput.h"
#include "platform/text/textbox.h"

namespace solvane {
namespace {

constexpr int chosen = 2, notChosen = 3;  // frames of the two ants

// Names that platforms give may hold the player's own one in marks: 盟主“小明” is 小明.
std::string_view ownPart(std::string_view name) {
    constexpr std::string_view open = "“", close = "”";
    const std::size_t from = name.find(open);
    if (from == std::string_view::npos) return name;
    // Sizes and offsets are in bytes, and each mark takes several in UTF-8, so the part begins
    // after the whole opening mark.
    const std::size_t begin = from + open.size(), end = name.find(close, begin);
    // Without a closing mark, or with nothing between the two, the full name is used rather than
    // an empty one.
    return end == std::string_view::npos || end == begin ? name : name.substr(begin, end - begin);
}

}  // namespace

CreateRole::CreateRole() = default;
CreateRole::~CreateRole() { destroy(); }

void CreateRole::init() {
    form_ = NativeForm::load("role");
    if (auto* input = form_->find<TextInput>("roleName")) {
        input_ = input;
        input->box().setAlign(HAlign::center, VAlign::center);
        input->box().setColour(0xFFFFFF);
        input->box().setBold(true);
        input->maxChars = mostLetters;
        input->on(Event::change).add(this, &CreateRole::typed);
        input->on(TextInput::enter).add(this, &CreateRole::confirm);
    }
    for (int sex : {0, 1}) {
        auto* ant = form_->find<FrameClip>(sex == 0 ? "male" : "female");
        if (ant) ant->click.add(this, [this, sex] { setSex(sex); });
    }
    makeName_ = button("makename", &CreateRole::randomName);
    enter_ = button("enterGame", &CreateRole::confirm);
}

Ref<MCButton> CreateRole::button(std::string_view name, void (CreateRole::*action)()) {
    auto* clip = form_->find<FrameClip>(name);
    if (!clip) return nullptr;
    auto button = make<MCButton>(Ref<FrameClip>(clip));
    button->setClick(this, action);
    return button;
}

void CreateRole::show() {
    if (form_) form_->show();
}

void CreateRole::hidden() {
    if (form_) form_->removeFromParent();
}

void CreateRole::refused() {
    show();
    toastByLang("create_repeat");
}

void CreateRole::destroy() {
    // Goes first, so that nothing the form does while it is disposed of can reach a listener.
    // input_ is cleared after dispose(), as typed() uses it unchecked.
    confirmSignal.removeAll();
    makeName_ = enter_ = nullptr;
    if (form_) form_->dispose();  // which may end a word in the input
    form_ = nullptr;
    input_ = nullptr;
}

void CreateRole::setSex(int sex) {
    // Kept even without a form, since randomName() and getSex() read it.
    sex_ = sex;
    if (!form_) return;
    if (auto* male = form_->find<FrameClip>("male")) male->show(sex == 0 ? chosen : notChosen);
    if (auto* female = form_->find<FrameClip>("female")) female->show(sex == 0 ? notChosen : chosen);
}

void CreateRole::setName(const std::string& name) {
    if (name.empty() || !input_) return;
    // Set before the text, so that typed(), if the new text raises a change, recognises the given
    // name and doesn't cut it.
    given_ = ownPart(name);
    input_->setText(given_);
}

std::string CreateRole::getName() const { return input_ ? input_->text() : ""; }

// Only what is typed is cut at once; a name that was given stays whole until it is confirmed.
void CreateRole::typed() {
    const std::string cut = firstUnits(input_->text(), mostLetters);
    if (input_->text() != given_ && input_->text() != cut) input_->setText(cut);  // which moves the caret to the end
}

void CreateRole::randomName() { setName(Constants::makeName(sex_)); }

void CreateRole::confirm() { judgeInputString(getName(), mostLetters); }

void CreateRole::judgeInputString(const std::string& text, int most) {
    const std::string name = Trim::trim(text);
    // Replaces the text without raising confirmSignal: the player sees the random name and has to
    // confirm again.
    if (name.empty()) return randomName();
    // A star in the filter's output counts as a banned word.
    if (DirtyWordFilter::getInstance().runFilter(name).find('*') != std::string::npos) {
        if (input_) input_->setText("");
        return;
    }
    // Trimmed again because the cut may end on a space: "abcde fgh" cut to 6 is "abcde ", which
    // becomes "abcde".
    if (input_) input_->setText(Trim::trim(firstUnits(name, most)));
    confirmSignal.dispatch();
}

}  // namespace solvane
