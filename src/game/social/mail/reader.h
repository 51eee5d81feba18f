// One mail, opened: sender, title, text, and its goods with the button that takes them.
#pragma once
#include "game/social/mail/inbox.h"

namespace solvane {

class MailReadViewManager : public MailViewManager {
  public:
    explicit MailReadViewManager(Group& view);
    void setCurrentMail(const MailData& mail);  // asks for its text and goods
    Signal<> backSignal;                        // its back button, or the text doesn't come

  private:
    void ask();
    void onRead(const fromGame::ReadMail& reply);
    void showSlots(bool visible);
    void take();

    Ref<ScrollText> text_;
    int mailId_ = 0;
    Request reading_{"netSafetyError"}, taking_;
};

}  // namespace solvane
