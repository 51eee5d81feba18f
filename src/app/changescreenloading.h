// The picture that covers the game while a screen loads or waits for a server: a tip, a scene and the share that is
// done.
#pragma once
#include "game/shell/hooks.h"
#include "platform/display/node.h"
#include "platform/text/textbox.h"
#include "platform/tween/pictureanimation.h"

namespace solvane {

class ChangeScreenLoading : public Group {
  public:
    ChangeScreenLoading();
    void setRatio(double ratio);  // 0 … 1

  private:
    void fit();  // over all that is seen of the stage

    Ref<Picture> background_, caption_, scene_;
    Ref<PictureAnimation> dots_;
    Ref<TextBox> tip_, percent_;
};

// Shows one at a time, on the front layer.
class ScreenOverlay : public LoadingOverlay {
  public:
    void showLoading() override;
    void showLoadingRatio(double ratio) override;
    void hiddenLoading() override;
    bool isShow() override { return static_cast<bool>(shown_); }

  private:
    Ref<ChangeScreenLoading> shown_;
};

}  // namespace solvane
