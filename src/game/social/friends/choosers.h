// Ways to let the player pick a friend.
#pragma once
#include "game/social/friends/playerlist.h"
#include "game/ui/screenfiles.h"
#include "game/ui/views.h"

namespace solvane {

// The chat's: opened by adding it; ends with a pick or its close button.
class ChatFriendDlg : public UIExportSprite {
  public:
    ChatFriendDlg();
    Signal<const std::string&, std::uint32_t> friendSignal;  // name and id
    void dispose() override;

  private:
    void build();
    ScreenFiles files_;
};

// The proposal's, with the friends who have no partner, of any sex: made once, shown many times, disposed by its owner.
class SelectFriendView : public Group {
  public:
    SelectFriendView();

    void show();  // on top of the stage, in its middle; asks for the friends anew
    void hide();  // as a choice, a touch beside it and a change of the screen do
    Signal<const FriendData&> signal;
    Signal<> closed;  // also without a choice; before `signal`

  private:
    Ref<PlayerList> players_;
};

// The box for the picked friend's name looks like an input: a tap on it is one on the button beside it.
void tapAs(Node* button, Node* name);

}  // namespace solvane
