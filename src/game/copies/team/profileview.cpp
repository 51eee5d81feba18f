/*
 * Keeps at most one profile dialog open: show() disposes of the former one, fills a new one from
 * the local player list, and completes it when the gateway replies.
 */
#include "game/copies/team/profileview.h"

#include "game/data/playerdatalist.h"
#include "game/gateway/remoting.h"

namespace solvane {

void ProfileView::show(Group& over, std::uint32_t uid, bool befriends) {
    close();
    dialog_ = make<PersonnalInfoDlg>(PlayerDataList::instance().getDataByUID(uid));
    PersonnalInfoDlg* dialog = over.add(dialog_);
    // Marking the player as a friend keeps the dialog from offering friendship. It is done again
    // after the reply, since showPlayerInfo() fills the dialog anew.
    if (!befriends) dialog->setIsFriend(true);
    Remoting::instance().getMemStatus(uid, {dialog, [dialog, befriends](const Value& reply) {
                                                dialog->showPlayerInfo(reply);
                                                if (!befriends) dialog->setIsFriend(true);
                                            }});
}

void ProfileView::close() {
    if (dialog_) dialog_->dispose();
}

}  // namespace solvane
