// Writing a mail to a friend, with up to four units of unbound goods. Goods and postage leave the player only when the
// server has taken the mail (GameServer::sendMail). The form stays as it is when the server refuses it; a mail of which
// nobody knows whether it was taken isn't offered again.
#pragma once
#include "game/data/goodsdata.h"
#include "game/net/messages/mail.h"
#include "game/social/friends/playerlist.h"
#include "game/social/mail/mailviewmanager.h"
#include "game/ui/request.h"
#include "platform/kit/textinput.h"

namespace solvane {

class MailSendViewManager : public MailViewManager {
  public:
    MailSendViewManager(Group& view, Group& friendPanel, Group& bagPanel);
    void active() override;  // with an empty form
    void deactive() override;

  private:
    void buildForm();
    void buildFriendPanel();
    void buildBagPanel();
    void makePanel(Group& panel, std::string_view opener);
    void chooseFriend(const FriendData& player);
    void showGoods();
    void attach(const Ref<GoodsData>& item);
    void setAttachment(int index, Ref<GoodsData> item);
    int unitsFree(const GoodsData& item) const;
    void send();
    void onSent(const fromGame::SendMail& reply);
    void clearForm();

    Ref<Group> friendPanel_, bagPanel_;
    PlacedList* bag_ = nullptr;
    Ref<TextInput> title_, text_;
    std::uint32_t to_ = 0;                               // the friend's id
    std::array<Ref<GoodsData>, slotCount> attachments_;  // one unit in each slot
    bool isOnItsWay_ = false;                            // what the form holds has left
    Request request_;
};

}  // namespace solvane
