// Puts the real things in place of the interfaces that the lower folders declare (hooks.h). The one place where folders
// that must not know each other meet.
#pragma once

namespace solvane {

void wireHooks();

}  // namespace solvane
