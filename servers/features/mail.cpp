#include "mail.h"

namespace solvane::standin {

constexpr int refused = 1;

MailRules::MailRules(Stage& stage) : Feature(stage) {
    onGame(&MailRules::send);
    onGame(&MailRules::read);
    onGame(&MailRules::list);
    onGame(&MailRules::takeGoods);
    onGame(&MailRules::remove);
}

void MailRules::send(Link& link, const toGame::SendMail&) { link.send(fromGame::SendMail{0, 3}); }

void MailRules::read(Link& link, const toGame::ReadMail&) { link.send(fromGame::ReadMail{}); }

void MailRules::list(Link& link, const toGame::MailList&) { link.send(fromGame::MailList{}); }

void MailRules::takeGoods(Link& link, const toGame::TakeMailGoods&) { link.send(fromGame::TakeMailGoods{0, refused}); }

void MailRules::remove(Link& link, const toGame::DeleteMail&) { link.send(fromGame::DeleteMail{}); }

}  // namespace solvane::standin
