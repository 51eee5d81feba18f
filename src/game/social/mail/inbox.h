// The inbox: the mails, newest first, each with a tick for taking its goods or deleting it.
#pragma once
#include <memory>
#include <vector>

#include "game/net/messages/mail.h"
#include "game/social/mail/mailviewmanager.h"
#include "platform/kit/list.h"

namespace solvane {

// Sender and title are ready to be shown.
struct MailData : fromGame::MailList::Mail {
    bool select = false;
};

class MailListViewManager : public MailViewManager {
  public:
    explicit MailListViewManager(Group& view);
    void active() override;                // asks for the mails anew
    Signal<const MailData&> selectSignal;  // a mail was tapped

  private:
    void onList(const fromGame::MailList& reply);
    void showMails();
    void tickAll();
    void showAllTicked(bool ticked);
    void deleteTicked();
    void takeTicked();

    std::vector<std::shared_ptr<MailData>> mails_;  // shared with their rows
    Ref<List> list_;
    bool allTicked_ = false;
};

}  // namespace solvane
