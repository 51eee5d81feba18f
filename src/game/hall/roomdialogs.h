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
    int mode() const;  // 0 opponents are found by the server, 1 free (at first)
    int type() const;  // 0 one against one (at first), 1 two against two

  private:
    std::vector<Ref<FashionButton>> choices(const std::string& group, const std::vector<const char*>& names, int first);
    void create();
    std::vector<Ref<FashionButton>> modes_, types_;
    Ref<TextInput> password_;
    Waiting waiting_;  // until the room opens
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
