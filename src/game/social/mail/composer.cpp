/*
 * Keeps the form of one letter: a friend, a title, a text and up to four attached goods, the
 * friend and the goods each picked from a panel that opens over the form. A pick from the bag
 * fills an empty slot and the bag's rows are counted again, so the bag shows what is left although
 * nothing has gone from it yet. send() checks the form, hands it to the game server and marks it
 * as on its way. The answer empties the form only while that mark stands, and opening the view
 * takes the mark off.
 */
#include "game/social/mail/composer.h"

#include <algorithm>

#include "game/data/accountdata.h"
#include "game/data/goodslist.h"
#include "game/gateway/friends.h"
#include "game/items/backpack/bagtiles.h"
#include "game/items/tips/goodsviews.h"
#include "game/net/gameserver.h"
#include "game/shell/lang.h"
#include "game/shell/textfilters.h"
#include "game/social/friends/choosers.h"
#include "game/ui/dlgmark.h"
#include "game/ui/texttip.h"
#include "game/ui/tools.h"

namespace solvane {
namespace {

// With the marriage state in words.
class MailFriendItemRender : public PlayerRow {
    void initialize() override {
        setBackground("friendListItemViewBg2", "friendListItemViewBg1");
        buildLayoutByName("mailBox", "mailFriendItem");
    }
    void commitData() override {
        PlayerRow::commitData();
        const std::vector<std::string> states = LangManager::ta("marryStateArr");
        // The cast makes a negative state very large, so the one comparison below catches both
        // ends, and an unknown state gets the first word. The language file must supply at least
        // one.
        const auto state = static_cast<std::size_t>(data().as<FriendData>().marrayState);
        setText("state", states[state < states.size() ? state : 0]);
    }
};

// The bag's tile, counting the units that aren't attached yet; grey when there are none. What is worn says so.
class BagListItemRender : public BackpackItemRenderer {
  public:
    using Count = std::function<int(const GoodsData&)>;
    // The count is asked for at every drawing of a row, so after an attachment has changed it is
    // enough to redraw the rows.
    explicit BagListItemRender(Count unitsFree) : unitsFree_(std::move(unitsFree)) {}

  private:
    void commitData() override {
        BackpackItemRenderer::commitData();
        auto* number = part<TextBox>("number");
        if (!item() || !number) return;
        const int units = unitsFree_(*item());
        number->setColour(0xFFFFFF);
        number->setText("x" + std::to_string(units));
        if (item()->place == 1) {
            showPart("badge");
            setText("badgeText", LangManager::t("wornTip"));
        }
        // With 3 units and 3 of them attached the tile stays in the list, reads "x0" and turns
        // grey.
        setSaturation(units > 0 ? 0 : -1);
    }
    Count unitsFree_;
};

}  // namespace

MailSendViewManager::MailSendViewManager(Group& view, Group& friendPanel, Group& bagPanel)
    : MailViewManager(view), friendPanel_(&friendPanel), bagPanel_(&bagPanel) {
    // The bag panel creates bag_, through which setAttachment redraws. No slot may be filled or
    // emptied before all three steps are done.
    buildForm();
    buildFriendPanel();
    buildBagPanel();
}

void MailSendViewManager::buildForm() {
    constexpr int longestTitle = 40, longestText = 500;
    const auto inputFor = [this](const char* field, const char* name, int longest) {
        auto* laidOut = part<TextBox>(field);
        // A layout without the field still gets an input, of no size, so title_ and text_ are
        // never null for the other methods.
        Ref<TextInput> input = laidOut ? UITools::createInputByTextField(*laidOut, longest) : make<TextInput>(0, 0);
        input->name = name;
        return input;
    };
    title_ = inputFor("title_tf", "titleInput", longestTitle);
    text_ = inputFor("content_tf", "contentInput", longestText);
    text_->setMultiline(true);
    text_->setPrompt(LangManager::t("input"));
    for (int i = 0; i < slotCount; ++i) {
        Node* frame = slot(i);
        if (!frame) continue;
        frame->onTouch().add(this, [this, frame, i](TouchEvent& event) {
            // Touching a slot takes its goods out, and the unit is free in the bag again.
            if (event.find(*frame, TouchPhase::began)) setAttachment(i, nullptr);
        });
    }
    onTap("btnS_sendMail", this, &MailSendViewManager::send);
}

// A panel lies over the form. Its cross closes it, and so does the mask below it.
void MailSendViewManager::makePanel(Group& panel, std::string_view opener) {
    const auto close = [&panel] { panel.setVisible(false); };
    // At index 0 the mask lies beneath what the panel already holds, so the list and the cross get
    // their touches first.
    panel.addAt(make<DlgMark>(), 0)->setTouchHandle(this, close);
    if (Node* cross = part("btnS_closePanel", &panel)) cross->on(Event::tap).add(this, close);
    onTap(opener, this, [&panel] { panel.setVisible(true); });
}

void MailSendViewManager::buildFriendPanel() {
    makePanel(*friendPanel_, "btnS_friendList");
    tapAs(part("btnS_friendList"), part("friendName_tf"));
    PlayerList* players = friendPanel_->add(PlayerList::of<MailFriendItemRender>(boxOf(friendPanel_->find("list"))));
    players->picked.add(this, &MailSendViewManager::chooseFriend);
    needFriends({this, [players] { players->show(FriendsList::instance().getFriendListData()); }});
}

void MailSendViewManager::buildBagPanel() {
    makePanel(*bagPanel_, "btnS_file");
    bag_ = PlacedList::at<BagListItemRender>("list", *bagPanel_, ListLayout::tiledRows(5, 5, 5), "emptyText",
                                             [this](const GoodsData& item) { return unitsFree(item); });
    bag_->name = "goods";
    bag_->onPick(this, &MailSendViewManager::attach);
    GoodsList::instance().changed.add(this, &MailSendViewManager::showGoods);
}

void MailSendViewManager::active() {
    // The view has to be visible before showGoods, which does nothing while it is hidden. The form
    // is emptied in between, so that the bag counts without the attachments of the last visit.
    MailViewManager::active();
    clearForm();
    showGoods();
}

void MailSendViewManager::clearForm() {
    // From here on an answer to an earlier letter finds no mark and leaves the new form alone.
    isOnItsWay_ = false;
    chooseFriend({});
    title_->setText("");
    text_->setText("");
    for (int i = 0; i < slotCount; ++i) setAttachment(i, nullptr);
}

void MailSendViewManager::deactive() {
    MailViewManager::deactive();
    // The panels are groups of their own, handed in beside the view, so each is closed here as
    // well.
    friendPanel_->setVisible(false);
    bagPanel_->setVisible(false);
}

void MailSendViewManager::chooseFriend(const FriendData& player) {
    to_ = player.antId;
    setText("friendName_tf", oneLine(player.nickName));
    friendPanel_->setVisible(false);
}

// ---- goods

// What has left the bag leaves the letter.
void MailSendViewManager::showGoods() {
    // Changes that come while the view is hidden are caught up with by active().
    if (!content().visible()) return;
    const GoodsList& goods = GoodsList::instance();
    for (int i = 0; i < slotCount; ++i) {
        Ref<GoodsData>& attached = attachments_[static_cast<std::size_t>(i)];
        if (!attached) continue;
        // The slot gets the present data of the same goods. The next line relies on the lookup
        // giving an object with the id 0, not null, for goods that are gone.
        attached = goods.getGoodsByOnlyID(attached->onlyID);
        // If 3 units are attached and the amount drops to 2, the first slot sees 2 - 3 = -1 and is
        // emptied; the second then sees 2 - 2 = 0 and stays.
        if (attached->onlyID == 0 || unitsFree(*attached) < 0) setAttachment(i, nullptr);
    }
    bag_->refresh(goods.getGoodsListUnbind());
}

void MailSendViewManager::attach(const Ref<GoodsData>& item) {
    // An empty slot holds null. When all four are taken, or every unit is attached already, the
    // pick does nothing.
    const auto empty = std::find(attachments_.begin(), attachments_.end(), Ref<GoodsData>());
    if (empty != attachments_.end() && unitsFree(*item) > 0)
        setAttachment(static_cast<int>(empty - attachments_.begin()), item);
}

void MailSendViewManager::setAttachment(int index, Ref<GoodsData> item) {
    // The picture is drawn first, because the next line moves the reference out of item.
    showFileImage(index, item.get());
    attachments_[static_cast<std::size_t>(index)] = std::move(item);
    bag_->redrawRows();
}

// Fewer than none when more are attached than there are.
int MailSendViewManager::unitsFree(const GoodsData& item) const {
    // Compared by id and not by object, since showGoods may put a newer object into a slot than
    // the one the bag's row holds.
    const auto isIt = [&](const Ref<GoodsData>& attached) { return attached && attached->onlyID == item.onlyID; };
    // Goods that aren't consumed count as one, whatever their amount says. A stack of 5 with two
    // slots filled from it gives 3.
    return (item.isconsum ? item.amount : 1) - static_cast<int>(std::ranges::count_if(attachments_, isIt));
}

// ---- on its way

void MailSendViewManager::send() {
    // Spaces alone count as blank, but the title and the text are sent as they were typed.
    const auto isBlank = [](const TextInput& input) { return Trim::trim(input.text()).empty(); };
    if (to_ == 0 || isBlank(*title_) || isBlank(*text_)) return TextTip::instance().showByLang("sendMailTipError_1");
    if (AccountData::instance().gameGold() < toGame::SendMail::postage)
        return TextTip::instance().showByLang("sendMailTipError_3");
    if (!GameServer::instance().isConnect()) return TextTip::instance().showByLang("netSafetyError");
    std::vector<int> goods;
    for (const Ref<GoodsData>& item : attachments_) {
        // Each slot stands for one unit, so two units of one stack put its id in twice: slots A,
        // A, none, B give A, A, B.
        if (item) goods.push_back(item->onlyID);
    }
    // Runs when no answer can be expected any more. If the form has been emptied meanwhile, what
    // the player has written since then stays.
    const auto giveUp = [this] {
        if (isOnItsWay_) clearForm();
    };
    // When sendMail returns false the mark stays off and the form keeps its contents for another
    // try.
    isOnItsWay_ = GameServer::instance().sendMail(
        to_, title_->text(), text_->text(), goods,
        request_.begin<fromGame::SendMail>({this, &MailSendViewManager::onSent}, {this, giveUp}));
}

// A late answer isn't about what the form holds by then.
void MailSendViewManager::onSent(const fromGame::SendMail& reply) {
    // The mark goes with any answer, also with a refusal, so that the player can change the form
    // and send it again.
    if (std::exchange(isOnItsWay_, false) && reply.result == 0) clearForm();
}

}  // namespace solvane
