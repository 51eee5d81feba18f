#include "game/social/mail/reader.h"

#include "game/data/shopdatalist.h"
#include "game/items/tips/goodsviews.h"
#include "game/net/gameserver.h"
#include "game/ui/scrollmark.h"
#include "platform/base/text.h"

namespace solvane {

MailReadViewManager::MailReadViewManager(Group& view) : MailViewManager(view) {
    const Rect place = boxOf(part("content_tf"));
    text_ = make<ScrollText>(place.width, place.height);
    text_->setPosition(place.x, place.y);
    text_->text().setSize(24);
    text_->text().setBold(false);
    text_->text().setColour(0x442405);
    view.add(text_);
    addScrollMark(*text_);
    onTap("btnS_back", this, [this] { backSignal.dispatch(); });
    onTap("btnS_oneKeyReceive", this, &MailReadViewManager::take);

    GameServer& server = GameServer::instance();
    server.on<fromGame::ReadMail>({this, &MailReadViewManager::onRead});
    server.on<fromGame::TakeMailGoods>({this, [this](const fromGame::TakeMailGoods& reply) {
                                            if (reply.result != 0 && content().visible())
                                                ask();  // the goods are still there
                                        }});
    server.online.add(this, [this](int minutes) {
        if (minutes < 0) unanswered_ = 0;  // a new line answers nothing that was asked on the old one
    });
}

void MailReadViewManager::setCurrentMail(const MailData& mail) {
    mailId_ = mail.mail_id;
    setText("friendName_tf", mail.from_name);
    setText("title_tf", mail.title);
    text_->setText("");
    clearFileList();
    showSlots(false);
    ask();
}

void MailReadViewManager::ask() {
    ++unanswered_;
    passedOver_ = false;
    waiting_.begin({this, &MailReadViewManager::giveUp});
    GameServer::instance().readMail(mailId_, {});
}

void MailReadViewManager::giveUp() {
    if (passedOver_) unanswered_ = 0;  // it was about this mail: the earlier reply isn't late, but lost
    backSignal.dispatch();
}

void MailReadViewManager::onRead(const fromGame::ReadMail& reply) {
    if (unanswered_ == 0) return;
    passedOver_ = --unanswered_ > 0;
    if (passedOver_) return;
    waiting_.end();
    text_->setText(validUtf8(reply.content));
    showSlots(!reply.files.empty());
    for (int i = 0; i < std::min(slotCount, static_cast<int>(reply.files.size())); ++i) {
        const auto& file = reply.files[static_cast<std::size_t>(i)];
        showFileImage(i, ShopDataList::instance().getSingleData(file.pcate, file.pframe).get());
    }
}

void MailReadViewManager::showSlots(bool visible) {
    showPart("btnS_oneKeyReceive", visible);
    for (int i = 0; i < slotCount; ++i) {
        if (slot(i)) slot(i)->setVisible(visible);
    }
}

void MailReadViewManager::take() {
    clearFileList();
    showPart("btnS_oneKeyReceive", false);
    GameServer::instance().getMailFile({mailId_});
}

}  // namespace solvane
