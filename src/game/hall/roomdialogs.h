// How players make a room of their own, and find one by its number.
#pragma once
#include "game/net/messages/rooms.h"
#include "game/ui/buttons.h"
#include "game/ui/views.h"
#include "game/ui/waiting.h"
#include "platform/kit/textinput.h"

namespace solvane {

// Asks the battle server for the room, which then opens by itself.
class CreateRoomDlg : public UIExportSprite {
  public:
    CreateRoomDlg();

  private:
    void create();
    Choice modes_;  // opponents are found by the server, or free
    Choice types_;  // one against one, or two against two
    Ref<TextInput> password_;
    Waiting waiting_{"noAnswer"};  // until the room opens
};

// Sends "searchBtRoom" over the game's bus with a RoomWish and stays open: it hears by itself how the search ends.
struct RoomWish {
    int room = 0;
    std::string password;
};

class SearchRoomDlg : public UIExportSprite {
  public:
    SearchRoomDlg();
    void askForRoom();              // the focus is where its number goes
    void askForPassword(int room);  // of this one

  private:
    void search();
    void failed(const fromBattle::FindRoomError& error);
    Ref<TextInput> room_, password_;
};

}  // namespace solvane
