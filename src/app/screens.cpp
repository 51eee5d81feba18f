#include "app/screens.h"

#include "platform/kit/navigator.h"

namespace solvane {

void registerScreens(Navigator& navigator) { (void)navigator; }

}  // namespace solvane
