// Letters. All is refused yet.
#pragma once
#include "game/net/messages/mail.h"
#include "servers/feature.h"

namespace solvane::standin {

class MailRules : public Feature {
  public:
    explicit MailRules(Stage& stage);

  private:
    void send(Link& link, const toGame::SendMail&);
    void read(Link& link, const toGame::ReadMail&);
    void list(Link& link, const toGame::MailList&);
    void takeGoods(Link& link, const toGame::TakeMailGoods&);
    void remove(Link& link, const toGame::DeleteMail&);
};

}  // namespace solvane::standin
