// The limit of play time for minors: a reminder, and the form in which a player proves to be an adult.
#pragma once
#include "game/ui/hooks.h"
#include "game/ui/popup.h"
#include "platform/kit/textinput.h"

namespace solvane {

// From the gateway's `info`, whose birthday is "year-month-day"; 0 when it names none. Only the year counts.
int birthYear(const Value& info);
bool isOfAge(int born);

class AntiAddictionTip : public PopUp {
  public:
    AntiAddictionTip();
    // What the reminder says after so many minutes of play: at 285, 290 and 295 it can be closed, from 300 on it can't.
    // At other minutes nothing happens. Shows it if it isn't up.
    void remind(int minutes);
    void onClose();  // takes it off the stage; it may be shown again

  private:
    void placeInMiddle();
    TextBox *beginning_, *hours_, *minutesLeft_, *ending_;
    Button *prove_, *close_;
};

class AntiAddictionDlg : public PopUp {
  public:
    // `reminder` closes with the form when the player proves to be an adult.
    explicit AntiAddictionDlg(Ref<AntiAddictionTip> reminder = nullptr);

  private:
    void commit();
    void answered(const Value& reply);
    void showError(std::string_view key);

    Ref<AntiAddictionTip> reminder_;
    TextInput *number_, *name_;
    TextBox* error_;
};

}  // namespace solvane
