// The inbox: the mails, newest first, each with a tick for taking its goods or deleting it.
#pragma once
#include <memory>
#include <vector>

#include "game/net/messages/mail.h"
#include "game/social/mail/mailviewmanager.h"
#include "game/ui/request.h"
#include "game/ui/rows.h"

namespace solvane {

// The title is ready to be shown.
struct MailData : fromGame::MailList::Mail {
    bool select = false;
};
// A player may be called what the management is called: its name has a colour of its own.
void showSender(const Parts& view, std::string_view place, const MailData& mail);

class MailListViewManager : public MailViewManager {
  public:
    explicit MailListViewManager(Group& view);
    void active() override;                    // asks for the mails anew
    Signal<const MailData&> selectSignal;      // a mail was tapped
    bool hasNews() const { return hasNews_; }  // a mail has come that the list hasn't shown yet

  private:
    void refresh();
    void select(const std::shared_ptr<MailData>& mail) { selectSignal.dispatch(*mail); }
    void onList(const fromGame::MailList& reply);
    void showMails();
    std::vector<int> tickedMails() const;
    void tickAll();
    void showAllTicked(bool ticked);
    void deleteTicked();
    void takeTicked();
    template <class M>
    Reply<M> awaitReply();

    std::vector<std::shared_ptr<MailData>> mails_;  // shared with their rows
    PlacedList* list_ = nullptr;
    bool allTicked_ = false, hasNews_ = false;
    Request reading_{"netSafetyError"}, changing_;
};

}  // namespace solvane
