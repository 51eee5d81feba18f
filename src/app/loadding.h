// The picture and the line of text that the player sees until the game's own display takes over.
#pragma once
#include <string>

#include "platform/display/node.h"
#include "platform/text/textbox.h"

namespace solvane {

// Lies on the native display in the stage's rectangle, below all else.
class Loadding : public Group {
  public:
    Loadding();
    void show();
    void setStateText(const std::string& text);
    // Also the first background of the game's display.
    const Ref<Texture>& picture() const { return background_->texture(); }

  private:
    Picture* background_;
    Quad* band_;
    TextBox* text_;
};

// A picture of the package's native/ folder; the empty texture when it is damaged.
Ref<Texture> nativePicture(const std::string& name);

}  // namespace solvane
