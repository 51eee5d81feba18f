// What the friends dialog and the arena's pop-up share: the buttons for a chosen player, and the way to a profile.
#pragma once
#include "game/ui/buttons.h"
#include "platform/base/value.h"

namespace solvane {

// Hidden at first; hides when one of its buttons is tapped.
class PlayerActions : public PickerButtonsInUIExport {
  public:
    enum Action { CHAT, PLAYERDATA, ADD_FRIEND, DELETE_FRIEND };
    PlayerActions();

    // Shows what fits this player. Only a list of friends lets one part from them.
    void offer(std::uint32_t uid, bool mayDelete = false);
    Point extent() const;  // of what is offered
    Signal<Action> chosen;
};

// Whether this is a reply of Remoting::getMemStatus that tells of somebody; if not, the player is told.
bool checkStatus(const Value& reply);
// Opens the profile that such a reply describes; it ends when it is closed.
void showProfile(const Value& reply, Group& over);

}  // namespace solvane
