/*
 * Shows the union's figures and members and carries out what the player's position allows. Each
 * refreshed record passes through showRecord(), which updates the figures, hides buttons and lets
 * countMembers() compare the member number with the list, fetching the list anew if they differ.
 * Picking a member opens a bar of actions, most of which end in manage() and then refresh().
 * Leaving and dismissing ask first, look the record up again and decide by what it says then. The
 * list, the record and the changes use separate requests.
 */
#include "game/union/office/unionofficedlg.h"

#include "game/data/playerdatalist.h"
#include "game/gateway/friends.h"
#include "game/hall/friendbook.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/shell/textfilters.h"
#include "game/ui/texttip.h"
#include "game/union/office/donatedlg.h"
#include "game/union/office/officepopups.h"
#include "game/union/office/recruitdlgs.h"
#include "game/union/unionbooks.h"
#include "platform/tween/tween.h"

namespace solvane {

namespace {

bool isChairman() { return myUnion().position == UnionPosition::chairman; }

// How the server may refuse what is done to a member.
UnionRequest::Outcome managing(Answer done) {
    return {
        .done = std::move(done), .refusals = {{125, "vicechairmanFull"}}, .otherwise = {0, UnionRequest::serverWords}};
}

class UnionOfficeMemberItemRender : public UnionRow<Ref<PlayerData>> {
  public:
    UnionOfficeMemberItemRender() : UnionRow("UnionOffice", "unionManagerPlayerListItemLayout") {}

  private:
    void show(const Ref<PlayerData>& player) override {
        constexpr Colour colours[] = {0xFFFF80, 0x0000FF, 0xFFFFFF};
        const int position = player->position;
        const std::size_t rank = position == UnionPosition::chairman       ? 0
                                 : position == UnionPosition::viceChairman ? 1
                                                                           : 2;
        const bool isDeputy = position == UnionPosition::viceChairman;
        std::vector<std::string> titles = LangManager::ta("unionPositionArr");
        // A translation with fewer than three titles is padded with empty ones, so titles[rank]
        // stays within range.
        titles.resize(std::size(colours));
        setText("rankTF", titles[rank]);
        if (auto* title = part<TextBox>("rankTF")) {
            title->setColour(colours[rank]);
            title->setOutline(isDeputy ? 0xFFFFFF : 0x14457A, 2);  // blue letters stand on blue
        }
        setText("memberTF", oneLine(player->babyName));
        setText("levelTF", std::to_string(player->level()));
        // The player's own figure comes from the same source as the one above the list, so the two
        // agree even when the fetched list is older.
        setText("donateTF", std::to_string(player->uid == selfData().uid ? myContribution() : player->mdevote));
    }
};

}  // namespace

void UnionOfficeDlg::loadAssetDone() {
    list_ = PlacedList::at<UnionOfficeMemberItemRender>("members", content(), ListLayout::column(6));
    list_->onPick(this, &UnionOfficeDlg::choose);
    bar_ = add(make<LabelBar>());
    addOrders();
    UnionManager::getInstance().refreshed.add(this, &UnionOfficeDlg::showRecord);
    // Once only: showRecord() just hides buttons, so the first refreshed record has to bring them
    // all back before the rights are applied anew.
    UnionManager::getInstance().refreshed.addOnce(this, &UnionOfficeDlg::openOrders);
    showRecord();
    refresh();  // players may have applied since the hall was entered
}

// The hall goes on with a fresh record.
void UnionOfficeDlg::deActiveDone() {
    UnionManager::getInstance().isHaveUnion();
    UnionCoreDlg::deActiveDone();
}

void UnionOfficeDlg::addOrders() {
    onTap("btnS_unionManagerDetailBtn", this, [this] { add(make<UnionManagerDetailDlg>()); });
    onTap("btnS_unionManagerDonateBtn", this, [this] { add(make<UnionManagerDonateDlg>()); });
    onTap("btnS_unionManagerInviteBtn", this, [this] { add(make<UnionManagerInviteDlg>()); });
    onTap("btnS_unionManagerApplyBtn", this, [this] {
        if (!myUnion().isOfficer()) return TextTip::instance().showByLang("noRights");
        add(make<UnionManagerApplyInfoDlg>());
    });
    onTap("btnS_unionManagerManageBtn", this,
          [this] { add(make<UnionManagerApplyDlg>(Callback<>(this, &UnionOfficeDlg::refresh))); });
    onTap("btnS_unionManagerStepDownBtn", this, &UnionOfficeDlg::stepDown);
    onTap("btnS_unionManagerExitBtn", this, [this] { askToLeave(); });
    onTap("btnS_unionManagerDisposeBtn", this, [this] { askToDismiss(); });
    showHelpOn("btnS_unionManagerAskBtn", LangManager::t("unionOfficeHelp"));
}

// The record with which the office opens may be older than the player's position.
void UnionOfficeDlg::openOrders() {
    // All five are shown regardless of position; showRecord() right below takes away those the
    // player has no right to.
    for (const char* order : {"StepDown", "Dispose", "Apply", "Invite", "Manage"})
        showPart(std::string("btnS_unionManager") + order + "Btn", true);
    showRecord();
}

// A button that a position has taken away stays away while the office is open.
void UnionOfficeDlg::showRecord() {
    const UnionListItemModel& own = myUnion();
    setNumber("unionManagerDonateTF", own.cdevote);
    setNumber("unionManagerMemberNumTF", own.memnum);
    setNumber("unionManagerApplyNumTF", own.applynum);
    setNumber("unionManagerMyDonateTF", myContribution());
    list_->redrawRows();  // the player's own among them
    // Once for each number and refresh(), since a refusal has the record told anew.
    isUncounted_ |= std::exchange(memnum_, own.memnum) != own.memnum;
    countMembers();
    auto hide = [this](std::initializer_list<std::string> orders) {
        for (const std::string& order : orders) showPart("btnS_unionManager" + order + "Btn", false);
    };
    if (!isChairman()) hide({"StepDown", "Dispose"});
    // Tested apart from the chair, so a vice chairman who counts as an officer loses only the
    // first two buttons.
    if (!own.isOfficer()) hide({"Apply", "Invite", "Manage"});
}

void UnionOfficeDlg::fetchMembers() {
    auto arrived = [this](const Value& reply) {
        members_ = playersIn(member(reply, "list"));
        list_->refresh(members_);
        countMembers();
    };
    // A failed fetch also ends in countMembers(), so a record that came in meanwhile is still
    // compared with the list.
    memberList_.ask({.done = {this, arrived}, .failed = {this, &UnionOfficeDlg::countMembers}},
                    &GameTable::getUnionMember);
}

// A list that is on its way may be older than the record.
void UnionOfficeDlg::countMembers() {
    // The order matters: while a list is on its way the flag isn't touched, and the check is made
    // up for on arrival. Otherwise it is used up by the check, so a list that still disagrees
    // after fetching doesn't set off an endless chain of requests.
    if (memberList_.running() || !std::exchange(isUncounted_, false)) return;
    if (myUnion().memnum != list_->size()) fetchMembers();
}

void UnionOfficeDlg::refresh() {
    // Makes the next record count as changed, even if its member number is the same as before.
    memnum_ = 0;
    fetchMembers();
    record_.askMembership({});
}

// ---- a member

void UnionOfficeDlg::choose(const Member& chosen) {
    constexpr double barX = 330;
    // There are no actions on oneself; leaving and stepping down have their own buttons.
    if (chosen->uid == selfData().uid) return;
    bar_->show(actionsFor(chosen), barX, barX);
    // A fade still running from the last pick would go on changing the alpha set here.
    tweens().removeAll(bar_);
    bar_->setAlpha(0);
    tween(bar_, 0.6, ease::outBack).to(Prop::alpha, 1);
}

// By the player's position alone: whether it may be done to this member, the server says.
std::vector<LabelBar::Action> UnionOfficeDlg::actionsFor(const Member& chosen) {
    std::vector<LabelBar::Action> actions;
    const int position = myUnion().position;
    // A position that is neither officer, elite nor member gets an empty list, not even private
    // talk.
    if (!myUnion().isOfficer() && position != UnionPosition::elite && position != UnionPosition::member) return actions;
    auto offer = [&](const std::string& what, auto action) {
        // The label's key is put together from the name: "Up" becomes "UnionOfficeBtnInfoUp".
        actions.push_back({"UnionOfficeBtnInfo" + what, {this, action}});
    };
    offer("PrivateChack", [this, chosen] {
        // The office closes before the talk opens.
        onclose();
        FriendBook::instance().talkTo(chosen->babyName, chosen->uid);
    });
    if (!FriendsList::instance().isFriend(chosen->uid)) offer("AddFriend", [this, chosen] { addFriend(chosen); });
    if (isChairman()) {
        offer("Up", [this, chosen] { manage(chosen, GameTable::promote, "upPosOK"); });
        offer("Down", [this, chosen] { manage(chosen, GameTable::demote, "downPosOK"); });
    }
    if (myUnion().isOfficer()) {
        offer("Out", [this, chosen] {
            // Expelling asks first, while promoting and demoting are sent at once. The member is
            // captured by the action, so a list fetched in the meantime doesn't change who is
            // meant.
            Notifier::instance().question(LangManager::t("isOutUnionMember", {shortName(chosen->babyName)}),
                                          {this, [this, chosen] { manage(chosen, GameTable::expel, "outOK"); }});
        });
    }
    return actions;
}

void UnionOfficeDlg::addFriend(const Member& chosen) {
    // The wait begins before the request goes out and ends in its callback, so each begin() is
    // paired with an end().
    befriending_.begin();
    befriend({chosen->uid, chosen->babyName, chosen->level(), FriendData::unknown, chosen->babySex},
             {this, [this] { befriending_.end(); }});
}

void UnionOfficeDlg::manage(const Member& chosen, GameTable::Action action, std::string_view doneKey) {
    auto done = [this, doneKey] {
        TextTip::instance().showByLang(doneKey);
        refresh();
    };
    UnionRequest::Outcome outcome = managing({this, done});
    // Here only the members are fetched, whereas success goes through refresh() and asks for the
    // record as well.
    outcome.cleared = {this, &UnionOfficeDlg::fetchMembers};
    request_.perform(std::move(outcome), &GameTable::manageUnionMember, chosen->uid, action);
}

// ---- the player

void UnionOfficeDlg::stepDown() {
    if (!isChairman()) return TextTip::instance().showByLang("isNotChairman");
    std::vector<TickList::Entry> viceChairmen;
    // Taken from the list fetched last. Before the first one has arrived members_ is empty, and
    // the player is told that there is no vice chairman.
    for (const Member& other : members_) {
        if (other->position == UnionPosition::viceChairman) viceChairmen.push_back({other->uid, other->babyName});
    }
    if (viceChairmen.empty()) return TextTip::instance().showByLang("noViceChairmanKeajim");
    add(make<UnionManagerStepDownDlg>(std::move(viceChairmen), Callback<>(this, &UnionOfficeDlg::refresh)));
}

// What a way out means hangs on the chair and on who else is there: both may have changed when the player says yes.
void UnionOfficeDlg::ask(std::string_view question, const Callback<>& agreed) {
    Notifier::instance().question(LangManager::t(question), {this, [this, agreed] { request_.lookUp(agreed); }});
}

void UnionOfficeDlg::askToLeave(std::string_view agreed) {
    const bool isLast = myUnion().memnum == 1;
    if (!isLast && isChairman()) return TextTip::instance().showByLang("appointChairman");
    const std::string_view question = isLast ? "dismissUnion" : "exitUnionInfo";
    // The first call has agreed empty, so with 5 members a plain member is asked "exitUnionInfo".
    // On yes the function runs again with that key and the fresh record: still 5, and the player
    // leaves. If only 1 is left by then, the question is now "dismissUnion", which doesn't match,
    // and it is asked before anything is sent.
    if (question != agreed) return ask(question, {this, [this, question] { askToLeave(question); }});
    isLast ? dismiss() : leave();
}

void UnionOfficeDlg::askToDismiss() {
    // A chairman may dismiss with others still in the union, which askToLeave() would refuse. A
    // player who has lost the chair by the time of the yes is sent down the ordinary way out, with
    // its own question.
    ask("makeSureUnlayUnionInfo", {this, [this] { isChairman() ? dismiss() : askToLeave(); }});
}

void UnionOfficeDlg::leave() {
    // Leaving and dismissing book the same but signal differently: this one dispatches goneToTown,
    // dismiss() dispatches joinedOrLeft.
    auto left = [] { UnionManager::getInstance().goneToTown.dispatch(); };
    request_.perform({.book = bookLeaving, .done = {this, left}}, &GameTable::manageUnionMember, selfData().uid,
                     GameTable::leave);
}

// To the server it is the chairman's leaving.
void UnionOfficeDlg::dismiss() {
    auto dismissed = [] { UnionManager::getInstance().joinedOrLeft.dispatch(); };
    UnionRequest::Outcome outcome = managing({this, dismissed});
    outcome.book = bookLeaving;
    request_.perform(std::move(outcome), &GameTable::manageUnionMember, selfData().uid, GameTable::leave);
}

}  // namespace solvane
