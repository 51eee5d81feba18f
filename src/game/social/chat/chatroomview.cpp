// The look of the chat window, from the screen positions "chatRoom".
#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "game/shell/textfilters.h"
#include "game/social/chat/chatlistitemrender.h"
#include "game/social/chat/chatroomdlg.h"
#include "game/ui/scrollmark.h"
#include "game/ui/tipframe.h"
#include "platform/base/text.h"

namespace solvane {
namespace {

Ref<Texture> picture(std::string_view name) { return Assets::sAsset().texture(name); }
// A place that isn't in the positions gives an empty rectangle at 0, 0.
Rect placeOf(std::string_view place) { return Assets::getPosition("chatRoom", place).value_or(Rect{}); }

// Places a node by its entry in "chatRoom" and names it after that entry. showChannel finds the
// two page frames by these names, so they must stay the same as there.
template <class T>
T* put(Group& group, const Ref<T>& node, std::string_view place) {
    Assets::positionDisplay(*node, "chatRoom", place);
    node->name = place;
    return group.add(node);
}

Ref<NineSlice> frame(std::string_view name) { return make<NineSlice>(picture(name), Rect{26, 26, 20, 20}); }

Ref<Texture> tabPicture(int tab, bool down) {
    return picture("chat_tab_" + std::to_string(tab) + (down ? "_down" : "_up"));
}

}  // namespace

void ChatRoomDlg::buildFrame() {
    window_ = make<Group>();
    window_->setPosition(174, 34);
    content().add(window_);
    put(*window_, frame("scale9_chat_bg0"), "chatBg");
    pinCorners(*window_, placeOf("chatBg"));
    put(*window_, make<Picture>(picture("chat_title")), "title");  // below the tabs' numbers
    put(*window_, frame("scale9_chat_bg1"), "bgFrame0");
    put(*window_, frame("scale9_chat_bg2"), "bgFrame");
    put(*window_, make<Button>(picture("close"), picture("close1")), "btnClose")
        ->on(Event::tap)
        .add(this, &ChatRoomDlg::onCloseHandle);

    list_ = make<List>(915, 484);
    list_->name = "lines";
    list_->setPosition(placeOf("bgFrame").x + 15, placeOf("bgFrame").y + 4);
    list_->setDirections(false, true);
    list_->setLayout(ListLayout::column(8));
    list_->setRows<ChatListItemRender>();
    // The notice has the size and place of the list and is added before it, so it lies behind the
    // rows. showHistory shows it for an empty history.
    nothing_ = window_->add(make<TextBox>(list_->width(), list_->height(), LangManager::t("noMessages"), 24, 0x442405));
    nothing_->setPosition(list_->x(), list_->y());
    nothing_->setVisible(false);
    window_->add(list_);
    addScrollMark(*list_);
    // While press_ runs, isReading holds and the list isn't refilled, so the row under the finger
    // is still the same one when it is tapped. After three seconds the timer ends by itself,
    // finger or not.
    list_->onTouch().add(this, [this](TouchEvent& event) {
        constexpr int longestPress = 3000;  // ms; a thumb that holds the tablet doesn't stop the talk
        if (event.find(*list_, TouchPhase::began)) press_.start(longestPress, 1);
        if (event.find(*list_, TouchPhase::ended)) press_.stop();
    });
}

void ChatRoomDlg::buildTabs() {
    // The index is at once the ChatChannel, the number in the picture's name and that in the
    // place: 2 is guild, "chat_tab_2_up" and "tabBar2".
    for (int i = 0; i < channelCount; ++i) {
        Button* tab =
            put(*window_, make<Button>(tabPicture(i, false), tabPicture(i, true)), "tabBar" + std::to_string(i));
        tab->on(Event::tap).add(this, [this, i] {
            // Set before setCurrentFace, whose showChannel reads it to decide whether the chosen
            // tab can still be tapped.
            isChosen_ = true;
            setCurrentFace(static_cast<ChatChannel>(i));
        });
        tabs_[static_cast<std::size_t>(i)] = make<FashionButton>(*tab);
    }
}

// The two inputs sit in rows of their own, of which showChannel shows one at most. The send button
// belongs to the window because both rows use it.
void ChatRoomDlg::buildInputs() {
    commonRow_ = make<Group>();
    privateRow_ = make<Group>();
    window_->add(commonRow_);
    window_->add(privateRow_);
    commonInput_ = buildInput(*commonRow_, "chat_text_bg0", "textInput", "txt");
    friendInput_ = buildInput(*privateRow_, "chat_text_bg1", "textFriend", "txtFriend");

    friendButton_ =
        put(*privateRow_, make<Button>(picture("btn_choose_friend0"), picture("btn_choose_friend1")), "btnFriend");
    friendButton_->on(Event::tap).add(this, &ChatRoomDlg::chooseFriend);
    TextBox& label = friendButton_->label();
    label.setSize(22);
    label.setBold(true);
    label.setOutline(0x12407E, 3);
    send_ = put(*window_, make<Button>(picture("talk14"), picture("talk13")), "btnSend");
    send_->on(Event::tap).add(this, &ChatRoomDlg::sendMessageToServer);
}

Ref<TextInput> ChatRoomDlg::buildInput(Group& row, std::string_view back, std::string_view backPlace,
                                       std::string_view place) {
    put(row, make<Picture>(picture(back)), backPlace);
    auto input = make<TextInput>(0, 0);
    put(row, input, place);
    input->maxChars = 40;
    input->box().setSize(28);
    input->box().setColour(0xFFFFFF);
    input->setPrompt(LangManager::t("input"));
    input->on(TextInput::enter).add(this, &ChatRoomDlg::sendMessageToServer);
    // The draft is stored at each change under the addressee of that moment, so a change of tab or
    // friend needs no saving. showChannel reads it back.
    input->on(Event::change).add(this, [this, typed = input.get()] { drafts_[addressee()] = typed->text(); });
    return input;
}

// Draws tabs, rows and inputs from channel_, friendId_, drafts_ and isChosen_, so callers change
// those first. It leaves the lines alone; these wait for showHistory.
void ChatRoomDlg::showChannel() {
    constexpr int lettersOnButton = 5;
    // A tap makes it the player's own choice.
    const bool isChosenByLine = !isChosen_ && channel_ != ChatChannel::total;
    for (int i = 0; i < channelCount; ++i) {
        const bool chosen = static_cast<ChatChannel>(i) == channel_;
        Button& tab = *tabs_[static_cast<std::size_t>(i)]->imageBtn();
        tab.setUp(tabPicture(i, chosen));
        // The chosen tab normally takes no tap. If a guild line has opened its tab, that tab still
        // takes one, which sets isChosen_ and keeps later lines from moving him.
        tab.setTouchable(!chosen || isChosenByLine);
        // The chosen one lies over the edge of its page.
        window_->insertBelow(&tab, window_->find(chosen ? "bgFrame" : "bgFrame0"));
    }
    (channel_ == ChatChannel::single ? friendInput_ : commonInput_)->setText(drafts_[addressee()]);
    // Total, world and guild share the common row, single has the private one, and system has
    // neither row nor send button.
    commonRow_->setVisible(channel_ != ChatChannel::single && channel_ != ChatChannel::system);
    privateRow_->setVisible(channel_ == ChatChannel::single);
    send_->setVisible(channel_ != ChatChannel::system);
    // A friend's name of eight characters shows its first five on the button.
    friendButton_->setText(friendId_ == 0 ? LangManager::t("selectFriend")
                                          : firstCharacters(oneLine(friendName_), lettersOnButton));
}

// Who reads older lines isn't torn away from them: new ones are there when the end comes into sight again.
void ChatRoomDlg::showHistory() {
    // Read lines leave the count before the tabs are updated, so a line that is seen at once puts
    // no number on its tab.
    if (!isReading()) read();
    for (int i = 0; i < channelCount; ++i) {
        FashionButton& tab = *tabs_[static_cast<std::size_t>(i)];
        const int unseen = unseen_[static_cast<ChatChannel>(i)];
        // Compared first, as this runs on frames and the number seldom changes.
        if (tab.tipNum() != unseen) tab.setTipNum(unseen);
    }
    // While he reads, stale_ stays set, so the filling is put off and not lost.
    if (!stale_ || isReading()) return;
    stale_ = false;
    // From here on the scroll position belongs to this channel, and isReading may go by it.
    shown_ = channel_;
    const ChatList::History& history = ChatList::instance().getListData(channel_);
    list_->setData(List::Data(history.begin(), history.end()));
    nothing_->setVisible(history.empty());
    // At its end the list no longer counts as being read, so the next line can be filled in at
    // once.
    list_->scrollToIndex(list_->size() - 1);
}

}  // namespace solvane
