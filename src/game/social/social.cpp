/*
 * Ties the social features to the session and offers them to the rest of the game as the
 * FriendBook. On entering, the chat and the marquee start to listen, and unseen messages and new
 * mail are passed on to the main menu. When the account changes, the same features drop what they
 * know of the last player.
 */
#include "game/social/social.h"

#include "game/hall/friendbook.h"
#include "game/hall/mainmenu.h"
#include "game/net/gameserver.h"
#include "game/social/chat/chatroomdlg.h"
#include "game/social/chat/loudspeaker.h"
#include "game/social/friends/aboutme.h"
#include "game/social/friends/friendpickergroup.h"
#include "game/social/mail/mailtipscontrol.h"
#include "game/social/wedding/weddingmanager.h"
#include "platform/display/display.h"
#include "platform/kit/navigator.h"

namespace solvane {
namespace {

// What is opened for a screen goes with it.
Group& overScreen() {
    Group* screen = Navigator::instance().activeScreen();
    // Before any screen is active, the stage itself has to do.
    return screen ? *screen : Display::game().stage();
}

class Social : public FriendBook, public Owner {
  public:
    Social() {
        SessionControl::instance().connected.add(this, "weddings", [] { WeddingManager::instance().init(); });
        SessionControl::instance().entered.add(this, &Social::entered);
        SessionControl::instance().accountChanged.add(this, &Social::forget);
    }

    void talkTo(const std::string& name, std::uint32_t uid) override {
        ChatRoomDlg& chat = ChatRoomDlg::getInstance();
        chat.show(Display::game().stage());
        // The chat is put on the stage first and then turned to the one player.
        chat.gotoSingle(name, uid);
    }
    void showCard(const FriendData& player) override { Display::game().stage().add(make<AboutMe>(player)); }
    void offerActions(std::uint32_t uid) override { overScreen().add(make<FriendPickerGroup>())->show(uid); }

  private:
    void entered() {
        // Set before the views are fetched below; from now on forget() has to reach them too.
        built_ = true;
        ChatRoomDlg& chat = ChatRoomDlg::getInstance();
        chat.addEvent();
        chat.msgSignal.add(this, "badge", [](int unseen) { MainMenu::instance().onMessageCome(unseen); });
        LoudSpeaker::instance().addEvent();
        GameServer::instance().newMail.add(this, "glow", [] { MailTipsControl::instance().setMailHighLight(true); });
    }

    void forget() {
        // Friends and weddings are forgotten at every change of account, even before the first
        // login is complete.
        FriendsList::instance().forget();
        WeddingManager::instance().forget();
        // Going on would create the chat and the others just to empty them, at a time when their
        // pictures may not be there.
        if (!built_) return;
        ChatRoomDlg::getInstance().forget();
        LoudSpeaker::instance().forget();
        MailTipsControl::instance().setMailHighLight(false);
    }

    bool built_ = false;  // the views need their pictures, which come after the first login
};

}  // namespace

// The client owns the object from here on, and with it the listeners that its constructor has set
// up.
void useSocial() { Client::current().use<FriendBook>(std::make_unique<Social>()); }

}  // namespace solvane
