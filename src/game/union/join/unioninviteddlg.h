// The invitations into unions that the player has received: choose one, then accept or refuse it.
#pragma once
#include "game/union/common/unioncoredlg.h"

namespace solvane {

class PlacedList;

using UnionInvitations = std::vector<Ref<PlayerData>>;  // those who invite, each with the own union

class UnionInvitedDlg : public UnionCoreDlg {
  public:
    using Changed = Callback<const UnionInvitations&>;  // hears what is left after each answer
    UnionInvitedDlg(UnionInvitations invitations, Changed changed);

  private:
    void loadAssetDone() override;
    void onclose() override { deActiveDone(); }
    void answer(bool accept);
    void remove(const Ref<PlayerData>& inviter);

    UnionInvitations invitations_;
    Changed changed_;
    PlacedList* list_ = nullptr;
};

}  // namespace solvane
