// The base of screens whose look is a layout.
#pragma once
#include "game/ui/parts.h"
#include "platform/kit/navigator.h"

namespace solvane {

class UIExportScreen : public Screen, public Parts {
  protected:
    UIExportScreen() : Parts(make<Group>()) { add(&content()); }
};

}  // namespace solvane
