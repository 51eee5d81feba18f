// Letters between friends, with their goods, and the one that greets a new ant.
#pragma once
#include "game/net/messages/mail.h"
#include "servers/feature.h"

namespace solvane::standin {

struct Letter {
    int id = 0;
    std::uint32_t from = 0;  // 0 = the game's management
    std::string title, text;
    std::uint32_t time = 0;
    std::vector<GoodsRecord> goods;  // not taken yet. Without an only id: made when they are taken
    void keep(Archive& a) { a("id", id)("from", from)("title", title)("text", text)("time", time)("goods", goods); }
};

class MailRules : public Feature {
  public:
    explicit MailRules(Stage& stage);
    void keep(Archive& archive) override { archive("boxes", boxes_)("lastId", lastId_); }
    void born(Account& account) override;

    void deliver(const Account& to, Letter letter);  // gives it an id and the time, and tells who is there

  private:
    void send(Link& link, const toGame::SendMail& asked);
    void read(Link& link, const toGame::ReadMail& asked);
    void list(Link& link, const toGame::MailList&);
    void takeGoods(Link& link, const toGame::TakeMailGoods& asked);
    void remove(Link& link, const toGame::DeleteMail& asked);
    std::vector<GoodsRecord> handOver(Account& account, const GoodsRecord& goods);

    PerAccount<std::vector<Letter>> boxes_;  // oldest first
    int lastId_ = 0;
};

}  // namespace solvane::standin
