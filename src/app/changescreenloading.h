// The picture that covers the game while a screen loads or waits for a server: a tip, a scene and the share that is
// done.
#pragma once
#include "platform/display/node.h"
#include "platform/text/textbox.h"
#include "platform/tween/pictureanimation.h"

namespace solvane {

class ChangeScreenLoading : public Group {
  public:
    ChangeScreenLoading();
    void setRatio(double ratio);  // 0 … 1

  private:
    Ref<PictureAnimation> dots_;
    Ref<TextBox> percent_;
};

}  // namespace solvane
