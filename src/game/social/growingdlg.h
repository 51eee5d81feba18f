// The base of windows that grow out of the middle of the stage and shrink back into it, over a mask that only blocks
// touches. Their content is laid out in stage points.
#pragma once
#include "game/ui/views.h"
#include "platform/tween/easing.h"

namespace solvane {

class GrowingDlg : public UIExportSprite {
  public:
    void onCloseHandle() override;  // shrinks, then closed()

  protected:
    struct Move {
        double seconds;
        Easing easing;
    };
    explicit GrowingDlg(Move in = {0.4, ease::inOut}, Move out = {0.2, ease::in});
    void grow();  // then opened()
    virtual void opened() {}
    virtual void closed() { dispose(); }

  private:
    Move in_, out_;
};

}  // namespace solvane
