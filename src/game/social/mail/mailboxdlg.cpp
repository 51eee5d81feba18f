/*
 * Loads the atlas of the mail box, builds its layout and puts three views on groups of it: inbox,
 * reader and composer. show() is the one way between them: it activates the view asked for and
 * deactivates the others. A tapped mail leads from the inbox to the reader, whose back signal
 * leads to the inbox again, and the tabs change between inbox and composer. The views don't exist
 * until the files have come, so dispose() allows for a box closed before that.
 */
#include "game/social/mail/mailboxdlg.h"

#include "game/social/mail/composer.h"
#include "game/social/mail/inbox.h"
#include "game/social/mail/mailtipscontrol.h"
#include "game/social/mail/reader.h"

namespace solvane {

MailBoxDlg::MailBoxDlg() {
    name = "mailBox";
    setVisible(false);
    files_.loadForDialog({.atlases = {"OTHER/mailBox"}}, *this, {this, &MailBoxDlg::build});
}

// Defined here because the header merely declares the views, and the unique pointers need their
// full types to delete them.
MailBoxDlg::~MailBoxDlg() = default;

void MailBoxDlg::build() {
    LayoutUitl("mailBox").buildLayout("mailLayout", content());
    inbox_ = std::make_unique<MailListViewManager>(groupOf(*this, "mailListView"));
    reader_ = std::make_unique<MailReadViewManager>(groupOf(*this, "messgeReadView"));
    composer_ = std::make_unique<MailSendViewManager>(groupOf(*this, "sendMailView"), groupOf(*this, "friendListView"),
                                                      groupOf(*this, "bagPannel"));
    inbox_->selectSignal.add(this, [this](const MailData& mail) {
        show(*reader_);
        reader_->setCurrentMail(mail);
    });
    reader_->backSignal.add(this, [this] { show(*inbox_); });
    tabs_.wrap(content(), {"btnS_receive", "btnS_send"}, {this, [this](bool moves) {
                                                              if (!moves) return;
                                                              tabs_.chosen() == 0 ? show(*inbox_) : show(*composer_);
                                                          }});
    onTap("btnS_close", this, [this] {
        // No second tap can reach the dialog once it has begun to close.
        content().setTouchable(false);
        deactive();
    });
    // The inbox is chosen before the dialog becomes visible, so the three views are never seen
    // together.
    show(*inbox_);
    setVisible(true);
    active();
}

void MailBoxDlg::show(MailViewManager& view) {
    for (MailViewManager* each :
         std::initializer_list<MailViewManager*>{inbox_.get(), reader_.get(), composer_.get()}) {
        // active() also runs for a view that is showing already; for the inbox this means asking
        // for the mails again.
        each == &view ? each->active() : each->deactive();
    }
    for (const char* ofTabs : {"btnS_receive", "btnS_send", "page"}) showPart(ofTabs, &view != reader_.get());
}

void MailBoxDlg::dispose() {
    // At the client's end the menu bar has gone before.
    if (inbox_ && Client::current().has<MailTipsControl>())
        MailTipsControl::instance().setMailHighLight(inbox_->hasNews());
    // The views let go of their listeners and requests while the layout they work on is still
    // there.
    for (Owner* view : std::initializer_list<Owner*>{inbox_.get(), reader_.get(), composer_.get()}) {
        if (view) view->dispose();
    }
    BaseDlg::dispose();
}

}  // namespace solvane
