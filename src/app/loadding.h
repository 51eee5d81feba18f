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
    const Ref<Texture>& picture() const { return picture_; }  // also the first background of the game's display

  private:
    void fit();

    Ref<Texture> picture_;
    Ref<Picture> background_;
    Ref<Quad> band_;
    Ref<TextBox> text_;
};

// A picture of the package's native/ folder; the empty texture when it is damaged.
Ref<Texture> nativePicture(const std::string& name);
// Where the stage lies in the window, in its pixels.
Rect viewportRect();
void fillViewport(Node& node);  // of the native display

}  // namespace solvane
