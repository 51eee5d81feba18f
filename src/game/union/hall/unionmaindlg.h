// The hall of the player's union: its name and level, and a room for each of its services.
#pragma once
#include "game/union/common/levelup.h"
#include "game/union/common/unioncoredlg.h"

namespace solvane {

class UnionMainDlg : public UnionCoreDlg {
  public:
    UnionMainDlg() : UnionCoreDlg("UnionMain", "unionMainLayOut", Entry::asScreen) {}

  private:
    void loadAssetDone() override;
    template <class Dialog>
    void addRoom(std::string_view button);
    void showTitle();

    UnionLevelUp levelUp_{GameTable::hall};
};

}  // namespace solvane
