// Finds a team room by its number, and leads into it. After a refusal it stays open.
#pragma once
#include "game/ui/parts.h"
#include "game/ui/popup.h"
#include "game/ui/request.h"
#include "platform/kit/textinput.h"

namespace solvane {

namespace fromCopy {
struct FindRoom;
}

class BtSeekRoomDlg : public PopUp, public Parts {
  public:
    explicit BtSeekRoomDlg(Node& list);  // ends with that screen

  private:
    void search();
    void found(const fromCopy::FindRoom& reply, int room);

    Ref<TextInput> number_;
    Request request_{"connectFail"};
};

}  // namespace solvane
