// What can be done with a player of a rank list: a pop-up at the last touch. It ends with its action, or with a touch
// beside it.
#pragma once
#include "game/social/friends/playeractions.h"
#include "game/ui/waiting.h"

namespace solvane {

class FriendPickerGroup : public Group {
  public:
    FriendPickerGroup();
    void show(std::uint32_t uid);  // after it was added to a screen

  private:
    void act(PlayerActions::Action action);
    void talk(const Value& status);

    Ref<PlayerActions> actions_ = make<PlayerActions>();
    Waiting waiting_{"netSafetyError"};
    std::uint32_t uid_ = 0;
};

}  // namespace solvane
