/*
 * Shows the unions to apply to and keeps the player's applications and invitations beside them.
 * Opening sends two calls: request_ fetches the unions, applyInfo_ the rest, which onApplyInfo()
 * spreads over the list and the number on the invitation button. They are separate requests
 * because one UnionRequest ignores a second call while its first is running. Applying adds to the
 * shown applications without fetching them again, unless the answer is lost.
 */
#include "game/union/join/unionlistdlg.h"

#include "game/shell/lang.h"
#include "game/ui/texttip.h"
#include "game/union/join/unioncreatedlg.h"

namespace solvane {

namespace {

class UnionListItemRender : public UnionRow<UnionListItemModel> {
  public:
    explicit UnionListItemRender(const Callback<const UnionListItemModel&>& apply)
        : UnionRow("unionApply", "unionListItem") {
        // The entry is read at the tap, so it is the one the row shows at that moment.
        onTap("btnS_applyUnionBtn", this, [this, apply] { apply(item()); });
    }

  private:
    void show(const UnionListItemModel& shown) override {
        setText("rid", shown.chairmanName);
        setText("cname", shown.cname);
        setText("clevel", std::to_string(shown.clevel));
        setText("cnum", std::to_string(shown.memnum));
    }
};

class UnionApplyListItemRender : public UnionRow<UnionListItemModel> {
  public:
    UnionApplyListItemRender() : UnionRow("unionApply", "unionApplyListItem") {}

  private:
    void show(const UnionListItemModel& shown) override { setText("unionNameTF", shown.cname); }
};

}  // namespace

void UnionListDlg::loadAssetDone() {
    unions_ = PlacedList::at<UnionListItemRender>("unionList", content(), ListLayout::column(7), "txt_nothing",
                                                  Callback<const UnionListItemModel&>(this, &UnionListDlg::apply));
    applications_ =
        PlacedList::at<UnionApplyListItemRender>("applyList", content(), ListLayout::column(6), "noneAsked");
    showPart("waiting", false);
    onTap("btnS_createUnionBtn", this, [this] { add(make<UnionCreateDlg>()); });
    if (auto* button = part<Button>("btnS_inviteInfoButton")) inviteInfoButton_ = make<FashionButton>(*button);
    // Asks again before opening, so that the dialog starts with the present invitations if an
    // answer comes, and with those last known if not.
    onTap("btnS_inviteInfoButton", this, [this] { askApplyInfo({this, &UnionListDlg::showInvitations}); });

    request_.ask({.done = {this, [this](const Value& reply) { unions_->show(unionsIn(member(reply, "list"))); }}},
                 &GameTable::getUnionList);
    // Whoever has just been put out of a union goes on reading that.
    const TextTip& toast = TextTip::instance();
    // An answer without applications or invitations raises a toast of its own. If the player is
    // still reading that the union is gone, that toast repeats the same words instead of replacing
    // them.
    const bool isPutOut = toast.isUp() && toast.text() == LangManager::t("unionGone");
    askApplyInfo({}, isPutOut ? "unionGone" : "noApplyIniteNote");
}

// While an earlier call of this kind is running, nothing is sent and `then` isn't called.
void UnionListDlg::askApplyInfo(const Callback<>& then, std::string_view whenNone) {
    constexpr int neither = 100;  // application nor invitation
    auto ended = [this, then](const Value& reply) {
        // Code 100 counts as an answer, although it arrives as a failure: its lists are taken over
        // like those of a success. Other failures leave the shown lists as they were.
        if (succeeded(reply) || asInt(member(reply, "ret")) == neither) onApplyInfo(reply);
        then();
    };
    applyInfo_.ask({.done = {this, ended}, .refusals = {{neither, whenNone}}, .failed = {this, ended}},
                   &GameTable::getApplyInfo);
}

// There is no union to go back to, so closing leaves for the town instead of fading out.
void UnionListDlg::onclose() { UnionManager::getInstance().goneToTown.dispatch(); }

void UnionListDlg::onApplyInfo(const Value& reply) {
    appliedTo_ = unionsIn(member(reply, "clist"));
    showApplications();
    setInvitations(playersIn(member(reply, "mlist")));
}

void UnionListDlg::showApplications() {
    applications_->refresh(appliedTo_);
    showPart("waiting", !appliedTo_.empty());
}

// Also called by the invitation dialog after a refusal: with three invitations and one refused,
// the button's number goes from 3 to 2.
void UnionListDlg::setInvitations(const UnionInvitations& invitations) {
    invitations_ = invitations;
    if (inviteInfoButton_) inviteInfoButton_->setTipNum(static_cast<int>(invitations.size()));
}

void UnionListDlg::showInvitations() {
    if (find("inviteInfoLayout")) return;  // the answer has come after all
    add(make<UnionInvitedDlg>(invitations_, UnionInvitedDlg::Changed(this, &UnionListDlg::setInvitations)));
}

void UnionListDlg::apply(const UnionListItemModel& wanted) {
    // Holds a copy of the entry, since the answer comes later than the tap.
    auto applied = [this, wanted] {
        appliedTo_.push_back(wanted);
        showApplications();
        TextTip::instance().showByLang("applyOK");
    };
    // Codes 204 and 205 put the union's own limits into their texts: with a reqlevel of 20, the
    // first is given 20. A lost answer leaves open whether the application counts, so the
    // applications are then asked for again.
    request_.perform({.done = {this, applied},
                      .refusals = {{200, "unionErrorTip0"},
                                   {201, "unionErrorTip1"},
                                   {202, "unionErrorTip2"},
                                   {203, "unionErrorTip3"},
                                   {204, "unionErrorTip4", wanted.reqlevel},
                                   {205, "unionErrorTip5", wanted.reqcap},
                                   {206, "unionErrorTip6"},
                                   {207, "unionErrorTip7"},
                                   {208, "unionErrorTip8"}},
                      .otherwise = {0, "unionErrorTip9"},
                      .cleared = {this, [this] { askApplyInfo(); }}},
                     &GameTable::apply4Consortion, wanted.cid);
}

}  // namespace solvane
