// One or more lines that the player types.
#pragma once
#include <string>

#include "platform/kit/control.h"
#include "platform/kit/keyboard.h"

namespace solvane {

class TextBox;

class TextInput : public Control {
  public:
    // Raised on the input.
    static constexpr std::string_view focusIn = "focusIn", focusOut = "focusOut", enter = "enter";  // and Event::change

    TextInput(double width, double height);
    ~TextInput() override;

    // Without the word that an input method still composes. It counts as soon as the input is left.
    const std::string& text() const { return text_; }
    // Takes the text as it is, whatever the limits for typing say. Raises "change" when it differs.
    void setText(const std::string& text);

    // The look of the text; the prompt shares it, paler and never bold.
    TextBox& box() { return *box_; }
    void setPrompt(const std::string& prompt);  // seen while the input is empty and without focus

    // Limits for typing. Characters are Unicode characters.
    int maxChars = -1;                // −1: none
    std::string allowed;              // single characters and ranges, such as "0-9a-f"; "" allows all
    void setEditable(bool editable);  // off: shows its text, takes no focus
    bool editable() const { return editable_; }
    // Wraps at the width, and Enter breaks the line. Off: one line, which moves along with the caret.
    void setMultiline(bool on);

    // At most one input of a client has the focus; one that is on no stage yet gets it there. A touch anywhere else
    // takes it away before its target hears of it.
    void focus();
    void blur();
    bool focused() const { return focused_; }

    void dispose() override;

  protected:
    void update() override;
    void onStageChanged(bool on) override;

  private:
    void touched(TouchEvent& event);
    void touchedAnywhere(const Touch& touch);
    void typed(const std::string& text);
    void composing(const std::string& text);
    void keepWord();
    void pressed(EditKey key);
    int caretAfter(EditKey key) const;
    void putCaret(int at);
    void insert(std::string_view typed);
    void erase(int character);
    void change(std::u32string_view text, int caret);
    void letGo();  // the focus, without a word
    void openKeyboard() const;
    void showPrompt();
    void placeLine(double caret);
    void blink();

    std::string text_, composing_, prompt_;
    Ref<TextBox> box_, promptBox_;
    Ref<Quad> caretMark_;
    int caret_ = 0;   // characters before it
    int frames_ = 0;  // since the caret last moved
    bool focused_ = false, wantsFocus_ = false, editable_ = true, multiline_ = false;
};

}  // namespace solvane
