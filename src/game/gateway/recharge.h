// Where players get paid coins.
#pragma once

namespace solvane {

// Opens what this edition sells coins with: its dialog on the game's stage, or the publisher's own screen.
void openRecharge();

}  // namespace solvane
