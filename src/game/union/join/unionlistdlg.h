// What a player without a union sees: the unions to apply to, those applied to, and the ways to the invitations
// received and to founding one.
#pragma once
#include "game/ui/buttons.h"
#include "game/union/common/unionrow.h"
#include "game/union/join/unioninviteddlg.h"

namespace solvane {

class UnionListDlg : public UnionCoreDlg {
  public:
    UnionListDlg() : UnionCoreDlg("unionApply", "applyUnionLayOut", Entry::asScreen) {}

  private:
    void loadAssetDone() override;
    void onclose() override;
    // `then` comes with or without an answer; `whenNone` is the key of what is read when there is nothing.
    void askApplyInfo(const Callback<>& then = {}, std::string_view whenNone = "noApplyIniteNote");
    void onApplyInfo(const Value& reply);
    void apply(const UnionListItemModel& wanted);
    void showApplications();
    void setInvitations(const UnionInvitations& invitations);
    void showInvitations();

    PlacedList *unions_ = nullptr, *applications_ = nullptr;
    std::vector<UnionListItemModel> appliedTo_;
    UnionInvitations invitations_;
    Ref<FashionButton> inviteInfoButton_;
    UnionRequest applyInfo_;
};

}  // namespace solvane
