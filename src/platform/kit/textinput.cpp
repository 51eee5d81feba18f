#include "platform/kit/textinput.h"

#include <algorithm>

#include "platform/base/text.h"
#include "platform/client.h"
#include "platform/display/display.h"
#include "platform/kit/scrollbox.h"
#include "platform/kit/theme.h"
#include "platform/native/app.h"
#include "platform/text/textbox.h"

namespace solvane {

namespace {
constexpr int blinkFrames = 15;
constexpr double caretWidth = 2;

struct Focus {
    TextInput* input = nullptr;  // that has it
    // The unfinished word at which an input was left. Some input methods hand it over all the same, at once or as soon
    // as the next input has the focus, and in pieces if it's long. What comes after a key was typed by the player.
    std::string kept;
};

bool isAllowed(char32_t character, std::u32string_view allowed) {
    if (allowed.empty()) return true;
    for (std::size_t i = 0; i < allowed.size(); ++i) {
        if (i + 2 < allowed.size() && allowed[i + 1] == U'-') {
            if (character >= allowed[i] && character <= allowed[i + 2]) return true;
            i += 2;
        } else if (character == allowed[i]) {
            return true;
        }
    }
    return false;
}
}  // namespace

TextInput::TextInput(double width, double height) {
    box_ = make<TextBox>(width, height, "", theme.textSize, theme.text);
    promptBox_ = make<TextBox>(width, height, "", theme.textSize);
    promptBox_->setAlpha(theme.promptAlpha);
    caretMark_ = make<Quad>(caretWidth, theme.textSize);
    for (TextBox* text : {box_.get(), promptBox_.get()}) {
        text->setFont(theme.font);
        text->setAlign(HAlign::left);
        add(text);
    }
    box_->setFit(TextBox::Fit::hug);
    box_->setTyped(true);
    promptBox_->setFit(TextBox::Fit::shrink);
    caretMark_->setVisible(false);
    add(caretMark_);
    setSize(width, height);
    onTouch().add(this, &TextInput::touched);
}

TextInput::~TextInput() { letGo(); }

void TextInput::dispose() {
    letGo();
    Control::dispose();
}

void TextInput::onStageChanged(bool on) {
    Control::onStageChanged(on);
    if (on || !focused_) return;
    letGo();
    keepWord();
}

void TextInput::setText(const std::string& text) {
    composing_.clear();
    change(characters(text), countCharacters(text));
}

void TextInput::setPrompt(const std::string& prompt) {
    prompt_ = prompt;
    mark(dataChanged);
}

void TextInput::setEditable(bool editable) {
    editable_ = editable;
    if (!editable) blur();
}

void TextInput::setMultiline(bool on) {
    multiline_ = on;
    box_->setFit(on ? TextBox::Fit::grow : TextBox::Fit::hug);
    box_->setAlign(box_->alignH(), on ? VAlign::top : VAlign::center);
    mark(sizeChanged);
}

// ---- focus

void TextInput::focus() {
    if (focused_ || !editable_ || disposed()) return;
    if (!stage()) {
        wantsFocus_ = true;
        return;
    }
    wantsFocus_ = false;
    Focus& focus = Client::of<Focus>();
    if (focus.input) focus.input->blur();
    focus.input = this;
    focused_ = true;
    Display::game().touchBegan.add(this, &TextInput::touchedAnywhere);
    Display::native().touchBegan.add(this, &TextInput::touchedAnywhere);
    Keyboard& keyboard = Keyboard::instance();
    keyboard.typed.add(this, &TextInput::typed);
    keyboard.composing.add(this, &TextInput::composing);
    keyboard.pressed.add(this, &TextInput::pressed);
    NativeApp::instance().deactivated.add(this, &TextInput::keepWord);
    NativeApp::instance().keyDown.add(this, [](const KeyPress& key) {
        if (key.code != 0) Client::of<Focus>().kept.clear();  // Shift alone types nothing
    });
    onFrame().add(this, &TextInput::blink);
    openKeyboard();
    frames_ = 0;
    mark(dataChanged);
    raise(focusIn);
}

void TextInput::openKeyboard() const {
    Rect field = bounds(stage());
    Viewport view = stage()->display ? stage()->display->viewport() : Viewport();
    Keyboard::instance().open({view.x + field.x * view.scale, view.y + field.y * view.scale, field.width * view.scale,
                               field.height * view.scale});
}

void TextInput::blur() {
    wantsFocus_ = false;
    if (!focused_) return;
    letGo();
    keepWord();
    raise(focusOut);
}

void TextInput::letGo() {
    if (!focused_) return;
    focused_ = false;
    Client::of<Focus>().input = nullptr;
    Display::game().touchBegan.remove(this, &TextInput::touchedAnywhere);
    Display::native().touchBegan.remove(this, &TextInput::touchedAnywhere);
    Keyboard& keyboard = Keyboard::instance();
    keyboard.typed.removeAll(this);
    keyboard.composing.removeAll(this);
    keyboard.pressed.removeAll(this);
    NativeApp::instance().deactivated.removeAll(this);
    NativeApp::instance().keyDown.removeAll(this);
    keyboard.close();
    onFrame().remove(this, &TextInput::blink);
}

void TextInput::touchedAnywhere(const Touch& touch) {
    if (!touch.isOn(*this)) blur();
}

void TextInput::touched(TouchEvent& event) {
    const Touch* touch = event.find(*this, TouchPhase::ended);
    if (!touch || !editable_ || ScrollBox::takes(touch->id, *this) || !touch->reaches(*this)) return;
    if (!composing_.empty()) blur();      // or else the input method would go on with its word at the new place
    focused_ ? openKeyboard() : focus();  // the player may have put it away
    putCaret(box_->characterAt(touch->in(*box_)));
}

// ---- typing

void TextInput::typed(const std::string& text) {
    std::string& kept = Client::of<Focus>().kept;
    if (kept.starts_with(text)) return void(kept.erase(0, text.size()));
    kept.clear();
    composing_.clear();
    insert(text);
}

void TextInput::composing(const std::string& text) {
    if (!text.empty()) Client::of<Focus>().kept.clear();
    composing_ = text;
    frames_ = 0;
    mark(dataChanged);
}

// What the player has read counts, also without a blank or an enter.
void TextInput::keepWord() {
    Client::of<Focus>().kept = composing_;
    insert(std::exchange(composing_, {}));
}

void TextInput::insert(std::string_view typed) {
    std::u32string text = characters(text_), fresh, limits = characters(allowed);
    for (char32_t character : characters(typed)) {
        bool lineEnd = character == U'\n' || character == U'\r';
        if (lineEnd ? multiline_ : isAllowed(character, limits)) fresh += lineEnd ? U'\n' : character;
    }
    if (maxChars >= 0) {
        auto room = std::max<std::ptrdiff_t>(0, maxChars - static_cast<std::ptrdiff_t>(text.size()));
        fresh.resize(std::min(fresh.size(), static_cast<std::size_t>(room)));
    }
    text.insert(static_cast<std::size_t>(caret_), fresh);
    change(std::move(text), caret_ + static_cast<int>(fresh.size()));
}

void TextInput::erase(int first) {
    std::u32string text = characters(text_);
    if (first < 0 || first >= static_cast<int>(text.size())) return;
    text.erase(static_cast<std::size_t>(first), 1);
    change(std::move(text), first);
}

void TextInput::change(std::u32string_view text, int caret) {
    std::string now = utf8(text);
    caret_ = caret;
    frames_ = 0;
    mark(dataChanged);
    if (now == text_) return;
    text_ = std::move(now);
    raise(Event::change);
}

void TextInput::pressed(EditKey key) {
    if (!composing_.empty()) return;  // these keys belong to the input method
    if (key == EditKey::backspace) return erase(caret_ - 1);
    if (key == EditKey::remove) return erase(caret_);
    if (key == EditKey::enter && multiline_) return insert("\n");
    if (key == EditKey::enter) return raise(enter);
    putCaret(caretAfter(key));
}

// The box may still show a longer text.
void TextInput::putCaret(int at) {
    caret_ = std::min(at, countCharacters(text_));
    frames_ = 0;
    mark(dataChanged);
}

int TextInput::caretAfter(EditKey key) const {
    int last = countCharacters(text_);
    if (key == EditKey::left) return std::max(0, caret_ - 1);
    if (key == EditKey::right) return std::min(last, caret_ + 1);
    if (key == EditKey::home) return 0;
    if (key == EditKey::end) return last;
    if (!multiline_) return caret_;
    Rect at = box_->caret(caret_);  // up or down a line
    return box_->characterAt({at.x, at.y + at.height * (key == EditKey::up ? -0.5 : 1.5)});
}

// ---- drawing

void TextInput::update() {
    if (wantsFocus_) focus();
    Rect own = ownBounds();
    setClip(own);
    std::u32string shown = characters(text_);
    caret_ = std::min(caret_, static_cast<int>(shown.size()));
    shown.insert(static_cast<std::size_t>(caret_), characters(composing_));
    box_->setText(utf8(shown));
    showPrompt();

    if (multiline_) box_->setWidth(own.width);
    Rect caret = box_->caret(caret_ + countCharacters(composing_));
    if (multiline_) {  // lines that are more than it shows move along with the caret
        const double y = std::max(box_->y(), std::min(0.0, own.height - box_->height()));
        box_->setY(std::max(std::min(y, own.height - caret.bottom()), -caret.y));
    } else {
        placeLine(focused_ ? caret.x : 0);
    }
    caretMark_->setColour(box_->colour());
    caretMark_->setSize(caretWidth, caret.height);
    caretMark_->setPosition(std::min(box_->x() + caret.x, own.width - caretWidth), box_->y() + caret.y);
    blink();
}

void TextInput::showPrompt() {
    promptBox_->setVisible(text_.empty() && composing_.empty() && !focused_);
    if (!promptBox_->visible()) return;
    Rect own = ownBounds();
    promptBox_->setWidth(own.width);
    promptBox_->setHeight(own.height);
    promptBox_->setFont(box_->font());
    promptBox_->setColour(box_->colour());
    promptBox_->setSize(box_->size());
    promptBox_->setAlign(box_->alignH(), box_->alignV());
    promptBox_->setText(prompt_);
}

// A line that is longer than the input moves along with its caret; one that nobody types into shows its beginning.
void TextInput::placeLine(double caret) {
    Rect own = ownBounds();
    double free = own.width - box_->width(), x = 0;
    if (free < caretWidth) {
        x = std::clamp(box_->x(), free - caretWidth, 0.0);
        x = std::clamp(x, -caret, own.width - caretWidth - caret);
    } else if (box_->alignH() != HAlign::left) {
        x = box_->alignH() == HAlign::center ? free / 2 : free - caretWidth;
    }
    double room = own.height - box_->height();
    double y = box_->alignV() == VAlign::top ? 0 : box_->alignV() == VAlign::center ? room / 2 : room;
    box_->setPosition(x, y);
}

void TextInput::blink() { caretMark_->setVisible(focused_ && frames_++ / blinkFrames % 2 == 0); }

}  // namespace solvane
