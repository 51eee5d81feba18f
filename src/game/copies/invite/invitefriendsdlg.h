// Who is online, to be invited into the room that the player is in. Invitations only lead into battle rooms: elsewhere
// the players can be spoken to, looked at and befriended, but their buttons are grey, and say how a friend finds the
// room.
#pragma once
#include "game/data/friendslist.h"
#include "game/ui/buttons.h"
#include "game/ui/popup.h"
#include "game/ui/rows.h"
#include "game/ui/screenfiles.h"
#include "platform/loop.h"

namespace solvane {

class InviteFriendsDlg : public PopUp, public Parts {
  public:
    static void show(Node& room);  // ends with that screen at the latest
    InviteFriendsDlg();

  protected:
    void opened() override { list_->setVisible(true); }
    void leaving() override;

  private:
    void build();
    void addList();
    void addMenu();
    void askForPlayers();
    void showPlayers();
    void tick();
    void touched(const Touch& touch);
    void picked(const FriendData& player);
    void countInvitation();
    void showCount();

    FriendsList::Players players_;
    FriendData chosen_;  // for the menu
    PlacedList* list_ = nullptr;
    Ref<PickerButtonsInUIExport> menu_;
    bool offersMenu_ = true;  // the running touch may open it
    Timer timer_;
    int seconds_ = 0;  // until the list may be asked for again
    int invited_ = 0;  // of this list
    ScreenFiles files_;
};

// A player (FriendData). Raises a bubbling "invited" when an invitation has gone out.
class InviteFriendItemRender : public LayoutListItemRender {
  protected:
    void initialize() override;
    void commitData() override;

  private:
    void invite();
    Ref<FashionButton> button_;
};

}  // namespace solvane
