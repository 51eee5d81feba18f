// Puts the pictures and controls of this folder into every fight of the current client. Once, at its start.
#pragma once

namespace solvane {

void useBattleViews();

}  // namespace solvane
