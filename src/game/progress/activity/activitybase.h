// The base of dialogs that bring their own pictures: they fade in above every screen when those have been fetched, and
// give them up when they close. A touch beside them does nothing; another screen ends them.
#pragma once
#include <string>

#include "game/ui/screenfiles.h"
#include "game/ui/views.h"

namespace solvane {

class ActivityBase : public UIExportSprite {
  public:
    void open();  // in the front layer

  protected:
    // `layoutInfoName` is that of the layout data and of their atlas in OTHER.
    ActivityBase(std::string layoutInfoName, std::string layoutName);
    virtual void init() = 0;  // gives life to the layout, which has just been built

  private:
    void show();
    void onClose();

    std::string _layoutInfoName, _layoutName, openedOver_;  // the screen
    ScreenFiles files_;
};

}  // namespace solvane
