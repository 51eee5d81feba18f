/*
 * Asks for a room number and looks the room up on the copy server. Enter key and button both lead
 * to search(), which checks the input and sends the request; found() then either shows why the
 * room can't be entered or closes the dialog and goes there by TeamList::enterRoom().
 */
#include "game/copies/team/btseekroomdlg.h"

#include "game/copies/team/teamlist.h"
#include "game/data/copylist.h"
#include "game/net/copyserver.h"
#include "game/shell/lang.h"
#include "game/ui/texttip.h"
#include "game/ui/tools.h"
#include "platform/base/numbers.h"

namespace solvane {

BtSeekRoomDlg::BtSeekRoomDlg(Node& list)
    : PopUp("btSeekRoomDlg", {.inSeconds = 0.7, .pivot = {682, 384}}), Parts(make<Group>()) {
    constexpr int digits = 6;
    add(&content());
    LayoutUitl("teamRoom").buildLayout("btSeekRoomDlg", content());
    auto* field = part<TextBox>("roomidtext");
    // Without the layout's text box a bare input stands in, so that number_ is never null in the
    // lines below and in search().
    number_ = field ? UITools::createInputByTextField(*field, digits) : make<TextInput>(0, 0);
    number_->name = "roomNumber";
    number_->allowed = "0-9";
    number_->box().setColour(0xFFFFFF);
    number_->box().setSize(30);
    number_->box().setAlign(HAlign::center);
    number_->setPrompt(LangManager::t("inputRoomID"));
    number_->on(TextInput::enter).add(this, &BtSeekRoomDlg::search);
    onTap("dzrs15", this, &BtSeekRoomDlg::search);
    onTap("closeBtn", this, &PopUp::close);
    // The dialog is not a child of the list, so it has to follow the list's removal itself.
    list.on(Event::removed).add(this, [this] { dispose(); });
}

void BtSeekRoomDlg::search() {
    if (request_.running()) return;  // the overlay keeps fingers away, but not keys
    if (number_->text().empty()) return TextTip::instance().showByLang("srjrfjh");
    const int room = toInt(number_->text());
    // The number travels with the callback, as the field may hold another one by the time the
    // reply comes.
    CopyServer::instance().findRoom(room, CopyList::instance().currentCopyData->cpdtlid,
                                    request_.begin<fromCopy::FindRoom>(
                                        {this, [this, room](const fromCopy::FindRoom& reply) { found(reply, room); }}));
}

void BtSeekRoomDlg::found(const fromCopy::FindRoom& reply, int room) {
    // The first match wins: a room that does not exist is reported before its state or its places
    // are looked at.
    const char* refusal = reply.flag == 0        ? "noRoom"
                          : reply.status == 1    ? "teamList0"
                          : reply.maxPlayer == 1 ? "teamList1"
                                                 : nullptr;
    if (refusal) return TextTip::instance().showByLang(refusal);
    dispose();
    TeamList::enterRoom(room);
}

}  // namespace solvane
