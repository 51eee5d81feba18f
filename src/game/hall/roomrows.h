// Rows of the lobby's lists.
#pragma once
#include "game/net/messages/rooms.h"
#include "game/ui/buttons.h"
#include "game/ui/rows.h"

namespace solvane {

// A room (BtRoomData). Its button sends "joinBattleRoom" with it over the game's bus.
using BtRoomData = fromBattle::RoomList::Row;

class BtRoomItemListRender : public LayoutListItemRender {
  protected:
    void initialize() override;
    void commitData() override;
    void selectDraw() override;

  private:
    Ref<FashionButton> join_, ground_;
};

// A kind of rooms (std::string), to choose which of them are listed.
class BtRoomModeItemRender : public ListItemRenderer {
  protected:
    void initialize() override;
    void commitData() override;
    void selectDraw() override;

  private:
    Ref<TextBox> text_;
};

}  // namespace solvane
