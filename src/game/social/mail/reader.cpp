/*
 * Shows one mail in two steps. The sender and the title come from the inbox's data and appear at
 * once; the text and the goods are asked for by id and filled in by onRead. Taking the goods
 * clears their pictures before the server has agreed, and a refusal or a lost answer leads back to
 * ask(), which draws what the server still holds.
 */
#include "game/social/mail/reader.h"

#include "game/data/shopdatalist.h"
#include "game/items/tips/goodsviews.h"
#include "game/net/gameserver.h"
#include "game/ui/scrollmark.h"
#include "game/ui/widgets.h"
#include "platform/base/text.h"

namespace solvane {

MailReadViewManager::MailReadViewManager(Group& view) : MailViewManager(view) {
    // The layout's text box serves as a measure here: the scrolling text gets its place and size.
    const Rect place = boxOf(part("content_tf"));
    text_ = make<KestuScrollText>(place.width, place.height, "", "Verdana", 24, 0x442405);
    text_->setPosition(place.x, place.y);
    view.add(text_);
    addScrollMark(*text_);
    onTap("btnS_back", this, [this] { backSignal.dispatch(); });
    onTap("btnS_oneKeyReceive", this, &MailReadViewManager::take);
}

void MailReadViewManager::setCurrentMail(const MailData& mail) {
    mailId_ = mail.mail_id;
    showSender(*this, "friendName_tf", mail);
    setText("title_tf", mail.title);
    // What the last mail left behind goes before the request, so its text and goods never stand
    // under the new title.
    text_->setText("");
    clearFileList();
    showSlots(false);
    ask();
}

void MailReadViewManager::ask() {
    GameServer::instance().readMail(mailId_,
                                    reading_.begin<fromGame::ReadMail>({this, &MailReadViewManager::onRead},
                                                                       {this, [this] { backSignal.dispatch(); }}));
}

void MailReadViewManager::onRead(const fromGame::ReadMail& reply) {
    text_->setText(validUtf8(reply.content));
    showSlots(!reply.files.empty());
    // Goods beyond the four slots get no picture.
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
    // The button goes with the first tap, so the same goods aren't asked for twice while the
    // answer is awaited. The empty slots stay.
    showPart("btnS_oneKeyReceive", false);
    const auto check = [this](const fromGame::TakeMailGoods& reply) {
        // ask() goes by mailId_, the mail that is open when the answer comes.
        if (reply.result != 0) ask();  // the goods are still there
    };
    GameServer::instance().getMailFile(
        {mailId_}, taking_.begin<fromGame::TakeMailGoods>({this, check}, {this, &MailReadViewManager::ask}));
}

}  // namespace solvane
