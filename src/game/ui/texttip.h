// Short messages that close themselves.
#pragma once
#include <string>

#include "platform/display/node.h"
#include "platform/text/textbox.h"

namespace solvane {

// The game's toast: one plate in the middle of the screen. A later message replaces an earlier one; while a sticky one
// is up all others are dropped.
//
//     TextTip::instance().showByLang("noWeapon");
class TextTip : public Group {
  public:
    static TextTip& instance();
    TextTip();

    // canOperating false: no touches while it is up; otherwise even its plate lets them pass. autoHidden false: stays
    // until hidden() is called (sticky).
    void show(const std::string& text, bool canOperating = true, bool autoHidden = true);
    void showByLang(std::string_view key);  // with the text of this key
    void hidden(double seconds = 2);        // fades out
    void reset();                           // gone at once, also a sticky one
    // While something covers the game nothing is shown but what is sticky. The last message comes afterwards.
    void setCovered(bool covered);

    const std::string& text() const { return text_->text(); }
    bool isUp() const { return parent() != nullptr; }
    bool isSticky() const { return !autoHidden_; }

  private:
    void fit();  // to its text and to what is seen of the stage

    Ref<Quad> band_, blocker_;
    Ref<NineSlice> frame_;  // around the text
    Ref<TextBox> text_;
    bool autoHidden_ = true, covered_ = false;
    std::string waiting_;  // "" = none
};

// A message on the native screens, for the time when the game's display doesn't run. Each has a plate of its own, which
// takes no touches and fades after so many seconds in which the app is active.
struct Tiptext {
    static void show(const std::string& text, double seconds = 1.5);
};

}  // namespace solvane
