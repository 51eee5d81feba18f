// One mail, opened: sender, title, text, and its goods with the button that takes them.
#pragma once
#include "game/social/mail/inbox.h"
#include "game/ui/waiting.h"

namespace solvane {

class MailReadViewManager : public MailViewManager {
  public:
    explicit MailReadViewManager(Group& view);
    void setCurrentMail(const MailData& mail);  // asks for its text and goods
    Signal<> backSignal;                        // its back button, or the text doesn't come

  private:
    void ask();
    void giveUp();
    void onRead(const fromGame::ReadMail& reply);
    void showSlots(bool visible);
    void take();

    Ref<ScrollText> text_;
    int mailId_ = 0;
    int unanswered_ = 0;       // a reply names no mail: only that to the last question is about the open one
    bool passedOver_ = false;  // one that seemed to be about an earlier mail
    Waiting waiting_{"netSafetyError"};
};

}  // namespace solvane
