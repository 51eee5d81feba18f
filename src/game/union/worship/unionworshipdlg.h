// Honouring members of a higher level, some times a day, and collecting what the honours received are worth. Both bring
// contribution.
#pragma once
#include "game/ui/buttons.h"
#include "game/union/common/unioncoredlg.h"

namespace solvane {

class PlacedList;

class UnionWorshipDlg : public UnionCoreDlg {
  public:
    UnionWorshipDlg() : UnionCoreDlg("UnionWorship", "UnionWorshipLayOut") {}

  private:
    void loadAssetDone() override;
    void onMembers(const Value& reply);
    void askInfo();
    void onInfo(const Value& reply);
    void worship(const Ref<PlayerData>& elder);
    void collect();
    void showCounts();

    int worshipTime_ = 0, vipWorship_ = 0;  // left today; those of a VIP are spent first
    int worshiped_ = 0;                     // received and not yet collected
    bool isBtnGray_ = false;                // of the rows
    PlacedList* list_ = nullptr;
    Ref<FashionButton> rewardBtn_;
    UnionRequest info_;
};

}  // namespace solvane
