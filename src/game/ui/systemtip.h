// The one modal question: yes or no, with a countdown that answers no if it is asked for.
#pragma once
#include <string>

#include "game/ui/dlgmark.h"
#include "platform/loop.h"
#include "platform/text/textbox.h"

namespace solvane {

class SystemTip : public Group {
  public:
    static SystemTip& instance();
    SystemTip();

    // Replaces a question that is still up, whose callbacks are dropped. Either answer closes it before its callback,
    // which may ask a further question. It also goes when the callbacks' owner does.
    void showSystemAlert(const std::string& text, Callback<> yes = {}, Callback<> no = {}, bool autoHide = false);
    // Takes the question away without an answer. A running countdown goes on and answers no at its end.
    void hide();
    void reset();  // the same, and ends the countdown

    int countTime = 10;  // seconds of the countdown
    const std::string& text() const { return text_->text(); }
    bool isUp() const { return parent() != nullptr; }

  private:
    void answer(Callback<>& callback);

    Ref<DlgMark> mark_;
    Ref<TextBox> text_;
    Callback<> yes_, no_;
    bool hasAsker_ = false;
    Timer timer_;
};

}  // namespace solvane
