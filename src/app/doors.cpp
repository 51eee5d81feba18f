/*
 * Fills the table through which dialogs are opened by name. An entry is a function that gets the
 * screen to open on and a number. Some dialogs are put on that screen, others open by themselves
 * and ignore it; the number matters to levelUp, as the level reached, and to weddingProp, as a
 * frame.
 */
#include "app/doors.h"

#include "game/copies/invite/invitefriendsdlg.h"
#include "game/items/backpack/backpack.h"
#include "game/progress/activity/activitywebdlg.h"
#include "game/progress/exchange/exchangecenterscreen.h"
#include "game/progress/levelup/levelpopups.h"
#include "game/progress/missions/missiondlg.h"
#include "game/progress/signin/newsignindlg.h"
#include "game/progress/vip/vipviewdlg.h"
#include "game/social/chat/chatroomdlg.h"
#include "game/social/friends/friendsdlg.h"
#include "game/social/mail/mailboxdlg.h"
#include "game/social/wedding/letters.h"
#include "game/social/wedding/weddingdlg.h"
#include "game/ui/doors.h"
#include "game/union/office/donatedlg.h"
#include "platform/display/node.h"

namespace solvane {

namespace {

// The door of a dialog that needs nothing but to be put there.
template <class Dialog>
void plain(Group& screen, int) {
    // The table holds the function, not a dialog, so one is made afresh at each opening and none
    // at registration. The dialog must be makeable without arguments, and the number is dropped.
    screen.add(make<Dialog>());
}

}  // namespace

void registerDoors(Doors& doors) {
    // ---- items
    doors.add("backpack", plain<Backpack>);

    // ---- copies
    doors.add("inviteFriends", [](Group& screen, int) { InviteFriendsDlg::show(screen); });

    // ---- missions
    doors.add("mission", [](Group&, int) { make<MissionDlg>()->open(); });

    // ---- rewards
    doors.add("levelUp", [](Group&, int level) { celebrateLevel(level); });
    // Dialogs with an open() of their own aren't added to the given screen here, so they can't use
    // plain().
    doors.add("vip", [](Group&, int) { make<VipViewDlg>()->open(); });
    doors.add("signIn", [](Group&, int) { make<NewSignInDlg>()->open(); });
    doors.add("activity", [](Group&, int) { make<ActivityWebDlg>()->open(); });
    doors.add("exchange", plain<ExchangeCenterScreen>);

    // ---- unions
    doors.add("donate", plain<UnionManagerDonateDlg>);

    // ---- chat, friends, mail
    doors.add("chat", [](Group& screen, int) { ChatRoomDlg::getInstance().show(screen); });
    // Friends and mail get a new dialog each time, unlike the chat above, which shows its one
    // shared instance.
    doors.add("friends", plain<FriendsDlg>);
    doors.add("mail", plain<MailBoxDlg>);

    // ---- weddings
    doors.add("wedding", plain<WeddingDlg>);
    // The number chooses the letter here, so whoever opens this door has to pass a frame; for most
    // other doors it has no effect.
    doors.add("weddingProp", [](Group&, int frameID) { openLetter(frameID); });
}

}  // namespace solvane
