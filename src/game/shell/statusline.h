// One line in the middle of the screen, for what happens before the game's own texts and pictures are there.
#pragma once
#include <string>

#include "platform/base/ref.h"

namespace solvane {

class TextBox;

class StatusLine {
  public:
    StatusLine();
    ~StatusLine();
    void show(const std::string& text);  // "" takes it away

  private:
    Ref<TextBox> line_;
};

}  // namespace solvane
