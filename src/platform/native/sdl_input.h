// What SDL2 hears of the system: fingers, mouse, keys, typed text and the life of the window.
#pragma once

namespace solvane {

void prepareSystemInput();  // before the window opens
void joinSystemInput();     // from now on the current client's loop polls the system

}  // namespace solvane
