/*
 * Lets officers answer applications and invite players without a union, both by ticking rows of a
 * TickList and pressing a button. Applications are fetched through request_, and those dealt with
 * leave the list at once. Candidates for invitation come over the game server's own message
 * instead, while the invitations themselves go out through request_ again.
 */
#include "game/union/office/recruitdlgs.h"

#include "game/net/gameserver.h"
#include "game/ui/texttip.h"
#include "platform/display/display.h"

namespace solvane {

// ---- applications

UnionManagerApplyDlg::UnionManagerApplyDlg(Callback<> closed)
    : UnionManagerLittleBaseDlg("unionManagerApplyListLayout"), closed_(std::move(closed)) {}

void UnionManagerApplyDlg::fill() {
    applicants_.build(*this, TickList::Choice::several);
    onTap("btnS_unionManagerApplyListOk", this, [this] { deal(true); });
    onTap("btnS_unionManagerApplyListDel", this, [this] { deal(false); });
    fetch();
}

void UnionManagerApplyDlg::fetch() {
    request_.ask({.done = {this, &UnionManagerApplyDlg::onApplicants}}, &GameTable::getNoUnionPlayers);
}

void UnionManagerApplyDlg::onclose() {
    // Runs on every closing, even if no application was answered, so whoever opened the pop-up can
    // bring its own figures up to date.
    UnionCoreDlg::onclose();
    closed_();
}

void UnionManagerApplyDlg::onApplicants(const Value& reply) {
    std::vector<TickList::Entry> entries;
    for (const auto& player : playersIn(member(reply, "list"))) {
        entries.push_back({player->uid, player->babyName, player->level(), player->totalAblility()});
    }
    applicants_.show(std::move(entries));
}

void UnionManagerApplyDlg::deal(bool accept) {
    // A copy, since remove() shrinks the selection that selection() refers to, and the ticks may
    // change before the answer comes.
    const std::vector<std::uint32_t> chosen = applicants_.selection();
    if (chosen.empty()) return TextTip::instance().showByLang("selectUnionMember");
    auto dealt = [this, chosen, accept](const Value& reply) {
        applicants_.remove(chosen);
        // Looked at before accept: only with a successlist that counts as true does the tip depend
        // on which button was pressed.
        const bool wasFull = !truthy(member(reply, "successlist"));
        TextTip::instance().showByLang(wasFull ? "unionPeopleFull" : accept ? "acceptOK" : "refuseOK");
    };
    // The cleared step fetches the list again rather than guessing which applications are still
    // open.
    request_.perform({.done = {this, dealt},
                      .refusals = {{1213, "overRecruitPeople"}},
                      .otherwise = {0, "noRights"},
                      .cleared = {this, &UnionManagerApplyDlg::fetch}},
                     &GameTable::dealUnionApply, chosen, accept);
}

// ---- invitations

void UnionManagerInviteDlg::fill() {
    candidates_.build(*this, TickList::Choice::several);
    onTap("btnS_unionManagerInviteLayoutInviteBtn", this, &UnionManagerInviteDlg::invite);
    // Registered before the message is sent, so that the answer finds its handler.
    GameServer::instance().onNoUnionPlayers({this, &UnionManagerInviteDlg::onCandidates});
    // asking_ covers the wait for this message; request_ stays free for the invitations.
    GameServer::instance().inviteNoUnionPlayers(asking_.begin<fromGame::PlayersWithoutUnion>({}));
}

void UnionManagerInviteDlg::onCandidates(const fromGame::PlayersWithoutUnion& reply) {
    std::vector<TickList::Entry> entries;
    for (const auto& row : reply.players) entries.push_back({row.uid, row.name, row.level, row.power});
    candidates_.show(std::move(entries));
}

void UnionManagerInviteDlg::invite() {
    // Nothing ticked means nothing sent, and no tip either.
    if (candidates_.selection().empty()) return;
    Display::forgetTap();  // a double tap invites once
    // The list isn't changed by success, so the invited players keep their rows and ticks.
    request_.ask({.done = {this, [] { TextTip::instance().showByLang("sendInviteUnion"); }},
                  .refusals = {{102, "canntInvite"},
                               {103, "isInAnotherUnion"},
                               {104, "overTenInvite"},
                               {105, "hadInviteFriend"},
                               {106, "overRecruitPeople"}}},
                 &GameTable::invitePlayerToUnion, candidates_.selection());
}

}  // namespace solvane
