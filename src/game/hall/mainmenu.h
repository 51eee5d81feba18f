// The menu bar over most screens. There is one; each screen that wants it takes it along.
#pragma once

namespace solvane {

// A screen with the menu bar.
class IMainMenu {
  public:
    virtual ~IMainMenu() = default;
    virtual void exit() {}  // the bar's return button, or the player's wish to change the account
};

}  // namespace solvane
