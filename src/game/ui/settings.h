// The settings dialog with the help and feedback that it leads to.
#pragma once
#include <string>

#include "game/ui/hooks.h"
#include "game/ui/popup.h"
#include "platform/kit/scrollbox.h"
#include "platform/kit/textinput.h"

namespace solvane {

class GameConfigDlg : public PopUp {
  public:
    // In a fight it offers to leave it, elsewhere to send feedback.
    explicit GameConfigDlg(bool inGame = false);

    // Raised with "ENDLESSTOWERWORLD" when the player leaves the tower, which then ends the fight itself.
    static Signal<const std::string&>& exitSignal();

  private:
    void addSwitches();
    void addEditionButtons();
    void leaveFight();
};

class HelpDlg : public PopUp {
  public:
    HelpDlg();                                  // the general help
    static void show(const std::string& text);  // opens one with this text
    void setText(const std::string& text) { text_->setText(text); }

  private:
    void opened() override { text_->setVisible(true); }
    void leaving() override { text_->setText(""); }
    ScrollText* text_;
};

class SuggestionDlg : public PopUp {
  public:
    SuggestionDlg();

  private:
    void addLabels(double submitY);
    void submit();
    void answered(const Value& reply);
    void sendMail();
    TextInput* input_;
    Button* submit_;
};

}  // namespace solvane
