// The base of screens whose look is a layout.
#pragma once
#include "game/ui/parts.h"
#include "game/ui/screenfiles.h"
#include "platform/kit/navigator.h"

namespace solvane {

class UIExportScreen : public Screen, public Parts {
  public:
    void dispose() override {
        files_.dispose();  // the next screen, which is built before this one has gone, may want the same
        Screen::dispose();
    }

  protected:
    UIExportScreen() : Parts(make<Group>()) { add(&content()); }

    ScreenFiles files_;
};

}  // namespace solvane
