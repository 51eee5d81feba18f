// "TEAMLIST": the rooms in which teams gather for the boss stage CopyList::currentCopyData. The copy server is
// connected, and stays so. Every way into a room only notes which one (copymodeoptions.h); the room itself asks to
// join. Leads back to the map of the stage's city.
#pragma once
#include "game/data/copylist.h"
#include "game/net/messages/teamroom.h"
#include "game/ui/request.h"
#include "game/ui/rows.h"
#include "game/ui/uiexportscreen.h"

namespace solvane {

using RoomData = fromCopy::RoomList::Row;

class TeamList : public UIExportScreen {
  public:
    static void enterRoom(int roomId);  // one that somebody else has made

  protected:
    void initialize() override;

  private:
    void build();
    void addList();
    void grow();
    void listRooms();
    void showRooms(const fromCopy::RoomList& list);
    void picked(const RoomData& room);
    void quickPlay();
    void createRoom();
    void onCreated(const fromCopy::CreateRoom& reply);
    void close();

    const Ref<CopyDetailData> stage_ = CopyList::instance().currentCopyData;
    PlacedList* rooms_ = nullptr;
    Waiting listing_{"connectFail", false};  // the list is on its way
    Request request_{"connectFail"};
    bool hasWaited_ = false;  // for a room of his own, in vain
};

// A room (RoomData).
class TeamListItemRender : public LayoutListItemRender {
  protected:
    void initialize() override;
    void commitData() override;
};

}  // namespace solvane
