// The table of screens: which class shows an id, and where its events lead.
#pragma once

namespace solvane {

class Navigator;

void registerScreens(Navigator& navigator);

}  // namespace solvane
