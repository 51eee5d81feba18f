// The message board of the union. Its list is fetched when it opens and after each visit to the writing sheet.
#pragma once
#include "game/union/board/messagesheets.h"

namespace solvane {

class PlacedList;

class UnionMessageDlg : public UnionCoreDlg {
  public:
    UnionMessageDlg() : UnionCoreDlg("UnionMessage", "unionMessageLayOut") {}

  private:
    void loadAssetDone() override;
    void fetch();
    void onMessages(const Value& reply);
    void read(const UnionMessageItemModel& message);

    PlacedList* list_ = nullptr;
};

}  // namespace solvane
