#include "game/social/mail/inbox.h"

#include <algorithm>

#include "game/data/pendingchanges.h"
#include "game/net/gameserver.h"
#include "game/shell/lang.h"
#include "game/shell/systime.h"
#include "game/shell/textfilters.h"
#include "game/ui/texttip.h"
#include "platform/base/text.h"

namespace solvane {
namespace {

using Mail = std::shared_ptr<MailData>;

constexpr double rowGap = 6;

// Bubbles up from a row whose tick was changed. Data: the new state.
constexpr std::string_view MAIL_LIST_ITEM_SELECT_ICON_CLICK = "MailBoxEvent:MAIL_LIST_ITEM_SELECT_ICON_CLICK";

// A touch that begins on the tick of this view turns it over, and is none of the list's.
void onTick(const Parts& view, const Callback<>& turn) {
    auto* tick = view.part<Group>("btnSelectAll");
    if (!tick) return;
    const Rect area = tick->ownBounds();
    tick->add(make<Quad>(area.width, area.height))->setAlpha(0);
    tick->onTouch().add(tick, [tick, turn](TouchEvent& event) {
        if (!event.find(*tick)) return;
        event.stop();
        if (event.find(*tick, TouchPhase::began)) turn();
    });
}

void showTick(const Parts& view, bool ticked) {
    auto* tick = view.part<Group>("btnSelectAll");
    if (Node* mark = tick ? tick->find("selectIcon") : nullptr) mark->setVisible(ticked);
}

class MessageListItemRender : public LayoutListItemRender {
    void initialize() override {
        buildLayoutByName("mailBox", "messageView");
        onTick(*this, {this, &MessageListItemRender::turn});
    }
    void commitData() override {
        constexpr int titleLetters = 30;
        const Mail mail = data().as<Mail>();
        if (!mail) return;
        name = "mail" + std::to_string(index());
        showSender(*this, "name_tf", *mail);
        setText("title_tf", firstCharacters(mail->title, titleLetters) + "...");
        setText("date_tf", TimeUtil::timestampToDateString(mail->send_timestamp));
        showPart("fileIcon", mail->file == 1);
        showTick(*this, mail->select);
    }
    void turn() {
        const Mail mail = data().as<Mail>();
        if (!mail) return;
        mail->select = !mail->select;
        redraw();
        raise(MAIL_LIST_ITEM_SELECT_ICON_CLICK, mail->select, true);
    }
};

}  // namespace

void showSender(const Parts& view, std::string_view place, const MailData& mail) {
    constexpr Colour management = 0x0068A4, player = 0x442405;
    auto* name = view.part<TextBox>(place);
    if (!name) return;
    const bool isManagement = mail.from_mid == 0;
    name->setText(isManagement ? LangManager::t("sendMailTip_manager") : oneLine(mail.from_name));
    name->setColour(isManagement ? management : player);
}

MailListViewManager::MailListViewManager(Group& view) : MailViewManager(view) {
    list_ = PlacedList::at<MessageListItemRender>("list", view, ListLayout::column(rowGap), "emptyText");
    list_->onPick(this, &MailListViewManager::select);
    list_->on(MAIL_LIST_ITEM_SELECT_ICON_CLICK).add(this, [this](Event& event) {
        if (!std::any_cast<bool>(event.data)) showAllTicked(false);
    });
    onTick(*this, {this, &MailListViewManager::tickAll});
    onTap("btnS_delete", this, &MailListViewManager::deleteTicked);
    onTap("btnS_oneKeyReceive", this, &MailListViewManager::takeTicked);

    GameServer::instance().newMail.add(this, [this] {
        hasNews_ = true;
        refresh();
    });
    // A letter that came while the line was down has not been announced.
    PendingChanges::instance().stale.add(this, &MailListViewManager::refresh);
}

// An answer that is lost is asked for once more.
void MailListViewManager::active() {
    MailViewManager::active();
    for (const Mail& mail : mails_) mail->select = false;
    list_->redrawRows();
    showAllTicked(false);
    GameServer::instance().getMailList(reading_.begin<fromGame::MailList>({this, &MailListViewManager::onList},
                                                                          {this, &MailListViewManager::refresh}));
}

// Without a wait, and ticks stay.
void MailListViewManager::refresh() {
    if (content().visible()) GameServer::instance().getMailList({this, &MailListViewManager::onList});
}

void MailListViewManager::onList(const fromGame::MailList& reply) {
    hasNews_ = false;
    const std::vector<int> ticked = tickedMails();
    const int newest = mails_.empty() ? 0 : mails_.front()->mail_id;
    mails_.clear();
    for (const fromGame::MailList::Mail& told : reply.mails) {
        auto mail = std::make_shared<MailData>(MailData{told});
        mail->title = oneLine(told.title);
        mail->select = std::ranges::count(ticked, mail->mail_id) > 0;
        mails_.push_back(mail);
    }
    std::ranges::stable_sort(mails_, std::greater(), [](const Mail& mail) { return mail->send_timestamp; });
    showMails();

    // Whoever has scrolled down goes on seeing the same letters when others have come on top.
    const auto known = std::ranges::find(mails_, newest, [](const Mail& mail) { return mail->mail_id; });
    const double place = list_->position().y;
    if (place == 0 || known == mails_.begin() || known == mails_.end()) return;
    list_->validate();
    const double row = (list_->end().y + list_->height() + rowGap) / list_->size();
    list_->scrollTo(0, place + static_cast<double>(known - mails_.begin()) * row);
}

void MailListViewManager::showMails() {
    list_->refresh(mails_);
    showAllTicked(allTicked_ && tickedMails().size() == mails_.size());
}

std::vector<int> MailListViewManager::tickedMails() const {
    std::vector<int> ids;
    for (const Mail& mail : mails_) {
        if (mail->select) ids.push_back(mail->mail_id);
    }
    return ids;
}

void MailListViewManager::tickAll() {
    showAllTicked(!allTicked_);
    for (const Mail& mail : mails_) mail->select = allTicked_;
    list_->redrawRows();
}

void MailListViewManager::showAllTicked(bool ticked) {
    allTicked_ = ticked;
    showTick(*this, ticked);
}

// Rows and marks go before the server has agreed, and a list that is on its way still has them. The next one tells how
// things stand, and of older letters that have been waiting for room.
template <class M>
Reply<M> MailListViewManager::awaitReply() {
    GameServer::instance().disposeRecvFun(this);
    const Callback<> ask(this, &MailListViewManager::refresh);
    return changing_.begin<M>(ask, ask);
}

void MailListViewManager::deleteTicked() {
    const std::vector<int> ids = tickedMails();
    if (ids.empty()) return TextTip::instance().showByLang("tickMail");
    GameServer::instance().delMail(ids, awaitReply<fromGame::DeleteMail>());
    std::erase_if(mails_, [](const Mail& mail) { return mail->select; });
    showMails();
    list_->validate();
    list_->scrollTo(0, list_->position().y);  // at once back to the end of those that are left
}

void MailListViewManager::takeTicked() {
    std::vector<int> ids;
    for (const Mail& mail : mails_) {
        if (mail->select && std::exchange(mail->file, 0) != 0) ids.push_back(mail->mail_id);
    }
    if (ids.empty()) return TextTip::instance().showByLang("tickMailGift");
    GameServer::instance().getMailFile(ids, awaitReply<fromGame::TakeMailGoods>());
    list_->redrawRows();
}

}  // namespace solvane
