/*
 * Lists the invitations and answers the chosen one. answer() sends the choice with the inviter's
 * uid. Accepting relies on the booking to lead away, while refusing ends in remove(), which
 * shortens the list here and passes what is left to changed_, so that the opener's copy stays
 * equal.
 */
#include "game/union/join/unioninviteddlg.h"

#include "game/shell/textfilters.h"
#include "game/ui/texttip.h"
#include "game/union/common/unionrow.h"
#include "game/union/unionbooks.h"

namespace solvane {

namespace {

class UnionInvitedItemRender : public UnionRow<Ref<PlayerData>> {
  public:
    UnionInvitedItemRender() : UnionRow("unionApply", "invitedItemLayout"), mark_(part<Button>("smallBtn")) {
        if (!mark_) return;
        // The button's own picture is kept, because selectDraw() overwrites it with the pressed
        // one and needs it back when the row is no longer selected.
        free_ = mark_->up();
        mark_->setTouchable(false);  // the whole row chooses
    }

  private:
    void show(const Ref<PlayerData>& inviter) override {
        setText("UnionName", oneLine(inviter->cname));
        setText("inviteTime", std::to_string(inviter->cid));
    }
    void selectDraw() override {
        if (mark_) mark_->setUp(isSelected() ? mark_->down() : free_);
    }

    Button* mark_;
    Ref<Texture> free_;
};

}  // namespace

UnionInvitedDlg::UnionInvitedDlg(UnionInvitations invitations, Changed changed)
    : UnionCoreDlg("unionApply", "inviteInfoLayout"),
      invitations_(std::move(invitations)),
      changed_(std::move(changed)) {}

void UnionInvitedDlg::loadAssetDone() {
    list_ = PlacedList::at<UnionInvitedItemRender>("listPos", content(), ListLayout::column(4));
    list_->show(invitations_);
    onTap("btnS_acceptInviteBtn", this, [this] { answer(true); });
    onTap("btnS_refuseInviteBtn", this, [this] { answer(false); });
}

void UnionInvitedDlg::answer(bool accept) {
    const auto inviter = list_->selectedItem().as<Ref<PlayerData>>();
    // Without a selected row there is no inviter, and nothing is sent.
    if (!inviter) return TextTip::instance().showByLang("unionInvitedTip0");
    UnionRequest::Outcome outcome{.refusals = {{1111, "unionPeopleFull"}, {1213, "acceptOverRecruitPeople"}}};
    if (accept) {
        outcome.book = bookJoining;  // leads out of here
    } else {
        // Serves two ends: a refusal that was confirmed, and one whose answer was lost but whose
        // effects have been asked for since. The inviter is captured, as the selection may have
        // changed by then.
        auto refused = [this, inviter] { remove(inviter); };
        outcome.done = {this, refused};
        outcome.cleared = {this, refused};
    }
    request_.perform(std::move(outcome), &GameTable::dealInvite, inviter->uid, accept);
}

void UnionInvitedDlg::remove(const Ref<PlayerData>& inviter) {
    std::erase(invitations_, inviter);
    list_->refresh(invitations_);
    changed_(invitations_);
}

}  // namespace solvane
