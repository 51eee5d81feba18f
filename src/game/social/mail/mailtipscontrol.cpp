/*
 * Switches the glow of the mail button in the main menu, directly or by what a fresh list of mails
 * holds.
 */
#include "game/social/mail/mailtipscontrol.h"

#include "game/hall/mainmenu.h"
#include "game/net/gameserver.h"

namespace solvane {

void MailTipsControl::setMailHighLight(bool on) { MainMenu::instance().mailBtnHighLight(on); }

void MailTipsControl::showTip() {
    GameServer::instance().getMailList(
        {this, [this](const fromGame::MailList& inbox) { setMailHighLight(!inbox.mails.empty()); }});
}

}  // namespace solvane
